using static Lexora.Engine.Condition;

namespace Lexora.DailyChallenge;

/// <summary>The button that plays the chosen day. One that costs an advert says so by its colour and its sign.</summary>
public sealed class DailyChallengePlayButtonView : Component
{
    private const string STATE = "State";

    private static readonly AnimationPlan Plan = new()
    {
        Ints = [STATE],
        States =
        [
            Look(DailyChallengePlayState.Active),
            Look(DailyChallengePlayState.New_Today),
            Look(DailyChallengePlayState.New_NotToday),
            Look(DailyChallengePlayState.Locked),
            Look(DailyChallengePlayState.Completed),
        ],
    };

    private readonly Animator _animator = new(Plan);
    private readonly string? words;
    private DailyChallengePlayState currentState;

    private DailyChallengePlayButtonView(string? words) => this.words = words;

    public Button playButton => field ??= Get<Button>()!;

    /// <param name="words">What it always says; else it is named by the state of the day.</param>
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
        playButton.Interactable = state switch
        {
            DailyChallengePlayState.Locked or DailyChallengePlayState.Completed => false,
            DailyChallengePlayState.New_NotToday => AdsManager.Instance.IsDailyChallengeRewardedAdAvailable,
            _ => true,
        };
    }

    public DailyChallengePlayState GetCurrentState() => currentState;

    protected override void OnEnabled() => SetState(currentState);

    private static State Look(DailyChallengePlayState state) =>
        new($"{state}")
        {
            When = { Is(STATE, state) },
            Clip = new(0.15f) { Track.Scale(0.97f, 1) },
        };

    private void ShowState()
    {
        var isForAdvert = currentState == DailyChallengePlayState.New_NotToday;
        (playButton.HasPrice, playButton.Coat) = (isForAdvert, isForAdvert ? Coat.Leaf : Coat.Sun);
        playButton.Icon = currentState switch
        {
            DailyChallengePlayState.Completed => "tick",
            DailyChallengePlayState.Locked => "lock",
            _ => isForAdvert ? "advert" : "play",
        };
        playButton.Text = words
            ?? currentState switch
            {
                DailyChallengePlayState.Active => LocallyKeys.CONTINUE,
                DailyChallengePlayState.Locked or DailyChallengePlayState.Completed => "",
                _ => LocallyKeys.PLAY,
            };
    }
}
