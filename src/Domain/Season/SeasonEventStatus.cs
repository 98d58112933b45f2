namespace Lexora.SeasonEvent;

/// <summary>What the event is to the player at the moment.</summary>
public enum SeasonEventStatus
{
    NotAvailable,

    /// <summary>Never an answer of the rules, which know nothing of art.</summary>
    AwaitingArt,
    Active,

    /// <summary>Every level is won and the last gift waits.</summary>
    Completed,

    /// <summary>Over before every level was won.</summary>
    Failed,
    Finished,
}

/// <summary>A gift on the way, or the one at its end.</summary>
public enum RewardSlot
{
    Intermediate,
    Final,
}

/// <summary>The steps in which a player gets to know events.</summary>
public enum FtueSeasonStep
{
    Unlocked,
    Widget,
    HowToPlay,
    PlayLevel1,
}
