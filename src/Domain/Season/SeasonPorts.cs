using System.Diagnostics.CodeAnalysis;

namespace Lexora.SeasonEvent;

/// <summary>Tells which event is on.</summary>
public interface ISeasonEventCatalog
{
    bool IsEnabled { get; }

    bool TryGetActiveDefinition([NotNullWhen(true)] out SeasonEventDefinition? def);

    /// <summary>0 as long as it isn't known.</summary>
    int TotalLevels { get; }
}

/// <summary>What is kept of the player's progress in one launch of an event. A change is kept for good by <see cref="Save"/>.</summary>
public interface ISeasonEventStore
{
    string BoundEventId { get; }

    string BoundStartDateUtc { get; }

    int CompletedLevels { get; }

    /// <summary>The level that was begun last; 0 before the first.</summary>
    int CurrentLevelIndex { get; }

    bool FinalClaimed { get; }

    bool UnlockShown { get; }

    bool TutorialDone { get; }

    bool StartedLogged { get; }

    bool DownloadedLogged { get; }

    bool WidgetOpened { get; }

    bool FailedAcknowledged { get; }

    bool IsMilestoneClaimed(int levels);

    /// <summary>Begins anew, unless this launch is the one that is kept.</summary>
    void BindLaunch(string eventId, string startDateUtc);

    void SetCurrentLevelIndex(int index);

    void MarkLevelCompleted();

    void MarkMilestoneClaimed(int levels);

    void MarkFinalClaimed();

    void SetUnlockShown();

    void SetTutorialDone();

    void SetStartedLogged();

    void SetDownloadedLogged();

    void SetWidgetOpened();

    void SetFailedAcknowledged();

    void Save();
}

/// <summary>The clock by which events begin and end.</summary>
public interface IDateTimeProvider
{
    DateTime UtcNow { get; }
}

/// <summary>Hands gifts to the player.</summary>
public interface IRewardGranter
{
    void Grant(IReadOnlyList<SeasonReward>? rewards, string reason, string? sourceId);
}

/// <summary>What analytics learns of events.</summary>
public interface ISeasonEventAnalytics
{
    void SetAvailability(bool available);

    void Downloaded(SeasonEventDefinition def);

    void Started(SeasonEventDefinition def);

    void WindowShown(
        SeasonEventDefinition def,
        bool isFirstShown,
        int eventLevel,
        int eventLevelsTotal,
        long timeToEndSeconds
    );

    void RewardCollected(
        SeasonEventDefinition def,
        RewardSlot slot,
        int eventLevel,
        IReadOnlyList<SeasonReward>? rewards
    );

    void Finished(SeasonEventDefinition def, bool completed, long timeToEndSeconds, int eventLevelsCompleted);

    void TutorialStep(FtueSeasonStep step);
}

/// <summary>The event's levels, one after the other.</summary>
public interface ISeasonLevelChain
{
    bool IsAvailable { get; }

    int CurrentLevelIndex { get; }

    /// <summary>Whether a level was begun and not yet won.</summary>
    bool HasResume { get; }

    void LaunchNext();
}

/// <summary>The event's art. Of a sprite only its name is known here.</summary>
public interface ISeasonThemeArt
{
    Task<bool> EnsureReadyAsync(SeasonEventDefinition? def, TimeSpan timeout, CancellationToken ct);

    bool TryGetSprite(string spriteName, [NotNullWhen(true)] out string? sprite);

    void Release();
}

/// <summary>The event's screens. Every wait ends when the screen goes, or quietly when it is cancelled.</summary>
public interface ISeasonEventPresenter
{
    Task ShowUnlockAsync(SeasonEventDefinition def, CancellationToken ct);

    Task ShowMainWindowAsync(
        SeasonProgress progress,
        bool isFirstShown,
        bool isAutoOpen,
        bool animateCompletion,
        bool isFtue,
        CancellationToken ct
    );

    void ReleaseMainWindowFtue();

    void RefreshMainWindowProgress(SeasonProgress progress);

    /// <summary>Whether the window has shown all that has changed.</summary>
    Task<bool> WaitMainWindowRevealAsync(CancellationToken ct);

    Task WaitMainWindowClosedAsync(CancellationToken ct);

    Task ShowRewardAsync(IReadOnlyList<SeasonReward> rewards, RewardSlot slot, CancellationToken ct);

    Task ShowFinishedAsync(bool completed, IReadOnlyList<SeasonReward> finalRewards, CancellationToken ct);

    Task ShowFailedAsync(CancellationToken ct);
}
