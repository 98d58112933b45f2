/*
 * Maps the type of a level and the reason for its end to the fixed strings used in analytics
 * events; any value without an arm of its own gets the default string.
 */
namespace OrreryGames.Utils;

/// <summary>Converts level enums to their names in analytics events.</summary>
public static class EnumExtensions
{
    /// <summary>
    /// Normal has no arm and becomes "basic", as does any undefined number.
    /// </summary>
    public static string ToAnalyticsString(this LevelType levelType) =>
        levelType switch
        {
            LevelType.Emoji => "emoji",
            LevelType.Color => "color",
            LevelType.DailyChallenge => "daily_challenge",
            LevelType.SeasonEvent => "season_event",
            _ => "basic",
        };

    /// <summary>
    /// Over reaches "level_over" through the default arm.
    /// </summary>
    public static string ToAnalyticsString(this LevelOverType levelOverType) =>
        levelOverType switch
        {
            LevelOverType.Restart => "restart",
            LevelOverType.ForceRestartLevelFix => "force_restart_level_fix",
            LevelOverType.OutOfEnergy => "out_of_energy",
            LevelOverType.DailyChallengeAbandoned => "dc_start_other_day",
            LevelOverType.LanguageChanged => "language_changed",
            _ => "level_over",
        };
}
