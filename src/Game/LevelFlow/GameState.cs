namespace Lexora.Managers;

/// <summary>State of the current level.</summary>
public enum GameState
{
    Normal,
    LoadingSave,

    [Unused("No level has an extra category yet")]
    ExtraCategory,
    Completed,
}
