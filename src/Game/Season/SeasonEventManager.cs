namespace Lexora.SeasonEvent;

/// <summary>The season event that is on: its door in the lobby, and all that the player sees of it.</summary>
public sealed partial class SeasonEventManager : SceneSingleton<SeasonEventManager>,
    IEventObserver<LevelCompletedEvent>, IEventObserver<LevelStartedEvent>, IEventObserver<LevelUnlockAnimCompleted>,
    IEventObserver<DLCArtReadyChangedEvent>, IEventObserver<ScreenTransitionCompletedEvent>
{
    private const string ReceiveReason = "season_event";

    /// <summary>Seconds in which the lobby shows a new level. Where it shows none, the ceremony waits no longer.</summary>
    private const double LongestLevelUp = 4;

    /// <summary>The longest wait for the event's art in one attempt.</summary>
    private static readonly TimeSpan ArtReadyTimeout = TimeSpan.FromMinutes(5);

    private SaveSeasonEventStore _store = null!;
    private RemoteSeasonEventCatalog _catalog = null!;
    private SystemDateTimeProvider _clock = null!;
    private SeasonEventRewardGranter _granter = null!;
    private SeasonEventAnalytics _analytics = null!;
    private DlcSeasonThemeArt _themeArt = null!;
    private RepositorySeasonLevelChain _levelChain = null!;
    private SeasonEventService _service = null!;

    private SeasonEventDefinition? _def;
    private SeasonEventLobbyView? _lobbyView;
    private bool _failedShownThisSession;
    private bool _flowRunning;
    private bool _playLevel1Logged;

    /// <summary>Whether the door was open when it was last looked at.</summary>
    private bool _prevUnlocked;

    /// <summary>Whether the lobby has yet to show a level that was just won.</summary>
    private bool _awaitingLevelUpReveal;

    private bool _unlockCeremonyRunning;
    private bool _unlockCeremonyFailed;
    private bool _prefetchRunning;

    /// <summary>Whether the door stays after the last gift, until the next level.</summary>
    private bool _holdFinishedWidget;

    private int _lastShownCompletedLevels;

    /// <summary>Gifts of the event before this one, which are paid and were not shown yet.</summary>
    private IReadOnlyList<SeasonReward> _lateGifts = [];

    /// <summary>Showing the door tells of it, which must not refresh it in the middle of a refresh.</summary>
    private bool isRefreshing;

    public SeasonEventPresenter _presenter { get; init; } = new();

    /// <summary>Seconds between a calm lobby and the ceremony.</summary>
    public float _delayBeforeShowingUnlockPopup { get; init; } = 0.5f;

    /// <summary>The event's level that was begun last.</summary>
    public int CurrentLevelIndex => _levelChain?.CurrentLevelIndex ?? 0;

    public bool IsEnabled => _catalog?.IsEnabled == true;

    public bool IsAvailable => IsEnabled && _levelChain.IsAvailable;

    public string? EventId => _def?.EventId;

    public bool IsThemeArtReady => _def != null && DLCArtService.Instance.IsReady(_def.EventId);

    public bool ShouldShowLobbyWidget => IsAvailable && (_service.ShouldShowWidget() || _holdFinishedWidget) && IsThemeArtReady;

    private static int Journey => LevelManager.CurrentLevelIndex(GameType.MainGame);

    private static bool IsLobbyCalm => ScreenTransitionManager.CurrentScreen == TransitionScreenType.Lobby && !PopUpsManager.PopUpOpen;

    private long TimeToEndSeconds => _def == null ? 0 : Math.Max(0, (long)(_def.EndUtc - _clock.UtcNow).TotalSeconds);

    public void BindLobby(SeasonEventLobbyView? view)
    {
        if (view == null)
        {
            return;
        }

        LeaveLobby();
        _lobbyView = view;
        view.OnOpenRequested += OpenEventWindow;
        view.OnShown += RefreshLobby;
        view.OnCountdownFinished += OnLobbyCountdownFinished;
        RefreshLobby();
    }

    /// <summary>Brings the door up to date.</summary>
    public void RefreshLobby()
    {
        TryPrefetchThemeArt();
        if (_lobbyView is not { } view || isRefreshing)
        {
            return;
        }

        isRefreshing = true;
        try
        {
            ShowDoor(view);
        }
        finally
        {
            isRefreshing = false;
        }
    }

    /// <summary>The event's level in play was won.</summary>
    public void CompleteLevel()
    {
        if (IsEnabled && _def != null)
        {
            _service.RegisterLevelCompletion();
            RefreshLobby();
        }
    }

    /// <summary>Waits until nothing of the event is shown.</summary>
    public Task Rest(CancellationToken token) => Frame.Until(() => !_flowRunning && IsLobbyCalm, token);

    /// <summary>The settings may tell of another event, which begins then and there. What was left of the one before is paid first.</summary>
    public void TurnToNext()
    {
        _catalog.Forget();
        if (!_catalog.TryGetActiveDefinition(out var next) || (next.EventId, next.StartUtc) != (_def?.EventId, _def?.StartUtc))
        {
            _themeArt.Release();
            _failedShownThisSession = _playLevel1Logged = _prevUnlocked = _unlockCeremonyFailed = _holdFinishedWidget = false;
        }

        Begin();
        RefreshLobby();
    }

    public void OnNotify(LevelCompletedEvent completed) =>
        _awaitingLevelUpReveal |= completed.gameType == GameType.MainGame && IsEnabled && _def != null && !_prevUnlocked && !_unlockCeremonyRunning;

    public void OnNotify(LevelStartedEvent started) => _holdFinishedWidget = false;

    public void OnNotify(LevelUnlockAnimCompleted unlocked) => LevelUpShown();

    public void OnNotify(DLCArtReadyChangedEvent changed)
    {
        if (_def == null || changed.eventID != _def.EventId)
        {
            return;
        }

        Mode.Season = DLCArtService.Instance.ColoursOf(_def.EventId) ?? Mode.UsualSeason;
        if (changed.isReady)
        {
            RefreshLobby();
        }
    }

    public void OnNotify(ScreenTransitionCompletedEvent transition)
    {
        if (transition.screen == ScreenType.MainMenu && _awaitingLevelUpReveal)
        {
            Run(async token =>
            {
                await Frame.Delay(LongestLevelUp, token);
                LevelUpShown();
            });
        }
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        Build();
    }

    protected override void OnEnabled() => Numbers.DesignEventEnricher += EnrichSeasonDesignEvent;

    protected override void OnStarted() => Begin();

    protected override void OnDisabled() => Numbers.DesignEventEnricher -= EnrichSeasonDesignEvent;

    protected override void OnDestroyed()
    {
        LeaveLobby();
        _presenter.OnPlayRequested -= OnPlayRequested;
        _presenter.OnInfoRequested -= OnInfoRequested;
        _presenter.Dispose();
        _themeArt?.Release();
        Mode.Season = Mode.UsualSeason;
    }

    private void Begin()
    {
        if (!IsEnabled || !_catalog.TryGetActiveDefinition(out _def))
        {
            return;
        }

        BindLaunch(_def);
        _lastShownCompletedLevels = _store.CompletedLevels;
        _presenter.Configure(_def);
        _analytics.SetAvailability(_service.Evaluate(Journey) == SeasonEventStatus.Active);
        TryPrefetchThemeArt();
    }

    private void Build()
    {
        (_store, _catalog, _clock, _granter, _analytics, _themeArt) = (new(), new(), new(), new(), new(), new());
        _levelChain = new(_store, _catalog);
        _service = new(_catalog, _store, _clock);
        _presenter.OnPlayRequested += OnPlayRequested;
        _presenter.OnInfoRequested += OnInfoRequested;
    }

    /// <summary>Before the next event begins, the player gets what was reached in the last one and not taken. The lobby shows it later.</summary>
    private void BindLaunch(SeasonEventDefinition def)
    {
        var (former, start) = (_store.BoundEventId, def.StartUtc.ToString("o", CultureInfo.InvariantCulture));
        if ((former, _store.BoundStartDateUtc) != (def.EventId, start))
        {
            var rest = _store.TakeRest();
            _lateGifts = [.. _lateGifts, .. rest];
            _store.BindLaunch(def.EventId, start);
            EconomyManager.Instance.CoinWallet.Wrap(SeasonEventPresenter.ToRewardList(rest));
            _granter.Grant(rest, ReceiveReason, former);
        }

        _store.KeepGifts(def.Gifts);
    }

    private void LeaveLobby()
    {
        _lobbyView?.OnOpenRequested -= OpenEventWindow;
        _lobbyView?.OnShown -= RefreshLobby;
        _lobbyView?.OnCountdownFinished -= OnLobbyCountdownFinished;
    }

    private void ShowDoor(SeasonEventLobbyView view)
    {
        var isShown = ShouldShowLobbyWidget;
        view.IsShown = isShown;
        if (!isShown || _def == null)
        {
            ReleaseThemeArt();
            return;
        }

        if (!_awaitingLevelUpReveal)
        {
            TryBeginUnlockCeremony();
        }

        var (journey, progress) = (Journey, _service.GetProgress());
        var status = _service.Evaluate(journey);
        var unlocked = !_awaitingLevelUpReveal && !_unlockCeremonyRunning && journey >= _def.UnlockLevel;
        var opened = _store.WidgetOpened;
        var forceFtue = !opened && unlocked && _service.ShouldShowTutorial(journey);
        var firstUnlock = unlocked && !_prevUnlocked && forceFtue;
        if (unlocked && !_prevUnlocked)
        {
            _analytics.SetAvailability(status == SeasonEventStatus.Active);
        }

        _prevUnlocked = unlocked;
        view.SetEvent(SeasonEventScreen.TitleOf(_def), _themeArt.TryGetSprite("SE_Badge", out var sign) ? sign : "");
        view.SetUnlockLevel(_def.UnlockLevel);
        view.SetProgress(progress.CompletedLevels, progress.TotalLevels, instant: true);
        view.SetOpened(opened);
        view.SetForceFtue(forceFtue);
        view.SetUnlocked(unlocked, instant: !firstUnlock);
        view.SetCountdownTarget(_def.EndUtc, status is SeasonEventStatus.Completed or SeasonEventStatus.Failed or SeasonEventStatus.Finished);
    }

    private void LevelUpShown()
    {
        if (_awaitingLevelUpReveal)
        {
            _awaitingLevelUpReveal = false;
            if (!TryBeginUnlockCeremony())
            {
                RefreshLobby();
            }
        }
    }

    private bool TryBeginUnlockCeremony()
    {
        if (_unlockCeremonyRunning || _unlockCeremonyFailed || !IsAvailable || !IsThemeArtReady || !_service.ShouldShowUnlockPopup(Journey))
        {
            return false;
        }

        _unlockCeremonyRunning = true;
        RunUnlockCeremonyAsync(Destruction).Forget();
        return true;
    }

    /// <summary>Brings the art before anybody asks for it. What has failed is tried again at the next refresh.</summary>
    private void TryPrefetchThemeArt()
    {
        if (!_prefetchRunning && IsEnabled && _def != null && !IsThemeArtReady && _service.ShouldShowWidget())
        {
            _prefetchRunning = true;
            EnsureThemeArtAsync(Destruction).Forget();
        }
    }

    /// <summary>Gives the memory back when the door has gone for good.</summary>
    private void ReleaseThemeArt()
    {
        if (IsThemeArtReady && IsLobbyCalm && !_holdFinishedWidget && !_service.ShouldShowWidget())
        {
            _themeArt.Release();
        }
    }

    private void OnLobbyCountdownFinished()
    {
        if (!IsEnabled || _def == null)
        {
            return;
        }

        if (!_service.ShouldShowWidget())
        {
            RetireLobbyWidget();
            return;
        }

        RefreshLobby();
        Run(async token =>
        {
            await PopUpsManager.AllClosed(token);
            if (IsLobbyCalm)
            {
                await AutoResolveExpiredAsync();
            }
        });
    }

    private void RetireLobbyWidget() => _lobbyView?.IsShown = false;

    /// <summary>Time may have run out while the window was open.</summary>
    private void OnPlayRequested()
    {
        if (!IsAvailable || _service.Evaluate(Journey) is SeasonEventStatus.Failed or SeasonEventStatus.NotAvailable)
        {
            return;
        }

        if (!_playLevel1Logged && _store.CompletedLevels == 0)
        {
            _playLevel1Logged = true;
            _analytics.TutorialStep(FtueSeasonStep.PlayLevel1);
        }

        _levelChain.LaunchNext();
    }

    private void OnInfoRequested() => _presenter.ShowHowToPlayAsync(Destruction).Forget();

    private void TryLogStarted(SeasonEventStatus status)
    {
        if (status == SeasonEventStatus.Active && !_store.StartedLogged)
        {
            _analytics.Started(_def!);
            _store.SetStartedLogged();
            _store.Save();
        }
    }

    private void MarkWidgetOpened()
    {
        if (!_store.WidgetOpened)
        {
            _store.SetWidgetOpened();
            _store.Save();
            _lobbyView?.SetOpened(true);
        }
    }

    private void LogDownloadedOnce()
    {
        if (!_store.DownloadedLogged && _service.ShouldLogDownload())
        {
            _analytics.Downloaded(_def!);
            _store.SetDownloadedLogged();
            _store.Save();
        }
    }

    /// <summary>Every event about one of its levels says which event that is.</summary>
    private void EnrichSeasonDesignEvent(string key, EventParameters data)
    {
        if (_def != null && data["level_type"] is "season_event")
        {
            (data["event_id"], data["event_name"], data["event_level"]) = (_def.EventId, _def.Name, CurrentLevelIndex);
        }
    }
}
