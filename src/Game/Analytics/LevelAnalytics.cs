/*
 * Builds and sends the events about starting, continuing and ending a level and completing a
 * category. Each event class passes a list of keys to LevelAnalyticsEvent, which has the data
 * record look them up and then adds the daily challenge day and banner details. The data records
 * extend LevelEventData and override GetValue for keys of their own or values that differ. Start,
 * continue and over events replace Send to go through progression calls in Numbers. A won level
 * over event also triggers the completion and milestone events and updates a user property, so
 * those depend on it being sent.
 */
using static Vex.Numbers.GameEventsData;

namespace Lexora.Analytics;

/// <summary>
/// Base class of events about the current level. Adds the day of a daily challenge, and the waterfall that delivered
/// the current banner ad, to the given parameters.
/// </summary>
public abstract class LevelAnalyticsEvent<T>(params string[] keys)
    : AnalyticsEvent<T>(data =>
        new()
        {
            data.GetParameters(keys),
            EventParameters.Optional("dc_level_day", data.dcLevelDay),
            Banner(AnalyticsController.Instance.BannerWaterfall),
        }
    )
    where T : LevelEventData
{
    // With no waterfall the result is an empty set, so the three banner keys are left out rather
    // than sent with null values.
    private static EventParameters Banner(WaterfallInfo? waterfall) =>
        waterfall == null
            ? []
            : new()
            {
                { "waterfall_banner_latency", waterfall.LatencyMillis },
                { "waterfall_banner_name", waterfall.Name },
                { "waterfall_banner_test_name", waterfall.TestName },
            };
}

/// <summary>
/// Adds nothing to the base record, so LevelEventData.GetValue must know each key the start event
/// lists. A key without a case there throws when the parameters are built.
/// </summary>
public sealed record LevelStartEventData : LevelEventData;

/// <summary>A level was started.</summary>
public sealed class LevelStartAnalyticsEvent()
    : LevelAnalyticsEvent<LevelStartEventData>(
        "level",
        "level_id",
        "level_start_id",
        "level_type",
        "level_difficulty",
        "words_total_number",
        "categories_total_number",
        "is_extra_category",
        "level_start_type",
        "attempt",
        "is_looped_level",
        "language",
        "level_locale_number",
        "localized_first_category_name",
        "energy_start",
        "grid_size",
        "is_screwdriver_level",
        "is_glued_tiles_level"
    )
{
    protected override void Send(string name, LevelStartEventData data, EventParameters? parameters) =>
        Numbers.SendLevelStartEvent(name, services, new ProgressionStartEventData(data.level), parameters);
}

public sealed record LevelContinueEventData : LevelEventData;

/// <summary>A saved level was continued.</summary>
public sealed class LevelContinuedAnalyticsEvent()
    : LevelAnalyticsEvent<LevelContinueEventData>(
        "level",
        "level_id",
        "level_start_id",
        "level_type",
        "level_difficulty",
        "words_total_number",
        "categories_total_number",
        "words_completed_number",
        "categories_completed_number",
        "categories_completed",
        "swipes_made",
        "is_extra_category",
        "level_start_type",
        "attempt",
        "playtime",
        "booster_hint_used",
        "is_looped_level",
        "language",
        "tooltip_used_total",
        "tooltip_icon_names",
        "color_level_resets_count",
        "level_locale_number",
        "localized_first_category_name",
        "energy_start",
        "energy_spent",
        "add_energy",
        "energy_ad_watched",
        "add_energy_coins",
        "add_energy_ads",
        "grid_size",
        "energy_coins_spent",
        "add_energy_buys_count",
        "is_screwdriver_level",
        "is_glued_tiles_level"
    )
{
    /// <summary>
    /// Continuing uses the same progression start call as a fresh start. Only the event name and
    /// the longer parameter list, which includes progress so far, tell the two apart.
    /// </summary>
    protected override void Send(string name, LevelContinueEventData data, EventParameters? parameters) =>
        Numbers.SendLevelStartEvent(name, services, new ProgressionStartEventData(data.level), parameters);
}

public sealed record LevelCategoryCompletedEventData : LevelEventData
{
    public string categoryName { get; init; } = "";
    public string categoryType { get; init; } = "";
    public bool allWordsAvailable { get; init; }

