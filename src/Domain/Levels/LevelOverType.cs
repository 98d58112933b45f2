namespace OrreryGames.Utils;

/// <summary>Why a level has ended.</summary>
public enum LevelOverType
{
    Over,
    Restart,
    ForceRestartLevelFix,
    OutOfEnergy,
    DailyChallengeAbandoned,
    LanguageChanged,
}
