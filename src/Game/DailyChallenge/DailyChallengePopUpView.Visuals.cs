/*
 * Builds the calendar's object tree in the constructor and keeps references to the parts that
 * change later. The foot of the card holds two sections in the same area, one with the play button
 * and one that asks for confirmation, and Confirm switches between them. Hints describes the
 * tutorial's steps for the view that is built from this popup. Handlers such as
 * OnPlayButtonClicked and HandleDaySelected then work on these parts.
 */
using static Lexora.Engine.Condition;

namespace Lexora.DailyChallenge;

/// <content>The popup's content and animations.</content>
public sealed partial class DailyChallengePopUpView
{
    /// <summary>
    /// Also the distance by which months slide, so an incoming page starts just outside the card.
    /// </summary>
    internal const float Width = 980;

    /// <summary>Distance from the grid of days to its highlight, which leaves room for the check marks.</summary>
    private const float DaysMargin = 14;

    /// <summary>Corner radius of the highlight of the days. A larger one would cut off a check mark.</summary>
    private const float DaysCorner = 28;

    private const float Height = 1550;
    private const float HeadHeight = 380;
    /// <summary>
    /// Has room for all six weeks: the last row's centre is at 636 + 5 * 112 = 1196, and half a row
    /// of 56 below it ends at 1252.
    /// </summary>
    private const float PageHeight = 1262;

    /// <summary>Corner radius of the page's head in the tutorial's highlight.</summary>
    private const float PageCorner = 48;
    private const string ConfirmSection = "Question";
    private const string PlaySection = "Ways";

    /// <summary>
    /// Each state only fades in its own section. The other one is switched off by Confirm, not by a
    /// fade.
    /// </summary>
    private static readonly AnimationStateMachine FootStateMachine = new()
    {
        Bools = [IS_CONFIRMATION],
        States =
        [
            new("Play")
            {
                When = { IfNot(IS_CONFIRMATION) },
                Clip = new(0.2f) { Track.Fade(0, 1).On(PlaySection) },
            },
            new("Confirm")
            {
                When = { If(IS_CONFIRMATION) },
                Clip = new(0.2f) { Track.Fade(0, 1).On(ConfirmSection) },
            },
        ],
    };

    private readonly Animator _animator = new(FootStateMachine) { Clock = Time.Unscaled };
    private readonly DailyChallengePlayButtonView playButtonView;
    private readonly DailyChallengePlayButtonView confirmButton;
    private readonly DailyChallengeMonthSelectionView monthSelectionView;
    private readonly DailyChallengeFTUEView ftueView;
    private readonly Button previousMonthButton;
    private readonly Button nextMonthButton;
    private readonly SceneObject closeButtons;
    private readonly SceneObject adText = Caption.Build(
        Box.At(90, 1454, 800, 44),
        "",
        TextStyles.Small with
        {
            MaxLines = 1,
        }
    );

    /// <summary>Replaces the play button if the selected day is completed.</summary>
    private readonly SceneObject completedText;
    /// <summary>
    /// The root that holds the card and the tutorial. Build returns it instead of the popup itself.
    /// </summary>
    private readonly SceneObject tree;
    private readonly SceneObject playSection;
    private readonly SceneObject confirmSection;

