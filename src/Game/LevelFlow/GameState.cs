namespace Lexora.Managers;

/// <summary>How far the play of the current level has come.</summary>
public enum GameState
{
    Normal,
    LoadingSave,
    ExtraCategory,
    Completed,
}
