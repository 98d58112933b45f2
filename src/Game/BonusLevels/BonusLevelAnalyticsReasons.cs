namespace Lexora.BonusLevels.Services;

/// <summary>How analytics names the end of a bonus level.</summary>
public static class BonusLevelAnalyticsReasons
{
    public const string Completed = "completed";
    public const string Failed = "failed";
    public const string Exited = "exited";

    /// <summary>The game ended in the middle of the level.</summary>
    public const string AppRelaunch = "app_relaunch";

    public static string ToAnalyticsString(this BonusLevelPlayResult result) =>
        result switch
        {
            BonusLevelPlayResult.Success => Completed,
            BonusLevelPlayResult.Fail => Failed,
            _ => Exited,
        };
}
