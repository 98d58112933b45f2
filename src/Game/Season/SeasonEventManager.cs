namespace Lexora.SeasonEvent;

/// <summary>The season event that is on: its door in the lobby, and all that the player sees of it.</summary>
public sealed partial class SeasonEventManager
    : SceneSingleton<SeasonEventManager>,
        IEventObserver<LevelStartedEvent>,
        IEventObserver<DLCArtReadyChangedEvent>
{
    private const string ReceiveReason = "season_event";

    /// <summary>The longest wait for the event's art in one attempt.</summary>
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

    /// <summary>Gifts of the event before this one, which are paid and were not shown yet.</summary>
    private IReadOnlyList<SeasonReward> _unshownGifts = [];

    public SeasonEventManager() => (_levelChain, _service) = (new(_store, _catalog), new(_catalog, _store, _clock));

    public SeasonEventPresenter _presenter { get; init; } = new();

    /// <summary>Where the event has its door, and says what it has to say in its turn.</summary>
    public MainMenuManager Lobby { get; init; } = null!;

    /// <summary>Seconds between a calm lobby and the ceremony.</summary>
    public float _delayBeforeShowingUnlockPopup { get; init; } = 0.5f;

    /// <summary>The event's level that was begun last.</summary>
    public int CurrentLevelIndex => _levelChain.CurrentLevelIndex;

    public bool IsEnabled => _catalog.IsEnabled;

    public bool IsAvailable => IsEnabled && _levelChain.IsAvailable;

    public string? EventId => _def?.EventId;

    /// <summary>The event's name for the player.</summary>
    public string Title => _def == null ? "" : SeasonEventScreen.GetLocalizedTitle(_def);

    public bool IsThemeArtReady => _def != null && DLCArtService.Instance.IsReady(_def.EventId);

    public bool ShouldShowLobbyWidget =>
        IsAvailable && (_service.ShouldShowWidget() || launch is { HoldFinishedWidget: true }) && IsThemeArtReady;

    /// <summary>Whether there is a window to come back to from a level of the event. One whose time has run out has none.</summary>
    public bool HasWindow =>
        IsAvailable && _def != null && Status is not (SeasonEventStatus.NotAvailable or SeasonEventStatus.Failed);

    private static string FormatStartDate(SeasonEventDefinition def) =>
        def.StartUtc.ToString("o", CultureInfo.InvariantCulture);

    private static int Journey => LevelManager.CurrentLevelIndex(GameType.MainGame);

    private SeasonEventDefinition? _def => launch?.Def;

    private SeasonEventStatus Status => _service.Evaluate(Journey);

    /// <summary>Whether the event is still to open to the player, who has come to its level.</summary>
    private bool IsCeremonyDue =>
        launch is { UnlockCeremonyFailed: false }
        && IsAvailable
        && IsThemeArtReady
        && _service.ShouldShowUnlockPopup(Journey);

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

    /// <summary>Brings the door up to date.</summary>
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

    /// <summary>The event's level in play was won. What another device has won before counts once.</summary>
    public void CompleteLevel()
    {
        if (IsEnabled && _def != null && LevelManager.Instance.CurrentLoadedLevel?.levelNumber > _store.CompletedLevels)
        {
            _service.RegisterLevelCompletion();
            RefreshLobby();
        }
    }

    /// <summary>The settings may tell of another event, which begins then and there. What was left of the one before is paid first.</summary>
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
        _presenter.OnPlayRequested += OnPlayRequested;
        _presenter.OnInfoRequested += OnInfoRequested;
    }

    protected override void OnEnabled() => Numbers.DesignEventEnricher += EnrichSeasonDesignEvent;

    protected override void OnStarted() => LoadEvent();

    protected override void OnDisabled() => Numbers.DesignEventEnricher -= EnrichSeasonDesignEvent;

    protected override void OnDestroyed()
    {
        UnbindLobby();
        _presenter.OnPlayRequested -= OnPlayRequested;
        _presenter.OnInfoRequested -= OnInfoRequested;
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
        _store.SaveGifts(def.Gifts);
    }

    /// <summary>Before an event begins, the player gets what was reached in former ones and not taken. The lobby shows it later.</summary>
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

    /// <remarks>It stays locked until the ceremony, however far the player has come.</remarks>
    private void UpdateLobbyButton(SeasonEventLobbyView view, SeasonEventDefinition def)
    {
        var (status, progress, opened) = (Status, _service.GetProgress(), _store.WidgetOpened);
        var unlocked = Journey >= def.UnlockLevel && !IsCeremonyDue;
        var (isNew, forceFtue) = (
            unlocked && !view.IsUnlocked,
            !opened && unlocked && _service.ShouldShowTutorial(Journey)
        );
        if (isNew)
        {
            _analytics.SetAvailability(status == SeasonEventStatus.Active);
        }

        view.SetEvent(SeasonEventScreen.GetTitleKey(def), _themeArt.TryGetSprite("SE_Badge", out var sign) ? sign : "");
        view.SetUnlockLevel(def.UnlockLevel);
        view.SetProgress(progress.CompletedLevels, progress.TotalLevels, instant: true);
        view.SetOpened(opened);
        view.SetForceFtue(forceFtue);
        view.SetUnlocked(unlocked, instant: !(isNew && forceFtue));
        view.SetCountdownTarget(
            def.EndUtc,
            status is SeasonEventStatus.Completed or SeasonEventStatus.Failed or SeasonEventStatus.Finished
        );
    }

    /// <summary>Brings the art before anybody asks for it. What has failed is tried again at the next refresh.</summary>
    private void TryPrefetchThemeArt()
    {
        if (launch is { Prefetch.IsCompleted: true } && IsEnabled && !IsThemeArtReady && _service.ShouldShowWidget())
        {
            launch.Prefetch = EnsureThemeArtAsync(launch, Destruction);
        }
    }

    /// <summary>Gives the memory back when the door has gone for good, and nothing stands there that wears the art.</summary>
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

    /// <summary>Time may have run out while the window was open.</summary>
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

    /// <summary>Every event about one of its levels says which event that is.</summary>
    private void EnrichSeasonDesignEvent(string key, EventParameters data)
    {
        if (_def != null && data["level_type"] is "season_event")
        {
            (data["event_id"], data["event_name"], data["event_level"]) = (_def.EventId, _def.Name, CurrentLevelIndex);
        }
    }
}