    /// <summary>
    /// Stricter than the base rule, which also accepts values below 1. With attempt 0 this event
    /// reports level_start_type "restart", while the other level events report "first"; with
    /// attempt 1 they all report "first".
    /// </summary>
    protected override bool IsFirstAttempt => attempt == 1;

    /// <summary>
    /// Handles the three keys that only this record has and leaves the rest to the base, which
    /// throws for unknown keys.
    /// </summary>
    protected override object? GetValue(string key) =>
        key switch
        {
            "category_name" => categoryName,
            "category_type" => categoryType,
            "all_words_available" => allWordsAvailable,
            _ => base.GetValue(key),
        };
}

/// <summary>A category was found.</summary>
public sealed class LevelCategoryCompletedAnalyticsEvent()
    : LevelAnalyticsEvent<LevelCategoryCompletedEventData>(
        "level",
        "level_id",
        "level_start_id",
        "level_type",
        "level_difficulty",
        "words_total_number",
        "categories_total_number",
        "words_completed_number",
        "swipes_made",
        "category_name",
        "category_type",
        "level_start_type",
        "attempt",
        "playtime",
        "booster_hint_used",
        "all_words_available",
        "is_looped_level",
        "categories_completed_number",
        "language",
        "tooltip_used_total",
        "tooltip_icon_names",
        "color_level_resets_count",
        "level_locale_number",
        "localized_first_category_name",
        "energy_start",
        "energy_spent",
        "add_energy",
        "energy_ad_watched",
        "add_energy_coins",
        "add_energy_ads",
        "grid_size",
        "energy_coins_spent",
        "add_energy_buys_count"
    );

public sealed record LevelOverEventData : LevelEventData
{
    public LevelOverType levelOverReason { get; init; }
    public bool withInterstitialAfter { get; init; }
    public int coinsReward { get; init; }

    /// <summary>
    /// Over is the only reason that counts as a win. This decides both the "is win" parameter and
    /// whether OnSent triggers the completion events, so a new winning reason has to be added here.
    /// </summary>
    public bool IsWon => levelOverReason == LevelOverType.Over;

    /// <summary>
    /// Cases here come before the base lookup, so they can replace its values. The trophies count
    /// is the level's total number of categories, not the number completed. An empty first category
    /// name becomes "default", while other names fall through to the base because of the when
    /// clause. The timestamp is converted to the device's time zone and carries its offset: 12:00
    /// UTC in a zone two hours ahead ends in T14:00:00+02:00. DateTimeOffset reads a DateTime of
    /// unspecified kind as local time, so this relies on Clock.UtcNow having kind Utc.
    /// </summary>
    protected override object? GetValue(string key) =>
        key switch
        {
            "User ID" => PlayerSave.Instance.UserId,
            "trophies_count" => categoriesTotalNumber,
            "local_timestamp" => new DateTimeOffset(Clock.UtcNow)
                .ToLocalTime()
                .ToString("yyyy-MM-dd'T'HH:mm:sszzz", CultureInfo.InvariantCulture),
            "is win" => IsWon ? "TRUE" : "FALSE",
            "level_over_reason" => levelOverReason.ToAnalyticsString(),
            "with_interstitial_after" => withInterstitialAfter,
            "coins_reward" => coinsReward,
            "localized_first_category_name" when localisedFirstCategory.Length == 0 => "default",
            _ => base.GetValue(key),
        };
}

