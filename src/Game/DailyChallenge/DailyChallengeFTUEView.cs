using static Lexora.Engine.Condition;

namespace Lexora.DailyChallenge;

/// <summary>The hints of the first visit: a bubble goes from thing to thing, and last to the play button.</summary>
public sealed class DailyChallengeFTUEView : Component
{
    private const string NEXT = "Next";
    private const string FORCE_INTERNAL_TUTORIAL = "ForceInternalTutorial";
    private const string Last = "Start";

    /// <summary>Presses beside the card lead on too, in the widest of windows.</summary>
    private const float Beyond = 3000;

    private static readonly TextStyle Text = TextStyles.Row with { Size = 46, Lines = 2, Align = SKTextAlign.Center, IsEven = true };

    /// <summary>What is said, and the part of the card that it is about.</summary>
    private static readonly (string Words, SKRect Thing)[] Hints =
    [
        (LocallyKeys.DAILY_CHALLENGE_FTUE_1, new(60, 560, 920, 1230)),
        (LocallyKeys.DAILY_CHALLENGE_FTUE_4, new(390, 32, 590, 230)),
        (LocallyKeys.DAILY_CHALLENGE_FTUE_3, new(60, 560, 920, 1230)),
        (LocallyKeys.DAILY_CHALLENGE_FTUE_2, new(170, 1330, 810, 1476)),
    ];

    private static readonly AnimationPlan Plan = new()
    {
        Triggers = [NEXT],
        Bools = [FORCE_INTERNAL_TUTORIAL],
        States =
        [
            Hint("Days", 0),
            Hint("Vase", 1, "Days"),
            Hint("Past", 2, "Vase"),
            Hint(Last, 3, "Past"),
            new("Played") { From = [Last], When = { { On(NEXT), If(FORCE_INTERNAL_TUTORIAL) } }, Clip = new(0.18f) { Track.Fade(1, 0), { 0.18f, nameof(OnFTUECompleted) } } },
            new("Left") { From = [Last], When = { { On(NEXT), IfNot(FORCE_INTERNAL_TUTORIAL) } }, Clip = new(0.18f) { Track.Fade(1, 0), { 0.18f, nameof(OnTutorialEndedWithoutForcing) } } },
        ],
    };

    private readonly Animator _animator = new(Plan) { Clock = Time.Unscaled };
    private readonly Action<bool> setClosable;
    private readonly SceneObject words = Caption.Build(Box.Stretch(40, 20, 40, 20), "", Text);
    private readonly SceneObject bubble;

    /// <summary>Lies over everything while any press leads on. The last hint leaves that to the play button, if it is to be pressed.</summary>
    private readonly SceneObject page;

    private DailyChallengeFTUEView(Action<bool> setClosable)
    {
        this.setClosable = setClosable;
        page = new("Page")
        {
            Box.Stretch(-Beyond, -Beyond, -Beyond, -Beyond),
            new Page(PlayNext),
            new SceneObject("Dim") { Box.Stretch(Beyond, Beyond, Beyond, Beyond), new Shape(Bodies.Flat(Palette.Dim.Fade(0.35f), 64)) },
        };
        bubble = Bubble.Build(Box.Sized(760, 170), Palette.Ink, words);
        words.Get<Label>()!.Style = Text with { Fill = Palette.Paper };
    }

    /// <summary>Whether the player is led by the hints just now.</summary>
    public bool IsShowing { get; set; }

    /// <param name="setClosable">Is told when the player may leave.</param>
    public static SceneObject Build(Action<bool> setClosable)
    {
        var view = new DailyChallengeFTUEView(setClosable);
        return new("Hints") { new Group(), view, view._animator, view.page, view.bubble };
    }

    public void PlayNext()
    {
        _animator.Trigger(NEXT);
        IsShowing = true;
    }

    public void OnFTUECompleted()
    {
        IsShowing = false;
        Object.Active = false;
    }

    public void OnTutorialEndedWithoutForcing()
    {
        DailyChallengeManager.Instance.IsFtueCompleted = true;
        FTUEManager.Instance.SendTutorialStepAnalyticsEvent(FTUEStep.DailyChallenge);
        OnFTUECompleted();
    }

    protected override void OnEnabled()
    {
        _animator.Set(FORCE_INTERNAL_TUTORIAL, DailyChallengeManager.Instance.ForceInternalTutorial);
        IsShowing = true;
    }

    private static State Hint(string name, int number, params string[] former)
    {
        var state = new State(name) { From = former, Clip = new(0.3f) { { 0, nameof(Show), number }, Track.Fade(0, 1) } };
        if (former.Length > 0)
        {
            state.When.Add(On(NEXT));
        }

        return state;
    }

    private void Show(int number)
    {
        var (text, thing) = Hints[number];
        words.Get<Caption>()!.Words = text;
        var (from, to) = (Box.ToCanvas(Corner(thing.Left, thing.Top)), Box.ToCanvas(Corner(thing.Right, thing.Bottom)));
        bubble.Get<Bubble>()!.AimAbove(new(from.X, from.Y, to.X, to.Y));
        page.Active = number < Hints.Length - 1 || !_animator.IsSet(FORCE_INTERNAL_TUTORIAL);
        if (!page.Active)
        {
            setClosable(true);
        }

        Vector2 Corner(float x, float y) => new(x - Box.Width / 2, Box.Height / 2 - y);
    }

    private sealed class Page(Action turn) : Component, IPointerClick
    {
        public void OnPointerClick(PointerEvent press) => turn();
    }
}
