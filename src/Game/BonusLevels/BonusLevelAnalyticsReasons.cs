namespace Lexora.BonusLevels.Services;

/// <summary>Analytics values for the end of a bonus level.</summary>
public static class BonusLevelAnalyticsReasons
{
    public const string Completed = "completed";
    public const string Failed = "failed";
    public const string Exited = "exited";

    /// <summary>The game was closed during the level. This is reported at the next start.</summary>
    public const string AppRelaunch = "app_relaunch";

    public static string ToAnalyticsString(this BonusLevelPlayResult result) =>
        result switch
        {
            BonusLevelPlayResult.Success => Completed,
            BonusLevelPlayResult.Fail => Failed,
            _ => Exited,
        };
}
