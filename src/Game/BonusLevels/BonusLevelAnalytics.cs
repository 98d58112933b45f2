/*
 * Reports what happens to bonus levels as analytics events, and keeps user properties for their
 * availability and outcome. Each sending method passes a lambda that creates a data record, and
 * names the event class that belongs to it. The event class gives its base a function that turns
 * the record into a dictionary. The keys come from the record's member names, so renaming a member
 * also renames the key that is sent.
 */
namespace Lexora.BonusLevels.Analytics;

/// <summary>Analytics for bonus levels.</summary>
public static class BonusLevelAnalytics
{
    private const string Available = "bonus_level_available";
    private const string CompletedTotal = "bonus_level_completed_total";
    private const string SkippedTotal = "bonus_level_skipped_total";

    public static void Shown(int level, string bonusLevelId) =>
        AnalyticsHelpers.Send<BonusLevelShownAnalyticsEvent, BonusLevelShownEventData>(() => new(level, bonusLevelId));

    public static void Started(int level, string bonusLevelId, string bonusLevelType) =>
        AnalyticsHelpers.Send<BonusLevelStartedAnalyticsEvent, BonusLevelStartedEventData>(() =>
            new(level, bonusLevelId, bonusLevelType)
        );

    /// <summary>
    /// Reports the end of a bonus level, whether completed or not, and adds one to the matching
    /// total.
    /// </summary>
    public static void Over(
        int level,
        string bonusLevelId,
        string bonusLevelName,
        string bonusLevelType,
        string reason,
        int playtimeSeconds,
        bool hasReward,
        string rewardJson
    )
    {
        // The arguments follow the order of the record, not of this method: the reward flag comes
        // before the playtime, and the reason after it. Several neighbors are strings, so the
        // compiler wouldn't notice if two were swapped.
        AnalyticsHelpers.Send<BonusLevelOverAnalyticsEvent, BonusLevelOverEventData>(() =>
            new(level, bonusLevelId, bonusLevelName, bonusLevelType, hasReward, playtimeSeconds, reason, rewardJson)
        );
        // Every reason other than Completed counts as skipped. This runs outside the lambda, so
        // the total changes once per call.
        Numbers.AddUserProperty(reason == BonusLevelAnalyticsReasons.Completed ? CompletedTotal : SkippedTotal, 1);
    }

    public static void LoadFailed(int level, string bonusLevelId, string failReason, int timeFromSessionStartSeconds) =>
        AnalyticsHelpers.Send<BonusLevelLoadFailedAnalyticsEvent, BonusLevelLoadFailedEventData>(() =>
            new(level, bonusLevelId, failReason, timeFromSessionStartSeconds)
        );

    /// <summary>
    /// Sets a current state, unlike the two totals, which grow by one with each finished level.
    /// </summary>
    public static void SetAvailability(bool available) => Numbers.SendUserProperty(Available, available);
}

/// <summary>
/// The snake case names are deliberate, because they become the keys of the event.
/// </summary>
public sealed record BonusLevelShownEventData(int level, string bonus_level_id);

public sealed record BonusLevelStartedEventData(int level, string bonus_level_id, string bonus_level_type);

/// <summary>
/// The playtime is in seconds. The reward is passed on as JSON text, also when has_reward is false.
/// </summary>
public sealed record BonusLevelOverEventData(
    int level,
    string bonus_level_id,
    string bonus_level_name,
    string bonus_level_type,
    bool has_reward,
    int playtime,
    string reason,
    string reward
);

/// <summary>
/// The time is in whole seconds since the session started, as measured by the caller.
/// </summary>
public sealed record BonusLevelLoadFailedEventData(
    int level,
    string bonus_level_id,
    string fail_reason,
    int time_from_session_start
);

/// <summary>Sent when the play button in the lobby offers a bonus level.</summary>
public sealed class BonusLevelShownAnalyticsEvent()
    : AnalyticsEvent<BonusLevelShownEventData>(data =>
        new() { { nameof(data.level), data.level }, { nameof(data.bonus_level_id), data.bonus_level_id } }
    );

/// <summary>
/// A member added to the record is sent only if it also gets an entry here.
/// </summary>
public sealed class BonusLevelStartedAnalyticsEvent()
    : AnalyticsEvent<BonusLevelStartedEventData>(data =>
        new()
        {
            { nameof(data.level), data.level },
            { nameof(data.bonus_level_id), data.bonus_level_id },
            { nameof(data.bonus_level_type), data.bonus_level_type },
        }
    );

/// <summary>
/// The order of the entries is free, since each value is paired with its key by name.
/// </summary>
public sealed class BonusLevelOverAnalyticsEvent()
    : AnalyticsEvent<BonusLevelOverEventData>(data =>
        new()
        {
            { nameof(data.level), data.level },
            { nameof(data.bonus_level_id), data.bonus_level_id },
            { nameof(data.bonus_level_name), data.bonus_level_name },
            { nameof(data.bonus_level_type), data.bonus_level_type },
            { nameof(data.has_reward), data.has_reward },
            { nameof(data.playtime), data.playtime },
            { nameof(data.reason), data.reason },
            { nameof(data.reward), data.reward },
        }
    );

/// <summary>Sent when a level can't be downloaded, or ends before its page has loaded.</summary>
public sealed class BonusLevelLoadFailedAnalyticsEvent()
    : AnalyticsEvent<BonusLevelLoadFailedEventData>(data =>
        new()
        {
            { nameof(data.level), data.level },
            { nameof(data.bonus_level_id), data.bonus_level_id },
            { nameof(data.fail_reason), data.fail_reason },
            { nameof(data.time_from_session_start), data.time_from_session_start },
        }
    );
