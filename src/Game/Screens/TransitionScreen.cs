using static Lexora.Engine.Condition;

namespace Lexora.Transition;

/// <summary>Covers a change of the screen: the nearest ridge of the landscape rises over all of it, and sinks again.</summary>
public sealed class TransitionScreen : Component
{
    /// <summary>Seconds until nothing of the screen can be seen.</summary>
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

    private readonly RisingRidge ridge = new() { StopsPointer = true };
    private Routine? timedHide;
    private Routine? hiding;

    /// <summary>The cover that can be seen at present.</summary>
    public static TransitionScreen? Up { get; private set; }

    /// <summary>The landscape to which the change leads: the cover has its colour from the start.</summary>
    public Mode? TargetMode { get; set; }

    /// <summary>Whether something of the screen can still be seen, and will soon be covered.</summary>
    public bool IsRising => _animator.CurrentState == APPEAR_STATE;

    /// <summary>How long <see cref="Show"/> keeps the screen covered, the rising included.</summary>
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

    /// <summary>Covers the screen for a moment, and calls when nothing of it can be seen.</summary>
    public void Show(Action? onTransitionCallback)
    {
        Log.Info("[LevelOverFlow] TransitionScreen: Show");
        Cover();
        (OnTransitionCallback, OnCoveredCallback) = (onTransitionCallback, null);
        timedHide = Run(async token =>
        {
            await Frame.Delay(transitionTime, token);
            Hide();
        });
    }

    /// <summary>Covers the screen until <see cref="Hide"/>, and calls once when nothing of it can be seen.</summary>
    public void ShowAndHold(Action? onCovered)
    {
        Log.Info("[LevelOverFlow] TransitionScreen: ShowAndHold");
        Cover();
        (OnTransitionCallback, OnCoveredCallback) = (null, onCovered);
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
            // It rises from wherever it is.
            _animator.CrossFade(APPEAR_STATE, 1);
        }
        else
        {
            MatchLandscape();
            ridge.Destination = TargetMode;
            Object.Active = true;
        }
    }

    /// <summary>The landscape may have changed behind the cover. Cards have small ones, which aren't meant.</summary>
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
        var call = OnCoveredCallback;
        OnCoveredCallback = null;
        call?.Invoke();
    }

    private void OnAppeared() => OnTransitionCallback?.Invoke();

    private void OnHidden() => Object.Active = false;
}
