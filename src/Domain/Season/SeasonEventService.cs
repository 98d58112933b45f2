namespace Lexora.SeasonEvent;

/// <summary>
/// The rules of season events. This class has no state: each result depends only on the catalog, the store and the
/// clock.
/// </summary>
public sealed class SeasonEventService(ISeasonEventCatalog catalog, ISeasonEventStore store, IDateTimeProvider clock)
{
    private readonly ISeasonEventCatalog _catalog = catalog;
    private readonly ISeasonEventStore _store = store;
    private readonly IDateTimeProvider _clock = clock;

    private SeasonEventDefinition? Event =>
        _catalog.IsEnabled && _catalog.TryGetActiveDefinition(out var def) ? def : null;

    /// <param name="journeyLevel">The player's level in the main game.</param>
    public SeasonEventStatus Evaluate(int journeyLevel)
    {
        var now = _clock.UtcNow;
        if (Event is not { } def || journeyLevel < def.UnlockLevel || now < def.StartUtc)
        {
            return SeasonEventStatus.NotAvailable;
        }

        if (IsAllCompleted())
        {
            return _store.FinalClaimed ? SeasonEventStatus.Finished : SeasonEventStatus.Completed;
        }

        return now <= def.EndUtc ? SeasonEventStatus.Active
            : _store.CompletedLevels > 0 ? SeasonEventStatus.Failed
            : SeasonEventStatus.NotAvailable;
    }

    public bool ShouldShowUnlockPopup(int journeyLevel) =>
        Evaluate(journeyLevel) == SeasonEventStatus.Active && !_store.UnlockShown;

    public bool ShouldShowTutorial(int journeyLevel) =>
        Evaluate(journeyLevel) == SeasonEventStatus.Active && !_store.TutorialDone;

    /// <summary>
    /// Whether the event ended after the player had completed some, but not all of its levels. The caller has to check
    /// <see cref="ISeasonEventStore.FailedAcknowledged"/>, so that the player is only informed once.
    /// </summary>
    public bool ShouldShowFailedWindow() =>
        Event is { } def && _store.CompletedLevels > 0 && !IsAllCompleted() && _clock.UtcNow > def.EndUtc;

    public bool ShouldShowWidget()
    {
        var now = _clock.UtcNow;
        return Event is { } def
            && !_store.FinalClaimed
            && now >= def.StartUtc
            && (now <= def.EndUtc || (_store.CompletedLevels > 0 && !_store.FailedAcknowledged));
    }

    public bool ShouldLogDownload()
    {
        var now = _clock.UtcNow;
        return Event is { } def && now >= def.StartUtc && now <= def.EndUtc;
    }

    public SeasonProgress GetProgress() => new(_store.CompletedLevels, _catalog.TotalLevels, NextRewardTarget());

    /// <summary>
    /// Returns how many levels must be completed to get the next reward: those of the next milestone, or else all
    /// levels of the event.
    /// </summary>
    public int NextRewardTarget()
    {
        var total = _catalog.TotalLevels;
        return UnclaimedMilestonesBefore(total).FirstOrDefault()?.Levels ?? total;
    }

    /// <summary>
    /// Returns the number of the next level. When all levels are completed, it stays at the last one.
    /// </summary>
    public int NextLevelNumber()
    {
        var next = _store.CompletedLevels + 1;
        var total = _catalog.TotalLevels;
        return total < 1 ? next : Math.Min(next, total);
    }

    /// <summary>Whether a level was started but not completed. Unused by the game, which asks its level chain.</summary>
    public bool HasResumeLevel() => _store.CompletedLevels < _store.CurrentLevelIndex;

    public void RegisterLevelCompletion()
    {
        _store.MarkLevelCompleted();
        _store.Save();
    }

    public IReadOnlyList<SeasonMilestone> GetClaimableIntermediateMilestones()
    {
        var completed = _store.CompletedLevels;
        return [.. UnclaimedMilestonesBefore(_catalog.TotalLevels).Where(milestone => milestone.Levels <= completed)];
    }

    public IReadOnlyList<SeasonReward> FinalRewards() =>
        FindFinalMilestone(Definition?.Milestones, _catalog.TotalLevels)?.Rewards ?? [];

    internal static SeasonMilestone? FindFinalMilestone(IReadOnlyList<SeasonMilestone>? milestones, int total) =>
        total < 1
            ? null
            : milestones
                ?.Where(milestone => milestone.HasRewards && milestone.Levels >= total)
                .MinBy(static milestone => milestone.Levels);

    internal bool IsAllCompleted() => _catalog.TotalLevels is >= 1 and var total && _store.CompletedLevels >= total;

    private SeasonEventDefinition? Definition => _catalog.TryGetActiveDefinition(out var def) ? def : null;

    /// <summary>Milestones with unclaimed rewards that the player reaches before the event's last level.</summary>
    private IEnumerable<SeasonMilestone> UnclaimedMilestonesBefore(int total) =>
        (Definition?.Milestones ?? []).Where(milestone =>
            milestone is { HasRewards: true, Levels: >= 1 }
            && (total < 1 || milestone.Levels < total)
            && !_store.IsMilestoneClaimed(milestone.Levels)
        );
}
