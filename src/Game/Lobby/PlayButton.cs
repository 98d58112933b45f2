using static Lexora.Engine.Condition;

namespace Lexora.UI;

/// <summary>The lobby's button that starts the next level.</summary>
public sealed class PlayButton
    : Component,
        IPointerDown,
        IPointerUp,
        IPointerCancel,
        IEventObserver<LanguageChangedEvent>
{
    private const string STATE_PARAMETER = "State";

    private static readonly AnimationStateMachine StateMachine = new()
    {
        Ints = [STATE_PARAMETER],
        States =
        [
            new("Rest") { When = { Is(STATE_PARAMETER, 0) }, Blend = 0.12f },
            new("Pressed")
            {
                When = { Is(STATE_PARAMETER, 1) },
                Clip = new(0.06f) { Track.Scale(1, 0.985f) },
            },
        ],
    };

    private IBonusLevelService? bonusLevelService;
    private Routine? stateUpdate;
    private string reportedBonusLevelId = "";

    /// <summary>The level that is being started, or 0. Reset when the lobby is shown again.</summary>
    public static int LevelToLoad { get; set; }

    /// <summary>Whether a level is being started. No other one can be started until the lobby is shown again.</summary>
    public static bool LevelStartInProgress { get; set; }

    /// <summary>The visual style of the next level, for example hard or emoji.</summary>
    public static LevelModeUI NextLevelModeUI { get; private set; }

    /// <summary>The level number shown on the button.</summary>
    public int Level { get; private set; }

    private PlayButtonView view => field ??= Get<PlayButtonView>()!;

    private Animator animator => field ??= Get<Animator>()!;

    public static SceneObject Build(Box box)
    {
        var button = PlayButtonView.Build(box);
        button.Add(new Animator(StateMachine) { Clock = Time.Unscaled });
        button.Add(new PlayButton());
        PlayButtonNewTagController.AddTo(button);
        return button;
    }

    /// <summary>Returns whether a level can be started now. If a gift is pending, shows it and returns false.</summary>
    public static bool CanStartLevel()
    {
        Log.Info($"[LevelOverFlow] CanStartLevel: {ScreenTransitionManager.CurrentScreen}");
        return !LevelStartInProgress
            && !PopUpsManager.PopUpOpen
            && !ProgressBarGiftManager.Instance.TryPresentRewardNow()
            && ScreenTransitionManager.CurrentScreen == TransitionScreenType.Lobby
            && GiftMilestoneManager.Instance.ShowReached() == null;
    }

    /// <summary>Starts the bonus level. Used by the play button and by the bonus level's own button.</summary>
    public static void StartBonusLevel()
    {
        LevelStartInProgress = true;
        EventManager.Instance.Notify(new BonusLevelRequestedEvent());
    }

    public void Initialize(int level)
    {
        Level = level;
        view.SetLevelLabel(
            SaveManager.Instance.HasBoardState(level, GameType.MainGame) ? LocallyKeys.RESUME_NO : LocallyKeys.LEVEL_NO,
            level
        );
    }

    public void Refresh(int level)
    {
        Initialize(level);
        UpdateState();
    }

    /// <summary>Updates the button's appearance as soon as the type of the next level is known.</summary>
    public void UpdateState()
    {
        stateUpdate?.Stop();
        stateUpdate = Run(UpdateState);
    }

    public void OnClick()
    {
        if (!CanStartLevel())
        {
            return;
        }

        if (bonusLevelService?.GetState() is { IsNextToPlay: true })
        {
            StartBonusLevel();
            return;
        }

        AdsManager.Instance.PlayButtonClicked(Level, _ => StartLevel());
        Get<PlayButtonNewTagController>()!.OnPlayButtonClicked();
    }

    public void OnPointerDown(PointerEvent press) => animator.Set(STATE_PARAMETER, 1);

    public void OnPointerUp(PointerEvent release) => animator.Set(STATE_PARAMETER, 0);

    public void OnPointerCancel() => animator.Set(STATE_PARAMETER, 0);

    public void OnNotify(LanguageChangedEvent changed) => Initialize(LevelManager.CurrentLevelIndex(GameType.MainGame));

    protected override void OnCreated()
    {
        var button = Get<Button>()!;
        button.OnClicked += OnClick;
        button.IsInitialSelection = true;
    }

    protected override void OnEnabled()
    {
        LevelToLoad = 0;
        LevelStartInProgress = false;
        UpdateState();
    }

    protected override void OnDisabled() => bonusLevelService = null;

    private void StartLevel()
    {
        if (!CanStartLevel())
        {
            return;
        }

        LevelStartInProgress = true;
        LevelToLoad = Level;
        GameManager.Instance.GameTypeSelected(GameType.MainGame);
        EventManager.Instance.Notify(new ScreenTransitionEvent(ScreenType.Gameplay, playAnimation: true));
    }

    private void OnBonusLevelChanged(BonusLevelState state) => UpdateState();

    private async Task UpdateState(CancellationToken token)
    {
        var level = await LevelsRepositoryService.Instance.GetCurrentLevelAsync();
        token.ThrowIfCancellationRequested();
        if (bonusLevelService == null && ServicesController.Instance.BonusLevelService is { } service)
        {
            bonusLevelService = service;
            Subscribe(OnBonusLevelChanged, on => service.OnStateChanged += on, off => service.OnStateChanged -= off);
        }

        var bonus = bonusLevelService?.GetState() is { IsNextToPlay: true } playable ? playable : null;
        ReportBonusLevel(bonus?.BonusLevelId ?? "");
        NextLevelModeUI = LevelManager.Instance.GetLevelModeUI(level, GameType.MainGame, levelComplete: false);
        view.Apply(
            new(bonus != null ? PlayButtonState.Bonus : GetButtonState(NextLevelModeUI), bonus?.HasReward == true)
        );
    }

    private static PlayButtonState GetButtonState(LevelModeUI levelMode) =>
        levelMode switch
        {
            LevelModeUI.Hard => PlayButtonState.Hard,
            LevelModeUI.Emoji => PlayButtonState.Emoji,
            LevelModeUI.Color => PlayButtonState.Color,
            _ => PlayButtonState.Normal,
        };

    /// <summary>Reports a bonus level to analytics when the button starts to offer it.</summary>
    private void ReportBonusLevel(string id)
    {
        if (id.Length > 0 && id != reportedBonusLevelId)
        {
            bonusLevelService!.NotifyShownToPlayer();
            PlayableLevelWebViewFactory.WarmUp();
            BonusLevelAnalytics.Shown(LevelManager.CurrentLevelIndex(GameType.MainGame), id);
        }

        reportedBonusLevelId = id;
    }
}
