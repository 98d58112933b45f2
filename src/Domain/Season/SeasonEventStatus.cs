namespace Lexora.SeasonEvent;

/// <summary>The state of the season event for the player.</summary>
public enum SeasonEventStatus
{
    NotAvailable,

    /// <summary>
    /// The event's art isn't loaded yet. <see cref="SeasonEventService"/> never returns this value, because it doesn't
    /// know about art.
    /// </summary>
    AwaitingArt,
    Active,

    /// <summary>All levels are completed, and the final reward is pending.</summary>
    Completed,

    /// <summary>The event ended before all levels were completed.</summary>
    Failed,
    Finished,
}

/// <summary>The occasion for a reward: a milestone, or the end of the event.</summary>
public enum RewardSlot
{
    Intermediate,
    Final,
}

/// <summary>The tutorial steps of season events.</summary>
public enum FtueSeasonStep
{
    Unlocked,
    Widget,
    HowToPlay,
    PlayLevel1,
}
