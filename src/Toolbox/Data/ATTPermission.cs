namespace Vex.Core.ATT;

/// <summary>Unused placeholder for the permission to track the player across apps.</summary>
public abstract class ATTPermission;
