namespace Lexora.Managers;

/// <summary>Whether a level counts as a hard one.</summary>
public enum LevelDifficultyState
{
    Normal,
    Hard,
}
