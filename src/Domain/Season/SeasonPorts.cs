using System.Diagnostics.CodeAnalysis;

namespace Lexora.SeasonEvent;

/// <summary>Provides the current event.</summary>
public interface ISeasonEventCatalog
{
    bool IsEnabled { get; }

    bool TryGetActiveDefinition([NotNullWhen(true)] out SeasonEventDefinition? def);

    /// <summary>Number of levels in the event; 0 while it is unknown.</summary>
    int TotalLevels { get; }
}

/// <summary>
/// The player's progress in one run of an event. Changes are only persistent after <see cref="Save"/>.
/// </summary>
public interface ISeasonEventStore
{
    string BoundEventId { get; }

    string BoundStartDateUtc { get; }

    int CompletedLevels { get; }

    /// <summary>Number of the level that was started last; 0 if none was started.</summary>
    int CurrentLevelIndex { get; }

    bool FinalClaimed { get; }

    bool UnlockShown { get; }

    bool TutorialDone { get; }

    bool StartedLogged { get; }

    bool DownloadedLogged { get; }

    bool WidgetOpened { get; }

    bool FailedAcknowledged { get; }

    bool IsMilestoneClaimed(int levels);

    /// <summary>Switches to the saved progress of the given run of the event. A new run starts without any.</summary>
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

/// <summary>The clock that determines when events start and end.</summary>
public interface IDateTimeProvider
{
    DateTime UtcNow { get; }
}

/// <summary>Grants rewards to the player.</summary>
public interface IRewardGranter
{
    void Grant(IReadOnlyList<SeasonReward>? rewards, string reason, string? sourceId);
}

/// <summary>Analytics for season events.</summary>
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

/// <summary>The sequence of the event's levels.</summary>
public interface ISeasonLevelChain
{
    bool IsAvailable { get; }

    int CurrentLevelIndex { get; }

    /// <summary>Whether a level was started but not completed.</summary>
    bool HasResume { get; }

    void LaunchNext();
}

/// <summary>The event's art. Sprites are identified by their names.</summary>
public interface ISeasonThemeArt
{
    Task<bool> EnsureReadyAsync(SeasonEventDefinition? def, TimeSpan timeout, CancellationToken ct);

    bool TryGetSprite(string spriteName, [NotNullWhen(true)] out string? sprite);

    void Release();
}

/// <summary>
/// The event's screens. Each task completes when its screen is closed or destroyed. Only
/// <see cref="ShowMainWindowAsync"/> already completes when its window is open.
/// </summary>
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

    /// <summary>
    /// Waits until the main window has animated all new progress. Returns false if the window was closed before that.
    /// </summary>
    Task<bool> WaitMainWindowRevealAsync(CancellationToken ct);

    Task WaitMainWindowClosedAsync(CancellationToken ct);

    Task ShowRewardAsync(IReadOnlyList<SeasonReward> rewards, RewardSlot slot, CancellationToken ct);

    Task ShowFinishedAsync(bool completed, IReadOnlyList<SeasonReward> finalRewards, CancellationToken ct);

    Task ShowFailedAsync(CancellationToken ct);
}
