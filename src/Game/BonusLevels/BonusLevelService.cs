/*
 * Decides which bonus level the lobby is offered next and keeps the collection it comes from
 * loaded. Initialize and later NotifyLevelProgressed calls load the collection through
 * configProvider once the player has reached the unlock level, and the provider answers with
 * events whose handlers move _loadState on. GetState derives the state from the player's progress,
 * the collection and the local cache, and NotifyStateIfChanged publishes it when it differs from
 * the last published one. A change of the creative segment is recorded in a flag and acted on once
 * neither a load nor a bonus level is running.
 */
namespace Lexora.BonusLevels.Services;

/// <inheritdoc cref="IBonusLevelService"/>
public sealed partial class BonusLevelService : IBonusLevelService
{
    private const string LogPrefix = "[BonusLevelService]";

    private readonly IBonusLevelsProgressBridge progressBridge;
    private readonly IBonusLevelsConfigBridge configBridge;
    private readonly IBonusLevelsConfigProvider configProvider;
    private readonly IBonusLevelStateFactory stateFactory;
    private readonly IPlayableLevelCache playableLevelCache;
    private readonly IPlayableLevelService playableLevelService;
    private readonly IBonusLevelConsumptionStore consumptionStore;
    private LoadState _loadState;
    private BonusLevelState? _lastPublishedState;
    /// <summary>
    /// Stays set while a reload has to wait, so that a later call of
    /// TryApplyPendingCreativeSegmentReload picks it up.
    /// </summary>
    private bool _hasPendingCreativeSegmentReload;
    private CancellationTokenSource _precacheCts = new();
    /// <summary>
    /// Null until the first report, so that even an initial false differs from it and is sent.
    /// </summary>
    private bool? _reportedAvailability;

    public BonusLevelService(
        IBonusLevelsProgressBridge progressBridge,
        IBonusLevelsConfigBridge configBridge,
        IBonusLevelsConfigProvider configProvider,
        IBonusLevelStateFactory stateFactory,
        IPlayableLevelCache playableLevelCache,
        IPlayableLevelService playableLevelService,
        IBonusLevelConsumptionStore consumptionStore
    )
    {
        this.progressBridge = progressBridge;
        this.configBridge = configBridge;
        this.configProvider = configProvider;
        this.stateFactory = stateFactory;
        this.playableLevelCache = playableLevelCache;
        this.playableLevelService = playableLevelService;
        this.consumptionStore = consumptionStore;
        playableLevelCache.PrepareStarted += OnPrepareStarted;
        playableLevelCache.PrepareSucceeded += OnPrepareSucceeded;
        playableLevelCache.PrepareFailed += OnPrepareFailed;
        // Subscribed from construction on, so a segment change can start the first load even
        // before Initialize is called, provided that the unlock level is reached.
        configBridge.CreativeSegmentChanged += OnCreativeSegmentChanged;
    }

    /// <summary>
    /// A first load goes from NotLoaded through Loading to Loaded, or back to NotLoaded on failure.
    /// A reload goes from Loaded through Reloading back to Loaded, or to NotLoaded if the provider
    /// has no collection left.
    /// </summary>
    private enum LoadState
    {
        NotLoaded,
        Loading,
        Loaded,
        Reloading,
    }

    public event Action<BonusLevelState>? OnStateChanged;

    /// <summary>
    /// Reloading counts as initialized because the provider keeps serving the previous collection
    /// while it downloads another.
    /// </summary>
    public bool IsInitialized => _loadState is LoadState.Loaded or LoadState.Reloading;

    public void Initialize()
    {
        ReportInterruptedLevel();
        TryInitializeAndPrecache();
        ReportAvailabilityIfChanged();
    }

    public void NotifyLevelProgressed()
    {
        // Goes first so that a due reload has already set Reloading, in which case the next call
        // doesn't precache levels of the outgoing collection.
        TryApplyPendingCreativeSegmentReload();
        TryInitializeAndPrecache();
        NotifyStateIfChanged();
    }

