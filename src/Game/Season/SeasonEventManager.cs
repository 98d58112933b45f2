namespace Lexora.SeasonEvent;

/// <summary>Manages the current season event: its lobby button, window, gifts and levels.</summary>
public sealed partial class SeasonEventManager
    : SceneSingleton<SeasonEventManager>,
        IEventObserver<LevelStartedEvent>,
        IEventObserver<DLCArtReadyChangedEvent>
{
    private const string ReceiveReason = "season_event";

    /// <summary>Timeout for one attempt to load the event's art.</summary>
    private static readonly TimeSpan ArtReadyTimeout = TimeSpan.FromMinutes(5);

    private readonly SaveSeasonEventStore _store = new();
    private readonly RemoteSeasonEventCatalog _catalog = new();
    private readonly SystemDateTimeProvider _clock = new();
    private readonly SeasonEventRewardGranter _granter = new();
    private readonly SeasonEventAnalytics _analytics = new();
    private readonly DlcSeasonThemeArt _themeArt = new();
    private readonly RepositorySeasonLevelChain _levelChain;
    private readonly SeasonEventService _service;

    private SeasonLaunch? launch;
    private SeasonEventLobbyView? _lobbyView;

    /// <summary>Gifts of earlier events that were granted but not shown yet.</summary>
    private IReadOnlyList<SeasonReward> _unshownGifts = [];

    public SeasonEventManager()
    {
        _levelChain = new(_store, _catalog);
        _service = new(_catalog, _store, _clock);
    }

    public SeasonEventPresenter _presenter { get; init; } = new();

    /// <summary>The lobby, which contains the event's button and queues its popups.</summary>
    public MainMenuManager Lobby { get; init; } = null!;

    /// <summary>Seconds to wait in the lobby before showing that the event is unlocked.</summary>
    public float _delayBeforeShowingUnlockPopup { get; init; } = 0.5f;

    /// <summary>Number of the event's level that was started last.</summary>
    public int CurrentLevelIndex => _levelChain.CurrentLevelIndex;

    public bool IsEnabled => _catalog.IsEnabled;

    public bool IsAvailable => IsEnabled && _levelChain.IsAvailable;

    public string? EventId => _def?.EventId;

    /// <summary>Localized name of the event.</summary>
    public string Title => _def == null ? "" : SeasonEventScreen.GetLocalizedTitle(_def);

    public bool IsThemeArtReady => _def != null && DLCArtService.Instance.IsReady(_def.EventId);

    public bool ShouldShowLobbyWidget =>
        IsAvailable && (_service.ShouldShowWidget() || launch is { HoldFinishedWidget: true }) && IsThemeArtReady;

    /// <summary>
    /// Whether the event's window can be opened. False if the event expired before the player completed it.
    /// </summary>
    public bool HasWindow =>
        IsAvailable && _def != null && Status is not (SeasonEventStatus.NotAvailable or SeasonEventStatus.Failed);

    private static string FormatStartDate(SeasonEventDefinition def) =>
        def.StartUtc.ToString("o", CultureInfo.InvariantCulture);

    private static int MainGameLevel => LevelManager.CurrentLevelIndex(GameType.MainGame);

    private SeasonEventDefinition? _def => launch?.Def;

    private SeasonEventStatus Status => _service.Evaluate(MainGameLevel);

    /// <summary>
    /// Whether the player has reached the event's unlock level but hasn't seen yet that it is unlocked.
    /// </summary>
    private bool IsCeremonyDue =>
        launch is { UnlockCeremonyFailed: false }
        && IsAvailable
        && IsThemeArtReady
        && _service.ShouldShowUnlockPopup(MainGameLevel);

    private long TimeToEndSeconds => _def == null ? 0 : Math.Max(0, (long)(_def.EndUtc - _clock.UtcNow).TotalSeconds);

    public void BindLobby(SeasonEventLobbyView? view)
    {
        if (view == null)
        {
            return;
        }

        UnbindLobby();
        _lobbyView = view;
        view.OnOpenRequested += OpenEventWindow;
        view.OnShown += RefreshLobby;
        view.OnCountdownFinished += OnLobbyCountdownFinished;
        RefreshLobby();
    }

    /// <summary>Updates the lobby button.</summary>
    public void RefreshLobby()
    {
        TryPrefetchThemeArt();
        if (_lobbyView is not { } view)
        {
            return;
        }

        view.IsShown = ShouldShowLobbyWidget;
        if (view.IsShown)
        {
            UpdateLobbyButton(view, _def!);
        }
        else
        {
            ReleaseThemeArt();
        }
    }

    /// <summary>Counts the current level of the event as won, unless it was already won on another device.</summary>
    public void CompleteLevel()
    {
        if (IsEnabled && _def != null && LevelManager.Instance.CurrentLoadedLevel?.levelNumber > _store.CompletedLevels)
        {
            _service.RegisterLevelCompletion();
            RefreshLobby();
        }
    }

    /// <summary>Applies changed settings. If they contain another event, it starts immediately.</summary>
    public void ReloadEvent()
    {
        _catalog.ClearCache();
        LoadEvent();
        RefreshLobby();
    }

    public void OnNotify(LevelStartedEvent started) => launch?.HoldFinishedWidget = false;

    public void OnNotify(DLCArtReadyChangedEvent changed)
    {
        if (_def == null || changed.eventID != _def.EventId)
        {
            return;
        }

        Mode.Season = DLCArtService.Instance.GetMode(_def.EventId) ?? Mode.DefaultSeason;
        if (changed.isReady)
        {
            RefreshLobby();
            Lobby.QueuePendingPopUps();
        }
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        Subscribe(OnPlayRequested, on => _presenter.OnPlayRequested += on, off => _presenter.OnPlayRequested -= off);
        Subscribe(OnInfoRequested, on => _presenter.OnInfoRequested += on, off => _presenter.OnInfoRequested -= off);
    }

    protected override void OnEnabled() =>
        Subscribe(
            EnrichSeasonDesignEvent,
            on => Numbers.DesignEventEnricher += on,
            off => Numbers.DesignEventEnricher -= off
        );

    protected override void OnStarted() => LoadEvent();

    protected override void OnDestroyed()
    {
        UnbindLobby();
        _presenter.Dispose();
        _themeArt.Release();
        Mode.Season = Mode.DefaultSeason;
    }

    private void LoadEvent()
    {
        var def = IsEnabled && _catalog.TryGetActiveDefinition(out var found) ? found : null;
        if ((def?.EventId, def?.StartUtc) != (_def?.EventId, _def?.StartUtc))
        {
            _themeArt.Release();
            launch = null;
        }

        if (def == null)
        {
            return;
        }

        BindLaunch(def);
        launch ??= new(def) { LastShownCompletedLevels = _store.CompletedLevels };
        launch.Def = def;
        _presenter.Configure(def);
        _analytics.SetAvailability(Status == SeasonEventStatus.Active);
        TryPrefetchThemeArt();
    }

    private void BindLaunch(SeasonEventDefinition def)
    {
        GrantLeftoverGifts(def);
        _store.BindLaunch(def.EventId, FormatStartDate(def));
        _store.SaveGifts(def.Gifts, _catalog.TotalLevels);
    }

    /// <summary>
    /// Grants gifts that were reached but not collected in earlier events. The lobby shows them later.
    /// </summary>
    private void GrantLeftoverGifts(SeasonEventDefinition def)
    {
        foreach (var (previous, gifts) in _store.ClaimLeftoverGifts(def.EventId, FormatStartDate(def)))
        {
            _unshownGifts = [.. _unshownGifts, .. gifts];
            UnseenRewards.Instance.HoldBack(SeasonEventPresenter.ToRewardList(gifts), () => _unshownGifts.Count > 0);
            _granter.Grant(gifts, ReceiveReason, previous);
        }
    }

    private void UnbindLobby()
    {
        _lobbyView?.OnOpenRequested -= OpenEventWindow;
        _lobbyView?.OnShown -= RefreshLobby;
        _lobbyView?.OnCountdownFinished -= OnLobbyCountdownFinished;
    }

    /// <summary>Updates the lobby button. It stays locked until the popup that announces the event was shown.</summary>
    private void UpdateLobbyButton(SeasonEventLobbyView view, SeasonEventDefinition def)
    {
        var status = Status;
        var progress = _service.GetProgress();
        var opened = _store.WidgetOpened;
        var unlocked = MainGameLevel >= def.UnlockLevel && !IsCeremonyDue;
        var isNew = unlocked && !view.IsUnlocked;
        var forceFtue = !opened && unlocked && _service.ShouldShowTutorial(MainGameLevel);
        if (isNew)
        {
            _analytics.SetAvailability(status == SeasonEventStatus.Active);
        }

        view.SetEvent(SeasonEventScreen.GetTitleKey(def), _themeArt.TryGetSprite("SE_Badge", out var icon) ? icon : "");
        view.SetUnlockLevel(def.UnlockLevel, isReached: MainGameLevel > def.UnlockLevel);
        view.SetProgress(progress.CompletedLevels, progress.TotalLevels, instant: true);
        view.SetOpened(opened);
        view.SetForceFtue(forceFtue);
        view.SetUnlocked(unlocked, instant: !(isNew && forceFtue));
        view.SetCountdownTarget(
            def.EndUtc,
            status is SeasonEventStatus.Completed or SeasonEventStatus.Failed or SeasonEventStatus.Finished
        );
    }

    /// <summary>Preloads the event's art. A failed attempt is repeated on the next refresh.</summary>
    private void TryPrefetchThemeArt()
    {
        if (launch is { Prefetch.IsCompleted: true } && IsEnabled && !IsThemeArtReady && _service.ShouldShowWidget())
        {
            launch.Prefetch = EnsureThemeArtAsync(launch, Destruction);
        }
    }

    /// <summary>
    /// Releases the event's art when the lobby button is permanently hidden and nothing else uses it.
    /// </summary>
    private void ReleaseThemeArt()
    {
        if (
            IsThemeArtReady
            && !_service.ShouldShowWidget()
            && ScreenTransitionManager.CurrentScreen == TransitionScreenType.Lobby
            && !PopUpsManager.PopUpOpen
        )
        {
            _themeArt.Release();
        }
    }

    private void OnLobbyCountdownFinished()
    {
        RefreshLobby();
        Lobby.QueuePendingPopUps();
    }

    /// <summary>Starts the next level, unless the event has expired while its window was open.</summary>
    private void OnPlayRequested()
    {
        if (!HasWindow)
        {
            return;
        }

        if (launch is { PlayLevel1Logged: false } && _store.CompletedLevels == 0)
        {
            launch.PlayLevel1Logged = true;
            _analytics.TutorialStep(FtueSeasonStep.PlayLevel1);
        }

        _levelChain.LaunchNext();
    }

    private void OnInfoRequested() => _presenter.ShowHowToPlayAsync(Destruction).Forget();

    /// <summary>Adds the season event to all analytics events about its levels.</summary>
    private void EnrichSeasonDesignEvent(string key, EventParameters data)
    {
        if (_def != null && data["level_type"] is "season_event")
        {
            data["event_id"] = _def.EventId;
            data["event_name"] = _def.Name;
            data["event_level"] = CurrentLevelIndex;
        }
    }
}
