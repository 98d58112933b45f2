/*
 * Describes the season event's analytics and sends them. For each kind of event, a data record
 * holds the values and a matching event class turns them into named parameters.
 * SeasonEventAnalytics fills the record from the event's definition, the caller's arguments and
 * the player's main game level, then passes both types to AnalyticsHelpers.Send. It keeps no state
 * and doesn't check for repeats, so callers must do that, as SeasonEventManager does with the
 * flags in the saved game.
 */
namespace Lexora.SeasonEvent;

/// <summary>
/// Common parameters of all season event analytics: the event, and the player's level in the main game.
/// </summary>
public abstract record SeasonEventData(string eventId, string eventName, int level, string levelId)
{
    /// <summary>
    /// Builds a new set on each access. The event classes add it as a whole to their own
    /// parameters, so a key added here reaches all of them.
    /// </summary>
    internal EventParameters Event => new() { { "event_id", eventId }, { "event_name", eventName } };

    /// <summary>
    /// These values come from JourneyLevel and describe the main game. Progress in the season event
    /// is sent separately as "event_level" or "event_level_completed".
    /// </summary>
    internal EventParameters Level => new() { { "level", level }, { "level_id", levelId } };
}

/// <summary>
/// Adds no values. The parameters repeat the names and types of the base record, so its properties
/// are inherited instead of declared again. The separate type ties the data to its event class.
/// </summary>
public sealed record SeasonEventDownloadedEventData(string eventId, string eventName, int level, string levelId)
    : SeasonEventData(eventId, eventName, level, levelId);

/// <summary>Sent when the event's art was downloaded.</summary>
public sealed class SeasonEventDownloadedAnalyticsEvent()
    : AnalyticsEvent<SeasonEventDownloadedEventData>(static data => new() { data.Event, data.Level });

public sealed record SeasonEventStartedEventData(string eventId, string eventName, int level, string levelId)
    : SeasonEventData(eventId, eventName, level, levelId);

/// <summary>Sent when the event was unlocked for the player.</summary>
public sealed class SeasonEventStartedAnalyticsEvent()
    : AnalyticsEvent<SeasonEventStartedEventData>(static data => new() { data.Event, data.Level });

/// <summary>
/// SeasonEventManager derives isFirstShown from the unfinished tutorial, so it stays true for later
/// windows until the tutorial is done. The time to the end is in seconds.
/// </summary>
public sealed record SeasonEventWindowShownEventData(
    string eventId,
    string eventName,
    bool isFirstShown,
    int eventLevel,
    int eventLevelsTotal,
    long timeToEnd,
    int level,
    string levelId
) : SeasonEventData(eventId, eventName, level, levelId);

/// <summary>Sent when the event's window was shown.</summary>
public sealed class SeasonEventWindowShownAnalyticsEvent()
    : AnalyticsEvent<SeasonEventWindowShownEventData>(static data =>
        new()
        {
            data.Event,
            { "is_first_shown", data.isFirstShown },
            { "event_level", data.eventLevel },
            { "event_levels_total", data.eventLevelsTotal },
            { "time_to_end", data.timeToEnd },
            data.Level,
        }
    );

/// <summary>
/// A gift can hold several rewards, so hint and coins are totals, 0 if there are none. The items
/// are JSON for ad-free time, or null without it.
/// </summary>
public sealed record SeasonEventRewardCollectedEventData(
    string eventId,
    string eventName,
    string rewardType,
    int eventLevel,
    int hint,
    int coins,
    string? items,
    int level,
    string levelId
) : SeasonEventData(eventId, eventName, level, levelId);

/// <summary>Sent when the player has collected a gift of the event.</summary>
public sealed class SeasonEventRewardCollectedAnalyticsEvent()
    : AnalyticsEvent<SeasonEventRewardCollectedEventData>(static data =>
        new()
        {
            data.Event,
            { "reward_type", data.rewardType },
            { "event_level", data.eventLevel },
            { "hint", data.hint },
            { "coins", data.coins },
            data.Level,
            EventParameters.Optional("items", data.items),
        }
    );

/// <summary>
/// The result is "completed" or "failed". Like the window's event, this one carries the time to the
/// end in seconds.
/// </summary>
public sealed record SeasonEventFinishedEventData(
    string eventId,
    string eventName,
    long timeToEnd,
    string result,
    int eventLevelCompleted,
    int level,
    string levelId
) : SeasonEventData(eventId, eventName, level, levelId);

/// <summary>Sent when the event has ended for the player, completed or not.</summary>
public sealed class SeasonEventFinishedAnalyticsEvent()
    : AnalyticsEvent<SeasonEventFinishedEventData>(static data =>
        new()
        {
            data.Event,
            { "time_to_end", data.timeToEnd },
            { "result", data.result },
            { "event_level_completed", data.eventLevelCompleted },
            data.Level,
        }
    );

/// <summary>Sends analytics events about the season event.</summary>
public sealed class SeasonEventAnalytics : ISeasonEventAnalytics
{
    public void SetAvailability(bool available) =>
        Numbers.SendUserProperty(UserPropertyKeys.SEASON_EVENT_AVAILABLE, available);

