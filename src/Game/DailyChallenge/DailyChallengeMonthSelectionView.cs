/*
 * Keeps two month pages in a masked area: one that rests in view and one that slides in.
 * Initialize fills the resting page directly if instant, and otherwise fills the incoming page
 * beside it and triggers the slide. When the clip ends, UpdateCurrentAnimationEvent shows the same
 * month on the resting page and hides the other, ready for the next slide. The selected day is
 * remembered here and applied again to whichever page is shown.
 */
using static Lexora.Engine.Condition;

namespace Lexora.DailyChallenge;

/// <summary>
/// Shows a month of the calendar and slides to the next or previous one. The direction is mirrored in right-to-left
/// languages.
/// </summary>
public sealed class DailyChallengeMonthSelectionView : Component
{
    private const string NEXT = "Next";
    private const string PREVIOUS = "Previous";
    private const string Pages = "Pages";

    /// <summary>
    /// Next slides the pages left by one page width (-1) and Previous slides them right (+1), away
    /// from the side where Initialize places the incoming page.
    /// </summary>
    private static readonly AnimationStateMachine StateMachine = new()
    {
        Triggers = [NEXT, PREVIOUS],
        States = [new("Rest"), BuildSlideState(NEXT, -1), BuildSlideState(PREVIOUS, 1)],
    };

    private readonly Animator _animator = new(StateMachine) { Clock = Time.Unscaled };
    private readonly SceneObject pages;
    private readonly DailyChallengeMonthView currentMonthView;
    private readonly DailyChallengeTrophyView trophyView;
    private readonly DailyChallengeHolidayView holidayView;
    private DailyChallengeMonthData? currentMonthData;
    private (int year, int month) currentYearMonth;
    /// <summary>
    /// The page shown last. During a slide this is the incoming page, so Days, MonthName and day
    /// selection refer to the new month before it has arrived.
    /// </summary>
    private DailyChallengeMonthView activeMonthView;
    private string selectedDayKey = "";

    private DailyChallengeMonthSelectionView(
        SceneObject pages,
        DailyChallengeTrophyView trophy,
        DailyChallengeHolidayView holiday
    )
    {
        this.pages = pages;
        trophyView = trophy;
        holidayView = holiday;
        activeMonthView = currentMonthView = Add("Month");
    }

    /// <summary>The area that contains the days of the month.</summary>
    public SKRect Days => activeMonthView.Days;

    public SKRect MonthName => activeMonthView.Name.Box.CanvasRect;

    private static DailyChallengeManager Manager => DailyChallengeManager.Instance;

    /// <summary>The page that slides in. Created on demand, because most players never change the month.</summary>
    private DailyChallengeMonthView IncomingMonthView => field ??= Add("Other month");

    /// <param name="height">Height of the area in which the months slide. It starts at the card's upper edge.</param>
    public static SceneObject Build(float height, DailyChallengeTrophyView trophy, DailyChallengeHolidayView holiday)
    {
        var pages = new SceneObject(Pages);
        var view = new DailyChallengeMonthSelectionView(pages, trophy, holiday);
        return new("Months")
        {
            Box.At(0, 0, DailyChallengePopUpView.Width, height),
            new Mask(),
            view,
            view._animator,
            pages,
        };
    }

    public void Initialize(
        DailyChallengeMonthData? monthData,
        int year,
        int month,
        bool next,
        bool instant,
        string? justCompletedDayKey
    )
    {
        if (monthData == null)
        {
            Log.Error("[DailyChallengeMonthSelectionView] MonthData is null");
            return;
        }

        // Next in a left-to-right language gives true != false, so the page comes from the right.
        // In a right-to-left language true != true puts it on the left.
        var isAtRight = next != Locally.IsRightToLeft;
        currentMonthData = monthData;
        currentYearMonth = (year, month);
        // Pending only if the day just completed belongs to a month that is now complete. The
        // trophy is then first shown as not won, and PlayTrophyAnimation completes it once
        // OnDayCompletionShown is raised.
        Manager.IsTrophyAnimationPending = instant && monthData.isCompleted && justCompletedDayKey != null;
        if (instant)
        {
            Show(currentMonthView, justCompletedDayKey);
            trophyView.Initialize(month, monthData.isCompleted && !Manager.IsTrophyAnimationPending);
            return;
        }

        // If the player clicks again during the animation, the new month replaces the one that is sliding in.
        IncomingMonthView.Box.Position = new((isAtRight ? 1 : -1) * DailyChallengePopUpView.Width, 0);
        Show(IncomingMonthView, null);
        _animator.Trigger(isAtRight ? NEXT : PREVIOUS);
    }

    /// <summary>Called at the end of the slide animation.</summary>
    public void UpdateCurrentAnimationEvent()
    {
        if (currentMonthData == null)
        {
            Log.Error("[DailyChallengeMonthSelectionView] CurrentMonthData is null");
            return;
        }

        Show(currentMonthView, null);
        IncomingMonthView.Object.Active = false;
        // In a slide the trophy changes only here, so the old month's trophy stays up until the
        // new month has arrived.
        trophyView.Initialize(currentYearMonth.month, currentMonthData.isCompleted);
    }

    public void HandleDaySelected(string dayKey)
    {
        selectedDayKey = dayKey;
        activeMonthView.HandleDaySelected(dayKey);
        holidayView.Initialize(dayKey, instant: false);
    }

    protected override void OnEnabled() =>
        Subscribe(
            PlayTrophyAnimation,
            on => DailyChallengeDayView.OnDayCompletionShown += on,
            off => DailyChallengeDayView.OnDayCompletionShown -= off
        );

    /// <summary>
    /// The flag lives in the shared manager, so it would stay set if the view is disabled before
    /// the trophy animation starts.
    /// </summary>
    protected override void OnDisabled() => Manager.IsTrophyAnimationPending = false;

    /// <summary>
    /// The event is at 0.35 s, the clip's full length, so the pages are swapped only after the move
    /// has finished.
    /// </summary>
    private static State BuildSlideState(string name, int direction) =>
        new(name)
        {
            When = { On(name) },
            Clip = new(0.35f)
            {
                Track.Move(Vector2.Zero, new(direction * DailyChallengePopUpView.Width, 0), Ease.InOut).On(Pages),
                { 0.35f, nameof(UpdateCurrentAnimationEvent) },
            },
            Next = "Rest",
        };

    private void PlayTrophyAnimation()
    {
        if (Manager.IsTrophyAnimationPending)
        {
            trophyView.Complete();
        }
    }

    private DailyChallengeMonthView Add(string name)
    {
        var page = DailyChallengeMonthView.Build(name, DailyChallengePopUpView.Width);
        pages.Add(page);
        return page.Get<DailyChallengeMonthView>()!;
    }

    private void Show(DailyChallengeMonthView page, string? justCompletedDayKey)
    {
        activeMonthView = page;
        page.Object.Active = true;
        page.Initialize(currentMonthData, currentYearMonth.year, currentYearMonth.month, justCompletedDayKey);
        // Empty until the first selection. A day from another month clears the page's highlight,
        // because no cell matches it.
        if (selectedDayKey.Length > 0)
        {
            page.HandleDaySelected(selectedDayKey);
        }
    }
}
