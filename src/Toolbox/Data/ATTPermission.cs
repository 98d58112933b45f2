namespace Vex.Core.ATT;

/// <summary>The place of the question whether the player may be followed. The game asks it elsewhere.</summary>
public abstract class ATTPermission;