    public void Downloaded(SeasonEventDefinition def)
    {
        // The level is read before the lambda is created, so the event reports the level at the
        // time of this call, whenever the lambda runs. The other methods do the same.
        var (level, levelId) = JourneyLevel();
        AnalyticsHelpers.Send<SeasonEventDownloadedAnalyticsEvent, SeasonEventDownloadedEventData>(() =>
            new(def.EventId, def.Name, level, levelId)
        );
    }

    /// <summary>
    /// SeasonEventManager calls this before it shows the unlock popup and saves that it did, so a
    /// popup that fails and is shown again doesn't send a second event.
    /// </summary>
    public void Started(SeasonEventDefinition def)
    {
        var (level, levelId) = JourneyLevel();
        AnalyticsHelpers.Send<SeasonEventStartedAnalyticsEvent, SeasonEventStartedEventData>(() =>
            new(def.EventId, def.Name, level, levelId)
        );
    }

    public void WindowShown(
        SeasonEventDefinition def,
        bool isFirstShown,
        int eventLevel,
        int eventLevelsTotal,
        long timeToEndSeconds
    )
    {
        var (level, levelId) = JourneyLevel();
        AnalyticsHelpers.Send<SeasonEventWindowShownAnalyticsEvent, SeasonEventWindowShownEventData>(() =>
            new(def.EventId, def.Name, isFirstShown, eventLevel, eventLevelsTotal, timeToEndSeconds, level, levelId)
        );
    }

    /// <summary>
    /// Called after the rewards have been granted and saved. For an intermediate gift, eventLevel
    /// is the milestone's number of levels; for the final one, it is the number of completed
    /// levels.
    /// </summary>
    public void RewardCollected(
        SeasonEventDefinition def,
        RewardSlot slot,
        int eventLevel,
        IReadOnlyList<SeasonReward>? rewards
    )
    {
        var (level, levelId) = JourneyLevel();
        var items = AggregateRewards(rewards, out var hint, out var coins);
        AnalyticsHelpers.Send<SeasonEventRewardCollectedAnalyticsEvent, SeasonEventRewardCollectedEventData>(() =>
            new(
                def.EventId,
                def.Name,
                slot == RewardSlot.Final ? "final" : "intermediate",
                eventLevel,
                hint,
                coins,
                items,
                level,
                levelId
            )
        );
    }

    /// <summary>
    /// Sent as completed when the final gift is claimed, or as failed after the popup about the
    /// expired event.
    /// </summary>
    public void Finished(SeasonEventDefinition def, bool completed, long timeToEndSeconds, int eventLevelsCompleted)
    {
        var (level, levelId) = JourneyLevel();
        AnalyticsHelpers.Send<SeasonEventFinishedAnalyticsEvent, SeasonEventFinishedEventData>(() =>
            new(
                def.EventId,
                def.Name,
                timeToEndSeconds,
                completed ? "completed" : "failed",
                eventLevelsCompleted,
                level,
                levelId
            )
        );
    }

    /// <summary>
    /// Tutorial steps go through FTUEManager instead of an event class. The last arm covers
    /// Unlocked and any step without its own arm, so a new step needs one to be told apart.
    /// </summary>
    public void TutorialStep(FtueSeasonStep step) =>
        FTUEManager.Instance.SendTutorialStepAnalyticsEvent(
            step switch
            {
                FtueSeasonStep.Widget => FTUEStep.SeasonEventWidget,
                FtueSeasonStep.HowToPlay => FTUEStep.SeasonEventHowToPlay,
                FtueSeasonStep.PlayLevel1 => FTUEStep.SeasonEventPlayLevel1,
                _ => FTUEStep.SeasonEventUnlocked,
            }
        );

    /// <summary>Returns the total hints, coins and ad-free time of several rewards, for analytics.</summary>
    /// <returns>Ad-free minutes as JSON, or null if there are none.</returns>
    internal static string? AggregateRewards(IReadOnlyList<SeasonReward>? rewards, out int hint, out int coins)
    {
        // Hints of 2 and 3, 50 coins and 30 ad-free minutes give hint = 5, coins = 50 and
        // {"type":"noads","amount":30}. Both out values are set even if the result is null.
        hint = Sum(RewardType.Hints);
        coins = Sum(RewardType.Coins);
        return Sum(RewardType.NoAds) is > 0 and var minutes ? $$"""{"type":"noads","amount":{{minutes}}}""" : null;

        // A null list counts as empty, so the sums are 0. Rewards of the same kind are added up,
        // whatever their order.
        int Sum(RewardType kind) =>
            (rewards ?? []).Where(reward => reward.Kind == kind).Select(static reward => reward.Amount).Total();
    }

    private static (int Level, string LevelId) JourneyLevel()
    {
        var level = LevelManager.CurrentLevelIndex(GameType.MainGame);
        // Without a current level, the level number also serves as the ID: 12 gives (12, "12").
        // The invariant format keeps the ID independent of the device's culture.
        return (
            level,
            EventParameters.ToInvariantString(
                LevelManager.Instance.GetCurrentLevel(GameType.MainGame)?.levelId ?? level
            )
        );
    }
}
