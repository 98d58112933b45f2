namespace Vex.Core.ATT;

/// <summary>Placeholder for the app-tracking permission, which is requested elsewhere.</summary>
public abstract class ATTPermission;
