using static Lexora.Engine.Condition;

namespace Lexora.DailyChallenge;

/// <summary>Tutorial of the calendar. After a short delay it explains the days, then the play button.</summary>
public sealed class DailyChallengeFTUEView : Component
{
    private const string NEXT = "Next";
    private const string FORCE_INTERNAL_TUTORIAL = "ForceInternalTutorial";
    private const string First = "Days";
    private const string Last = "Start";

    /// <summary>Seconds before the first explanation.</summary>
    private const float CalendarViewTime = 1.2f;

    /// <summary>Height of the speech bubble without the text that asks for a click.</summary>
    private const float TextHeight = 170;

    private static readonly AnimationStateMachine StateMachine = new()
    {
        Triggers = [NEXT],
        Bools = [FORCE_INTERNAL_TUTORIAL],
        States =
        [
            new("Look") { Clip = new(CalendarViewTime), Next = First },
            new(First)
            {
                From = ["Look"],
                When = { On(NEXT) },
                Clip = new(0.3f) { { 0, nameof(Show), 0 }, Track.Fade(0, 1) },
            },
            new(Last)
            {
                From = [First],
                When = { On(NEXT) },
                Clip = new(0.3f) { { 0, nameof(Show), 1 }, Track.Fade(0, 1).On("Page/Bubble") },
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
    private readonly LayoutUpdater layoutUpdater;
    private readonly SceneObject spotlight = Spotlight.Build(3, glowing: 1);
    private readonly SceneObject text = Caption.Build(
        Box.Sized(860, TextHeight - 16, Anchor.Top, 0, -8),
        "",
        TextStyles.Sentence
    );
    private readonly SceneObject bubble;

    /// <summary>
    /// Covers the calendar and forwards clicks to the tutorial. Lets clicks through at the last step if the player has
    /// to click the play button.
    /// </summary>
    private readonly Group clickArea = new();

    /// <summary>The text that asks for a click to continue.</summary>
    private readonly SceneObject continueLabel = TapToContinueLabel.BuildInBubble();
    private int step;

    private DailyChallengeFTUEView(DailyChallengePopUpView calendar)
    {
        this.calendar = calendar;
        layoutUpdater = new(this, RefreshHint);
        bubble = Bubble.Build(Box.Sized(940, TextHeight), Palette.Paper, text, continueLabel);
    }

    /// <summary>Whether the tutorial is running.</summary>
    public bool IsShowing { get; set; }

    public static SceneObject Build(DailyChallengePopUpView calendar)
    {
        var view = new DailyChallengeFTUEView(calendar);
        var page = new SceneObject("Page") { view.clickArea, new ClickArea(view.PlayNext), view.bubble };
        return new("Hints") { new Group(), view, view._animator, view.spotlight, page };
    }

    public void PlayNext()
    {
        // The first click shows the first explanation at once.
        if (continueLabel.Active || !bubble.Active)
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

    /// <summary>
    /// Places the explanation next to its target. Must be called again at midnight, when the target changes.
    /// </summary>
    public void RefreshHint()
    {
        var (lines, getTarget, getSecondTarget) = calendar.Hints[step];
        text.Get<Caption>()!.Words = string.Join('\n', lines.Select(static line => Locally.GetLocal(line)));
        var target = getTarget();
        var closeButton = calendar.CloseButtonOutline;
        spotlight.Get<Spotlight>()!.Highlight(target, closeButton, getSecondTarget());
        bubble.Box.Size = new(940, TextHeight + (continueLabel.Active ? TapToContinueLabel.HeightInBubble : 0));
        bubble.Get<Bubble>()!.PointAt(target.Bounds, calendar.MonthName, closeButton.Area);
    }

    protected override void OnEnabled()
    {
        _animator.Set(FORCE_INTERNAL_TUTORIAL, DailyChallengeManager.Instance.ForceInternalTutorial);
        IsShowing = true;
        spotlight.Active = bubble.Active = continueLabel.Active = false;
        clickArea.BlocksPointer = true;
        layoutUpdater.Start();
    }

    protected override void OnDisabled() => layoutUpdater.Stop();

    private void Show(int number)
    {
        step = number;
        spotlight.Active = bubble.Active = true;
        clickArea.BlocksPointer = continueLabel.Active =
            number < calendar.Hints.Count - 1 || !_animator.IsSet(FORCE_INTERNAL_TUTORIAL);
        if (!clickArea.BlocksPointer)
        {
            calendar.SetClosable(true);
        }

        RefreshHint();
    }

    private sealed class ClickArea(Action clicked) : Component, IPointerClick
    {
        public void OnPointerClick(PointerEvent press)
        {
            // Ignore the second press of a double click, so that it doesn't skip the next explanation. Later presses
            // count again, so that the tutorial also continues for a player who clicks quickly many times.
            if (press.PressCount % 2 == 1 && !press.IsStray)
            {
                clicked();
            }
        }
    }
}
