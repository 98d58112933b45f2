namespace Lexora.Managers;

/// <summary>The difficulty of a level.</summary>
public enum LevelDifficultyState
{
    Normal,
    Hard,
}
