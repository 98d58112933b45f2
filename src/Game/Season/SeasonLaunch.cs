namespace Lexora.SeasonEvent;

/// <summary>What this run of the game knows of the event that is on. The next event has another one.</summary>
internal sealed class SeasonLaunch(SeasonEventDefinition def)
{
    /// <summary>What the settings say of it by now.</summary>
    public SeasonEventDefinition Def { get; set; } = def;

    /// <summary>The last attempt to bring its art.</summary>
    public Task Prefetch { get; set; } = Task.CompletedTask;

    /// <summary>The won levels that its window has shown.</summary>
    public int LastShownCompletedLevels { get; set; }

    /// <summary>It isn't tried again.</summary>
    public bool UnlockCeremonyFailed { get; set; }

    public bool PlayLevel1Logged { get; set; }

    public bool FailedShown { get; set; }

    /// <summary>Whether the door stays after the last gift, until the next level.</summary>
    public bool HoldFinishedWidget { get; set; }
}
