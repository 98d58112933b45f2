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

    /// <summary>The event ended after the player had completed some, but not all of its levels.</summary>
    Failed,
    Finished,
}

/// <summary>The occasion for a reward: a milestone, or the completion of all levels.</summary>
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
