namespace Lexora.SeasonEvent;

/// <summary>State of the current event that is only kept for this session.</summary>
internal sealed class SeasonLaunch(SeasonEventDefinition def)
{
    /// <summary>The event's definition from the latest settings.</summary>
    public SeasonEventDefinition Def { get; set; } = def;

    /// <summary>The last attempt to load the event's art.</summary>
    public Task Prefetch { get; set; } = Task.CompletedTask;

    /// <summary>Number of completed levels when the event's window was last shown.</summary>
    public int LastShownCompletedLevels { get; set; }

    /// <summary>Set when the unlock animation failed, so that it isn't retried.</summary>
    public bool UnlockCeremonyFailed { get; set; }

    public bool PlayLevel1Logged { get; set; }

    public bool FailedShown { get; set; }

    /// <summary>Whether the lobby button stays visible after the last gift, until the next level starts.</summary>
    public bool HoldFinishedWidget { get; set; }
}
