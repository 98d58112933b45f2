namespace OrreryGames.Utils;

/// <summary>Why the play of a level ended.</summary>
public enum LevelOverType
{
    Over,
    Restart,
    ForceRestartLevelFix,
    OutOfEnergy,
    DailyChallengeAbandoned,
    LanguageChanged,
}
