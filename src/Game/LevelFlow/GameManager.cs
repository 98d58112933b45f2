namespace Lexora.Managers;

/// <summary>Controls the current level: start, pause, completion and restart.</summary>
public sealed partial class GameManager
    : SceneSingleton<GameManager>,
        IEventObserver<AllCategoriesFoundEvent>,
        IEventObserver<LevelStartedEvent>,
        IEventObserver<CategoryRevealedEvent>,
        IEventObserver<LevelRestartEvent>,
        IEventObserver<LevelSelectedEvent>,
        IEventObserver<LevelErrorEvent>,
        IEventObserver<ScreenTransitionEvent>
{
    private const float CloudSaveDelay = 0.5f;

    private bool isHidden;

    /// <summary>Whether the player is in a level and not leaving it.</summary>
    public bool IsGameActive { get; private set; }

    public bool IsPaused { get; private set; }

    /// <summary>The game mode of the current level. Set this before switching to the gameplay screen.</summary>
    public GameType CurrentGameType { get; set; }

    public GameState CurrentGameState { get; set; }

    public bool IsLoadingSave => CurrentGameState == GameState.LoadingSave;

    public bool IsCompleted => CurrentGameState == GameState.Completed;

    /// <summary>False while the player's input is blocked.</summary>
    public static bool AcceptInput => !Input.IsBlocked;

    /// <summary>Blocks the player's input. Each caller blocks and releases it with its own key.</summary>
    public static InputBlocker Input => Stage.Current!.Pointer.Blocker;

    public void GameTypeSelected(GameType gameType) => CurrentGameType = gameType;

    public void LoadingLevelFromSave() => CurrentGameState = GameState.LoadingSave;

    [Unused]
    public void PauseGame()
    {
        if (!IsGameActive || IsPaused)
        {
            Log.Warning("[GameManager] Cannot pause game - game not active or already paused");
            return;
        }

        IsPaused = true;
        SetTimeScale();
        EventManager.Instance.Notify(new LevelPausedEvent(0, true));
        Log.Info("[GameManager] Game paused");
    }

    [Unused]
    public void ResumeGame()
    {
        if (!IsGameActive || !IsPaused)
        {
            Log.Warning("[GameManager] Cannot resume game - game not active or not paused");
            return;
        }

        IsPaused = false;
        SetTimeScale();
        EventManager.Instance.Notify(new LevelResumedEvent(0, true));
        Log.Info("[GameManager] Game resumed");
    }

    public void ShowShopPopup() => ShopRouter.OpenShop();

    protected override void OnCreated()
    {
        base.OnCreated();
        Log.Info("[GameManager] Game state initialized");
    }

    protected override void OnEnabled()
    {
        Subscribe(OnApplicationPause, on => Object.Stage!.PauseChanged += on, off => Object.Stage!.PauseChanged -= off);
        isHidden = Object.Stage!.IsPaused;
        SetTimeScale();
    }

    protected override void OnStarted()
    {
        AnalyticsHelpers.Send<AppLaunchSuccessAnalyticsEvent, AppLaunchSuccessEventData>(static () =>
            new(ServicesController.IsFirstLaunch, (float)Clock.Real, TimerService.Instance.StartTime)
        );

        // If a level has already started, don't replace its music or unblock its input.
        if (!IsGameActive)
        {
            Input.Release(nameof(GameManager));
            AudioService.Instance.PlayMusic("background_music");
        }

        Purchaser.Instance.FetchProducts();
        PlayerSave.Instance.SetCloudSaveDelay(CloudSaveDelay);
        ServicesController.IsFirstLaunch = false;
    }

    /// <summary>Stops the game's time while the window is hidden or covered.</summary>
    private void OnApplicationPause(bool isPaused)
    {
        isHidden = isPaused;
        SetTimeScale();
        Log.Info($"[GameManager] Application paused: {isPaused}, time scale: {Clock.Scale}");
    }

    private void SetTimeScale() => Clock.Scale = isHidden || IsPaused ? 0 : 1;
}