    private DailyChallengePopUpView()
    {
        // Built before the months, whose view needs both. They are added to the card beside the
        // months, not inside the pages, so they stay in place while a month slides.
        var trophy = DailyChallengeTrophyView.Build(Box.At((Width - 194) / 2, 32, 194, 194));
        var holiday = DailyChallengeHolidayView.Build(Box.At(165, 468, Width - 330, 48));
        var months = DailyChallengeMonthSelectionView.Build(
            PageHeight,
            trophy.Get<DailyChallengeTrophyView>()!,
            holiday.Get<DailyChallengeHolidayView>()!
        );
        monthSelectionView = months.Get<DailyChallengeMonthSelectionView>()!;

        var play = DailyChallengePlayButtonView.Build(Box.At(170, 1296, 640, 146), OnPlayButtonClicked);
        playButtonView = play.Get<DailyChallengePlayButtonView>()!;
        var completedLabel = Caption.Build(Box.Square(0), LocallyKeys.COMPLETED, TextStyles.Help with { MaxLines = 1 });
        completedText = new("Won")
        {
            Box.At(90, 1296, 800, 146),
            new Line { Text = completedLabel, Spacing = 20 },
            new SceneObject("Tick") { Box.Square(56), new Picture("tick", Palette.Leaf) },
            completedLabel,
        };
        playSection = new(PlaySection) { new Group(), play, completedText, adText };

        // The fixed text stays the same for every state, while colour, icon and whether it can be
        // clicked still follow the selected day.
        var confirm = DailyChallengePlayButtonView.Build(
            Box.At(496, 1366, 404, 130),
            OnConfirmButtonClicked,
            LocallyKeys.PLAY_NEW_LEVEL
        );
        confirmButton = confirm.Get<DailyChallengePlayButtonView>()!;
        confirmSection = new(ConfirmSection)
        {
            new Group(),
            Caption.Build(
                Box.At(80, 1240, Width - 160, 112),
                LocallyKeys.DAILY_CHALLENGE_LOSE_PROGRESS,
                TextStyles.Paragraph with
                {
                    MaxLines = 2,
                }
            ),
            Button.Build(
                Box.At(80, 1366, 392, 130),
                LocallyKeys.CANCEL,
                OnCancelButtonClicked,
                SurfaceStyle.Porcelain,
                isHalf: true
            ),
            confirm,
        };

        var previous = TouchArea.Enlarge(
            Button.Build(Box.At(60, 396, 88, 88), "", PreviousMonth, SurfaceStyle.Porcelain, "previous")
        );
        var next = TouchArea.Enlarge(
            Button.Build(Box.At(Width - 148, 396, 88, 88), "", NextMonth, SurfaceStyle.Porcelain, "next")
        );
        previousMonthButton = previous.Get<Button>()!;
        nextMonthButton = next.Get<Button>()!;
        closeButtons = Popups.Card.CloseButton(CloseClicked, SurfaceStyle.Porcelain);
        var head = Popups.Card.Header(Mode.Daily, HeadHeight, sun: -260);
        // The outlines are functions, because the area of the days depends on the month shown and
        // has to be measured when it is needed. The first step has no second bright area; the
        // second also keeps the card's head bright.
        Hints =
        [
            (
                [LocallyKeys.DAILY_CHALLENGE_FTUE_1, LocallyKeys.DAILY_CHALLENGE_FTUE_3],
                () => new(SKRect.Inflate(monthSelectionView.Days, DaysMargin, DaysMargin), DaysCorner),
                static () => default
            ),
            (
                [LocallyKeys.DAILY_CHALLENGE_FTUE_2, LocallyKeys.DAILY_CHALLENGE_FTUE_4],
                () => Cutout.Of(play),
                () => new(head.Box.CanvasRect, PageCorner)
            ),
        ];
        Card = Popups.Card.Build(
            Box.At(50, 168, Width, Height),
            head,
            trophy,
            months,
            holiday,
            previous,
            next,
            new SceneObject("Foot") { _animator, playSection, confirmSection },
            closeButtons
        );
        // Has to follow the assignments of Hints and Card, which would still be null in the popup
        // passed here.
        var hints = DailyChallengeFTUEView.Build(this);
        ftueView = hints.Get<DailyChallengeFTUEView>()!;
        tree = BuildTree(new SceneObject("Canvas") { Box.Canvas(), Card }, hints);
    }

    /// <summary>Steps of the tutorial: the text, the outline of its target, and another area that stays bright.</summary>
    internal IReadOnlyList<(string[] Lines, Func<Cutout> Target, Func<Cutout> SecondTarget)> Hints { get; }

    internal SceneObject Card { get; }

    internal SKRect MonthName => monthSelectionView.MonthName;

    /// <summary>Outline of the close button, or an empty one while it is hidden.</summary>
    internal Cutout CloseButtonOutline => closeButtons.Active ? Cutout.Of(closeButtons) : default;

    public static SceneObject Build() => new DailyChallengePopUpView().tree;

    protected override void OnCreated()
    {
        base.OnCreated();
        Subscribe(ApplyTextDirection, Locally.ObserveLanguage, Locally.StopObservingLanguage);
    }

    /// <summary>Mirrors the buttons for the previous and the next month in right-to-left languages.</summary>
    private void ApplyTextDirection()
    {
        // Centres of the two boxes from the constructor: 60 + 88 / 2 = 104 from the side and 396 +
        // 88 / 2 = 440 down, which is negative here. Change both places together.
        var first = new Vector2(104, -440);
        // Only places and icons are swapped. The handlers stay, so in right-to-left languages the
        // button for the previous month is on the right and still goes back.
        var last = new Vector2(Width - 104, -440);
        (previousMonthButton.Box.Position, nextMonthButton.Box.Position) = Locally.IsRightToLeft
            ? (last, first)
            : (first, last);
        (previousMonthButton.Icon, nextMonthButton.Icon) = Locally.IsRightToLeft
            ? ("next", "previous")
            : ("previous", "next");
    }

    /// <summary>
    /// The animator only fades a section in. Setting Active leaves exactly one of the two switched
    /// on, so they do not overlap.
    /// </summary>
    private void Confirm(bool isConfirming)
    {
        _animator.Set(IS_CONFIRMATION, isConfirming);
        playSection.Active = !isConfirming;
        confirmSection.Active = isConfirming;
    }
}