    public void NotifyShownToPlayer()
    {
        // Must precede the report, which reads HasEverBeenAvailable.
        consumptionStore.MarkEverBeenAvailable();
        ReportAvailabilityIfChanged();
    }

    public BonusLevelData? GetNextBonusLevel(int mainLevelIndex) => configProvider.GetNextBonusLevel(mainLevelIndex);

    /// <summary>
    /// The state of the next bonus level: unavailable until it has been downloaded, locked until the player reaches the
    /// main level at which it is offered, then playable.
    /// </summary>
    public BonusLevelState GetState()
    {
        var currentLevel = progressBridge.GetCurrentLevel();
        // A missing level, an empty name and a level that isn't stored locally all count as
        // unavailable, so the lobby isn't offered a level that still has to be downloaded.
        if (
            !IsInitialized
            || configProvider.GetNextBonusLevel(currentLevel) is not { LevelName.Length: > 0 } next
            || !playableLevelCache.TryGetLocalIndexPath(next.LevelName, out _)
        )
        {
            return stateFactory.CreateUnavailable();
        }

        // With MainLevelIndex 20, a player at level 19 gets a locked state and a player at level
        // 20 a playable one. A failed level stays playable, but HasFailed makes its IsNextToPlay
        // false.
        return currentLevel < next.MainLevelIndex
            ? stateFactory.CreateLocked(next.MainLevelIndex)
            : stateFactory.CreatePlayable(next.Id, next.LevelName, next.ParsedRewards) with
            {
                HasFailed = next.Id == _failedLevelId,
            };
    }

    /// <summary>Loads the collection once bonus levels are unlocked, then downloads the next levels.</summary>
    private void TryInitializeAndPrecache()
    {
        if (_loadState == LoadState.Loaded)
        {
            StartPrecache();
        }

        if (_loadState != LoadState.NotLoaded)
        {
            return;
        }

        var unlockLevel = progressBridge.GetBonusLevelUnlockLevel();
        var currentLevel = progressBridge.GetCurrentLevel();
        // An unlock level of 0, which the bridge also returns without settings, keeps bonus levels
        // off. With an unlock level of 10, nothing is loaded at level 9, and the call after
        // reaching level 10 starts the load.
        if (unlockLevel > 0 && currentLevel >= unlockLevel)
        {
            LoadCollection(LoadState.Loading);
        }
        else
        {
            Log.Info($"{LogPrefix} Not unlocked. unlockLevel='{unlockLevel}', currentLevel='{currentLevel}'.");
        }
    }

    private void LoadCollection(LoadState state)
    {
        // The state and both handlers must be in place before Initialize, because the provider can
        // report a failure before that call returns, for example when the segment has no
        // collection.
        _loadState = state;
        configProvider.OnInitialized += OnConfigProviderInitialized;
        configProvider.OnFailedToInitialize += OnConfigProviderFailedToInitialize;
        configProvider.Initialize();
    }

    /// <summary>
    /// Called first in both handlers, because each load subscribes anew. A subscription left over
    /// would run the handlers twice for the next load.
    /// </summary>
    private void StopObservingConfigProvider()
    {
        configProvider.OnInitialized -= OnConfigProviderInitialized;
        configProvider.OnFailedToInitialize -= OnConfigProviderFailedToInitialize;
    }

    private void OnConfigProviderInitialized()
    {
        // The provider also reports a failure if an observer throws an exception. Ignore that, because the collection
        // is loaded.
        StopObservingConfigProvider();
        // Read before the state is overwritten, since Loaded no longer tells a reload from a first
        // load.
        var isReload = _loadState == LoadState.Reloading;
        _loadState = LoadState.Loaded;
        if (isReload)
        {
            // Precaching that was started for the previous collection is canceled before the new
            // collection's levels are requested.
            CancelPrecache();
            NotifyStateIfChanged();
            StartPrecache();
        }
        else
        {
            Log.Info($"{LogPrefix} Initialized.");
            StartPrecache();
            NotifyStateIfChanged();
        }

        // A segment change during the load was deferred by the Loading or Reloading state and is
        // handled now.
        TryApplyPendingCreativeSegmentReload();
    }

