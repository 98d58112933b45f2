/*
 * Turns the play state of a day into the look and behaviour of a button. SetState stores the
 * state, drives the animator, updates style, icon and text, and finally decides whether the button
 * can be clicked. The calendar calls it when a day is selected or an ad has loaded, and reads the
 * state back through GetCurrentState to decide what a click does.
 */
using static Lexora.Engine.Condition;

namespace Lexora.DailyChallenge;

/// <summary>
/// The button that plays the selected day. If the day requires an ad, the button has another color and icon.
/// </summary>
public sealed class DailyChallengePlayButtonView : Component
{
    private const string STATE = "State";

    /// <summary>
    /// The integer that SetState writes selects the state, and entering one plays a short scale
    /// from 0.97 to 1.
    /// </summary>
    private static readonly AnimationStateMachine StateMachine = new()
    {
        Ints = [STATE],
        States =
        [
            BuildState(DailyChallengePlayState.Active),
            BuildState(DailyChallengePlayState.New_Today),
            BuildState(DailyChallengePlayState.New_NotToday),
            BuildState(DailyChallengePlayState.Locked),
            BuildState(DailyChallengePlayState.Completed),
        ],
    };

    private readonly Animator _animator = new(StateMachine);
    private readonly string? words;
    private DailyChallengePlayState currentState;

    private DailyChallengePlayButtonView(string? words) => this.words = words;

    /// <summary>
    /// Looked up on first use, because Build creates this view before the button it is added to.
    /// </summary>
    public Button playButton => field ??= Get<Button>()!;

    /// <param name="words">A fixed text. By default the text depends on the state of the day.</param>
    public static SceneObject Build(Box box, Action clicked, string? words = null)
    {
        var view = new DailyChallengePlayButtonView(words);
        var button = Button.Build(box, words ?? LocallyKeys.PLAY, clicked, icon: "play", isHalf: words != null);
        button.Add(view);
        button.Add(view._animator);
        return button;
    }

    public void Initialize(DailyChallengePlayState state) => SetState(state);

    public void SetState(DailyChallengePlayState state)
    {
        currentState = state;
        _animator.Set(STATE, (int)state);
        ShowState();
        // For a past day the result is only a snapshot of whether an ad is available, so SetState
        // has to run again when that changes.
        playButton.Interactable = state switch
        {
            DailyChallengePlayState.Locked or DailyChallengePlayState.Completed => false,
            DailyChallengePlayState.New_NotToday => AdsManager.Instance.IsDailyChallengeRewardedAdAvailable,
            _ => true,
        };
    }

    public DailyChallengePlayState GetCurrentState() => currentState;

    /// <summary>
    /// Applies the state again, because ad availability may have changed while the button was
    /// inactive.
    /// </summary>
    protected override void OnEnabled() => SetState(currentState);

    private static State BuildState(DailyChallengePlayState state) =>
        new($"{state}")
        {
            When = { Is(STATE, state) },
            Clip = new(0.15f) { Track.Scale(0.97f, 1) },
        };

    private void ShowState()
    {
        var isForAd = currentState == DailyChallengePlayState.New_NotToday;
        playButton.HasPrice = isForAd;
        playButton.Style = isForAd ? SurfaceStyle.Leaf : SurfaceStyle.Sun;
        playButton.Icon = currentState switch
        {
            DailyChallengePlayState.Completed => "tick",
            DailyChallengePlayState.Locked => "lock",
            _ => isForAd ? "advert" : "play",
        };
        // A fixed text wins over the state. Without one, locked and completed days show only their
        // icon.
        playButton.Text = words
            ?? currentState switch
            {
                DailyChallengePlayState.Active => LocallyKeys.CONTINUE,
                DailyChallengePlayState.Locked or DailyChallengePlayState.Completed => "",
                _ => LocallyKeys.PLAY,
            };
    }
}
