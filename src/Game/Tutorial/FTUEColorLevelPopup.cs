namespace Lexora.Popups;

/// <summary>Teaches the first colour level. Moves cost nothing while it is open.</summary>
public sealed class FTUEColorLevelPopup : PopUp;