    /// <summary>Resets the load state, so that loading is retried after the next completed level.</summary>
    private void OnConfigProviderFailedToInitialize()
    {
        StopObservingConfigProvider();
        if (_loadState != LoadState.Reloading)
        {
            _loadState = LoadState.NotLoaded;

            // If the segment has changed in the meantime, retry immediately with the new one.
            TryApplyPendingCreativeSegmentReload();
            return;
        }

        // After a failed download the provider still holds the old collection, so the service
        // returns to Loaded. If the new segment has no collection, the provider has dropped the
        // old one, and the cached levels go too.
        _loadState = configProvider.IsInitialized ? LoadState.Loaded : LoadState.NotLoaded;
        if (_loadState == LoadState.NotLoaded)
        {
            CancelPrecache();
            playableLevelCache.Clear();
        }

        // Compares again instead of keeping the flag, since the segment may have changed back
        // meanwhile. The retry isn't started here, as a lasting failure would then repeat the load
        // without pause.
        _hasPendingCreativeSegmentReload = configProvider.NeedsReloadForCurrentCreativeSegment();
        Log.Warning(
            $"{LogPrefix} Failed to reload for the new creative segment. willRetry='{_hasPendingCreativeSegmentReload}'."
        );
        NotifyStateIfChanged();
    }

    private void OnCreativeSegmentChanged(string segmentId)
    {
        Log.Info($"{LogPrefix} Creative segment changed to '{segmentId}'.");
        _hasPendingCreativeSegmentReload = true;
        TryApplyPendingCreativeSegmentReload();
    }

    /// <summary>
    /// Reloads the collection if the player's segment has changed. Does nothing while a bonus level or a load is
    /// running, because this is called again afterwards.
    /// </summary>
    private void TryApplyPendingCreativeSegmentReload()
    {
        if (!_hasPendingCreativeSegmentReload || _loadState is LoadState.Loading or LoadState.Reloading)
        {
            return;
        }

        if (playableLevelService.IsActive)
        {
            Log.Info($"{LogPrefix} A bonus level is still running - deferring the creative segment reload.");
            return;
        }

        // Cleared before the load starts, so that a segment change during the load sets it again
        // and isn't lost.
        _hasPendingCreativeSegmentReload = false;
        if (_loadState == LoadState.NotLoaded)
        {
            // If bonus levels aren't unlocked yet, this loads nothing, and dropping the flag does
            // no harm: the first load resolves the segment that is current by then.
            TryInitializeAndPrecache();
        }
        else if (!configProvider.NeedsReloadForCurrentCreativeSegment())
        {
            Log.Info($"{LogPrefix} New creative segment maps to the same bonus level collection - keeping the cache.");
        }
        else
        {
            Log.Info($"{LogPrefix} Reloading the bonus level collection for the new creative segment.");
            LoadCollection(LoadState.Reloading);
        }
    }

    private void NotifyStateIfChanged()
    {
        var state = GetState();
        ReportAvailabilityIfChanged();
        var previous = _lastPublishedState?.GetType().Name ?? "null";
        Log.Info($"{LogPrefix} Notify state changed (last: {previous}) state: {state.GetType().Name}.");
        // The first state is published in any case, as nothing equals null. A locked state that
        // moves from level 20 to 30 is published again, but a change of only HasFailed or the
        // rewards isn't.
        if (!state.IsEquivalentTo(_lastPublishedState))
        {
            // Stored before the event is raised, so that a handler that leads back here doesn't
            // publish the same state again.
            _lastPublishedState = state;
            LogService.Try(() => OnStateChanged?.Invoke(state));
        }
    }

    private void ReportAvailabilityIfChanged()
    {
        // Needs both an unlock level in the settings and a bonus level that was shown at some
        // time, so it can differ from the IsAvailable of the current state.
        var isAvailable = progressBridge.GetBonusLevelUnlockLevel() > 0 && consumptionStore.HasEverBeenAvailable;
        if (isAvailable != _reportedAvailability)
        {
            _reportedAvailability = isAvailable;
            BonusLevelAnalytics.SetAvailability(isAvailable);
        }
    }
}
