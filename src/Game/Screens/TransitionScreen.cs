using static Lexora.Engine.Condition;

namespace Lexora.Transition;

/// <summary>
/// Covers the change between two screens: the front hill of the landscape rises over the whole window and sinks again.
/// </summary>
public sealed class TransitionScreen : Component
{
    /// <summary>Seconds until the screen is completely covered.</summary>
    public const float CoverTime = 0.35f;

    private const string APPEAR_STATE = "Appear";
    private const string HIDE_TRIGGER = "Hide";
    private const string Covered = "Covered";

    private static readonly Channel Rise = Channel.Of<RisingRidge>(
        nameof(Rise),
        static ridge => ridge.Progress,
        static (ridge, value) => ridge.Progress = value
    );

    private static readonly AnimationStateMachine StateMachine = new()
    {
        Triggers = [HIDE_TRIGGER],
        States =
        [
            new(APPEAR_STATE)
            {
                Clip = new(CoverTime)
                {
                    Track.Of(Rise, 0, 1, Ease.In),
                    { CoverTime, nameof(OnCovered) },
                    { CoverTime, nameof(OnAppeared) },
                },
                Next = Covered,
            },
            new(Covered) { Clip = new(0) { Track.Of(Rise, 1, 1) } },
            new("Hide")
            {
                When = { On(HIDE_TRIGGER) },
                From = [Covered],
                Entered = static animator => animator.Get<TransitionScreen>()!.MatchLandscape(),
                Clip = new(CoverTime) { Track.Of(Rise, 1, 0, Ease.Out), { CoverTime, nameof(OnHidden) } },
            },
        ],
    };

    private readonly RisingRidge ridge = new() { BlocksPointer = true };
    private Routine? timedHide;
    private Routine? hiding;

    /// <summary>The active transition, or null.</summary>
    public static TransitionScreen? Up { get; private set; }

    /// <summary>The level type of the next screen. It sets the color of the cover.</summary>
    public Mode? TargetMode { get; set; }

    /// <summary>Whether the cover is still rising and a part of the previous screen is visible.</summary>
    public bool IsRising => _animator.CurrentState == APPEAR_STATE;

    /// <summary>
    /// Minimum time in seconds for which <see cref="Show"/> covers the screen, including the opening animation.
    /// </summary>
    public float transitionTime { get; init; } = CoverTime;

    private Action? OnTransitionCallback { get; set; }

    private Action? OnCoveredCallback { get; set; }

    private Animator _animator => field ??= Get<Animator>()!;

    public static SceneObject Build()
    {
        var cover = new TransitionScreen();
        var screen = new SceneObject("Transition")
        {
            new Group { Order = Layers.Cover },
            cover,
            cover.ridge,
            new Animator(StateMachine) { Clock = Time.Unscaled },
        };
        screen.Active = false;
        return screen;
    }

    /// <summary>Covers the screen for <see cref="transitionTime"/>.</summary>
    /// <param name="onTransitionCallback">Called when the screen is completely covered.</param>
    public void Show(Action? onTransitionCallback)
    {
        Log.Info("[LevelOverFlow] TransitionScreen: Show");
        Cover();
        OnTransitionCallback = onTransitionCallback;
        OnCoveredCallback = null;
        timedHide = Run(async token =>
        {
            await Frame.Delay(transitionTime, token);
            Hide();
        });
    }

    /// <summary>Covers the screen until <see cref="Hide"/> is called.</summary>
    /// <param name="onCovered">Called once when the screen is completely covered.</param>
    public void ShowAndHold(Action? onCovered)
    {
        Log.Info("[LevelOverFlow] TransitionScreen: ShowAndHold");
        Cover();
        OnTransitionCallback = null;
        OnCoveredCallback = onCovered;
    }

    public void Hide()
    {
        Log.Info("[LevelOverFlow] TransitionScreen: Hide");
        hiding?.Stop();
        hiding = Run(async token =>
        {
            await PresentationQueue.Instance.WhenScreenFilled(token);
            _animator.Trigger(HIDE_TRIGGER);
        });
    }

    protected override void OnEnabled() => Up = this;

    protected override void OnDisabled() => Up = null;

    private void Cover()
    {
        timedHide?.Stop();
        hiding?.Stop();
        _animator.Reset(HIDE_TRIGGER);
        if (Object.Active)
        {
            // The hill still covers a part of the screen, so raise it from its current height.
            _animator.CrossFade(APPEAR_STATE, 1);
        }
        else
        {
            MatchLandscape();
            ridge.Destination = TargetMode;
            Object.Active = true;
        }
    }

    /// <summary>
    /// Gives the cover the same shape as the landscape of the current screen. Popups contain small landscapes, so look
    /// for one that fills the window.
    /// </summary>
    private void MatchLandscape()
    {
        var window = Object.Stage!.VisibleRect;
        if (
            Object.Stage.FindAll<Landscape>().LastOrDefault(land => land.Box.CanvasRect.Height > window.Height - 1) is
            { } land
        )
        {
            ridge.SetLandscape(land);
        }
    }

    private void OnCovered()
    {
        var callback = OnCoveredCallback;
        OnCoveredCallback = null;
        callback?.Invoke();
    }

    private void OnAppeared() => OnTransitionCallback?.Invoke();

    private void OnHidden() => Object.Active = false;
}