/// <summary>An attempt at a level has ended, for example because the level was completed or restarted.</summary>
public sealed class LevelOverAnalyticsEvent()
    : LevelAnalyticsEvent<LevelOverEventData>(
        "level",
        "User ID",
        "trophies_count",
        "local_timestamp",
        "is win",
        "level_id",
        "level_start_id",
        "level_type",
        "level_difficulty",
        "words_total_number",
        "categories_total_number",
        "words_completed_number",
        "categories_completed_number",
        "categories_completed",
        "swipes_made",
        "is_extra_category",
        "level_start_type",
        "attempt",
        "playtime",
        "booster_hint_used",
        "level_over_reason",
        "is_looped_level",
        "language",
        "tooltip_used_total",
        "tooltip_icon_names",
        "color_level_resets_count",
        "level_locale_number",
        "localized_first_category_name",
        "with_interstitial_after",
        "energy_start",
        "energy_spent",
        "add_energy",
        "coins_reward",
        "add_energy_coins",
        "add_energy_ads",
        "grid_size",
        "energy_coins_spent",
        "add_energy_buys_count",
        "energy_ad_watched",
        "is_screwdriver_level",
        "is_glued_tiles_level"
    )
{
    protected override void Send(string name, LevelOverEventData data, EventParameters? parameters)
    {
        // The timestamp is read back from the parameters, because looking it up again would read
        // the clock a second time and could log a different value.
        Log.Info($"[LevelOverAnalyticsEvent] localTimestamp: {parameters?["local_timestamp"]}");
        Log.Info($"[LevelOverAnalyticsEvent] trophiesCount : {data.categoriesTotalNumber}");
        Numbers.SendLevelCompletedEvent(name, services, new ProgressionCompleteEventData(data.level), parameters);
    }

    protected override void OnSent(LevelOverEventData data)
    {
        // Lost or restarted attempts stop here, so they cause no completion event, no milestone
        // and no change to the user property.
        if (data.IsWon)
        {
            // The level serves as the milestone count: it is sent only if levelCompleteN contains
            // it, and NameFor puts it into the event name. With 10 in the list, level 10 turns
            // "{n}" into "10", while level 11 is only logged.
            AnalyticsHelpers.Send<LevelCompletedNAnalyticsEvent, int>(() => data.level);
            AnalyticsHelpers.Send<LevelCompletedAnalyticsEvent, LevelCompletedEventData>(() => new(data.level));
            // Checked against its own list, anyLevelOverN, so one win can send both milestone
            // events, one of them or neither.
            AnalyticsHelpers.Send<AnyLevelOverNAnalyticsEvent, int>(() => data.level);
            // The streak and the total below come from the save and not from the event's data. The
            // win must be recorded there before this event is raised, or both numbers lag one
            // level behind.
            AnalyticsHelpers.Send<WinStreakNAnalyticsEvent, int>(static () => SaveManager.WinStreak);
            Numbers.SendUserProperty(UserPropertyKeys.LevelCompletedTotal, SaveManager.TotalLevelCompleted);
        }
    }
}

public sealed record LevelCompletedEventData(int level);

/// <summary>A level was completed.</summary>
public sealed class LevelCompletedAnalyticsEvent()
    : AnalyticsEvent<LevelCompletedEventData>(data => new() { { "level", data.level } });

/// <summary>A level listed in <see cref="AppsflyerConfig.levelCompleteN"/> was completed.</summary>
public sealed class LevelCompletedNAnalyticsEvent()
    : MilestoneAnalyticsEvent("Level is not in configs list", static config => config.levelCompleteN);

/// <summary>A level listed in <see cref="AppsflyerConfig.anyLevelOverN"/> was completed.</summary>
public sealed class AnyLevelOverNAnalyticsEvent()
    : MilestoneAnalyticsEvent("Level {0} is not in configs list {1}", static config => config.anyLevelOverN);

/// <summary>The player completed a certain number of levels in a row for the first time.</summary>
public sealed class WinStreakNAnalyticsEvent()
    : MilestoneAnalyticsEvent("Win streak {0} is not in configs list {1}", static config => config.winStreakN)
{
    /// <summary>
    /// Counts that were sent before are dropped here without a log entry; the others go on to the
    /// check against the settings. If winStreakN contains 5, the first streak of 5 is sent and
    /// stored, and a later streak of 5 does nothing. A streak of 4 that isn't listed is logged each
    /// time.
    /// </summary>
    public override void Raise(int count)
    {
        if (!SaveManager.WinStreaksThreshold.Contains(count))
        {
            base.Raise(count);
        }
    }

    /// <summary>
    /// Stores the count so that Raise skips it from now on. Assigning a new list makes the change
    /// go through the property's setter. Raise has already ruled out stored counts, so this adds no
    /// duplicates.
    /// </summary>
    protected override void OnSent(int count) =>
        SaveManager.WinStreaksThreshold = [.. SaveManager.WinStreaksThreshold, count];
}
