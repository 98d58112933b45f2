namespace Lexora.Managers;

/// <summary>State of the current level.</summary>
public enum GameState
{
    Normal,
    LoadingSave,
    ExtraCategory,
    Completed,
}
