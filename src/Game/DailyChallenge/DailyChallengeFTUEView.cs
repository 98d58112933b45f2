using static Lexora.Engine.Condition;

namespace Lexora.DailyChallenge;

/// <summary>The hints of the first visit, after a look at the calendar itself: what they are about stays bright, at last the play button.</summary>
public sealed class DailyChallengeFTUEView : Component
{
    private const string NEXT = "Next";
    private const string FORCE_INTERNAL_TUTORIAL = "ForceInternalTutorial";
    private const string First = "Days";
    private const string Last = "Start";

    /// <summary>Seconds in which the calendar can be seen before anything is said about it.</summary>
    private const float CalendarViewTime = 1.2f;

    private static readonly TextStyle Text = TextStyles.Word with { Fill = Palette.Ink, IsBalanced = true };

    private static readonly AnimationStateMachine StateMachine = new()
    {
        Triggers = [NEXT],
        Bools = [FORCE_INTERNAL_TUTORIAL],
        States =
        [
            new("Look") { Clip = new(CalendarViewTime), Next = First },
            new(First)
            {
                Clip = new(0.3f) { { 0, nameof(Show), 0 }, Track.Fade(0, 1) },
            },
            new(Last)
            {
                From = [First],
                When = { On(NEXT) },
                Clip = new(0.3f) { { 0, nameof(Show), 1 }, Track.Fade(0, 1).On("Bubble") },
            },
            new("Played")
            {
                From = [Last],
                When = { { On(NEXT), If(FORCE_INTERNAL_TUTORIAL) } },
                Clip = new(0.18f) { Track.Fade(1, 0), { 0.18f, nameof(OnFTUECompleted) } },
            },
            new("Left")
            {
                From = [Last],
                When = { { On(NEXT), IfNot(FORCE_INTERNAL_TUTORIAL) } },
                Clip = new(0.18f) { Track.Fade(1, 0), { 0.18f, nameof(OnTutorialEndedWithoutForcing) } },
            },
        ],
    };

    private readonly Animator _animator = new(StateMachine) { Clock = Time.Unscaled };
    private readonly DailyChallengePopUpView calendar;
    private readonly LayoutUpdater follower;
    private readonly SceneObject spotlight = Spotlight.Build(3, glowing: 1);
    private readonly SceneObject words = Caption.Build(Box.Stretch(40, 8, 40, 8), "", Text);
    private readonly SceneObject bubble;

    /// <summary>Lies over everything while nothing else is to be pressed. The last hint leaves that to the play button, if it is to be pressed.</summary>
    private readonly SceneObject page;

    /// <summary>Says that any press leads on, which it does as soon as there is a hint.</summary>
    private readonly SceneObject foot;
    private int hint;

    private DailyChallengeFTUEView(DailyChallengePopUpView calendar)
    {
        this.calendar = calendar;
        follower = new(this, RefreshHint);
        foot = new("Foot") { Box.Canvas(), TapToContinueLabel.Build(target: () => calendar.Card.Box.CanvasRect) };
        page = new("Page") { new Page(PlayNext), foot };
        bubble = Bubble.Build(Box.Sized(940, 150), Palette.Paper, words);
        page.Find<TapToContinueLabel>()!.AnchorRect = () => bubble.Box.CanvasRect;
    }

    /// <summary>Whether the player is led by the hints just now.</summary>
    public bool IsShowing { get; set; }

    public static SceneObject Build(DailyChallengePopUpView calendar)
    {
        var view = new DailyChallengeFTUEView(calendar);
        return new("Hints") { new Group(), view, view._animator, view.spotlight, view.bubble, view.page };
    }

    public void PlayNext()
    {
        if (foot.Active)
        {
            _animator.Trigger(NEXT);
            IsShowing = true;
        }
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

    /// <summary>Puts everything beside what it is about. The days stand elsewhere after midnight.</summary>
    public void RefreshHint()
    {
        var (lines, thing, also) = calendar.Hints[hint];
        words.Get<Caption>()!.Words = string.Join('\n', lines.Select(static line => Locally.GetLocal(line)));
        var (place, wayOut) = (thing(), calendar.CloseButtonRect);
        spotlight.Get<Spotlight>()!.Highlight(place, wayOut, also());
        bubble.Get<Bubble>()!.PointAt(place, calendar.MonthName, wayOut);
        page.Find<TapToContinueLabel>()?.Arrange();
    }

    protected override void OnEnabled()
    {
        _animator.Set(FORCE_INTERNAL_TUTORIAL, DailyChallengeManager.Instance.ForceInternalTutorial);
        IsShowing = true;
        spotlight.Active = bubble.Active = foot.Active = false;
        page.Active = true;
        follower.Begin();
    }

    protected override void OnDisabled() => follower.End();

    private void Show(int number)
    {
        hint = number;
        spotlight.Active = bubble.Active = foot.Active = true;
        page.Active = number < calendar.Hints.Count - 1 || !_animator.IsSet(FORCE_INTERNAL_TUTORIAL);
        if (!page.Active)
        {
            calendar.SetClosable(true);
        }

        RefreshHint();
    }

    private sealed class Page(Action turn) : Component, IPointerClick
    {
        public void OnPointerClick(PointerEvent press) => turn();
    }
}
