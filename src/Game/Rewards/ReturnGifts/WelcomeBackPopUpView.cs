/*
 * Builds the popup's tree once and keeps its day views, its countdown and its three lower sections
 * in step with the gift manager. Build creates the view, whose constructor makes the sections
 * first, then adds seven day cells and assembles the card. Refresh does the updating: it reads
 * state and calendar from the manager and holds no gift state of its own. It runs when the popup
 * is enabled, when the manager's state changes, when the countdown ends and after a collect tap.
 */
namespace Lexora.WelcomeBack;

/// <summary>The popup with the daily gifts for returning players.</summary>
public sealed class WelcomeBackPopUpView : PopUp
{
    private const float Margin = 60;
    private const float Gap = 20;
    private const int Columns = 3;

    /// <summary>Seconds for which the popup stays open after collecting a gift.</summary>
    private const float CloseDelay = 1;

    /// <summary>
    /// Three columns and two gaps fill the 820 wide days area: 3 * 260 + 2 * 20 = 820. Change size,
    /// gap and column count together.
    /// </summary>
    private static readonly Vector2 DaySize = new(260, 294);

    private readonly VexTimer timer = new() { Auto = true };
    private readonly List<WelcomeBackDayView> dayViews = [];
    private readonly SceneObject collectSectionGO;
    private readonly SceneObject timerSectionGO;
    private readonly SceneObject closeSectionGO;

    private WelcomeBackPopUpView()
    {
        collectSectionGO = Card.MainButton(LocallyKeys.COLLECT, OnCollectClicked);
        timerSectionGO = new("Waiting")
        {
            Box.Sized(820, 148, Anchor.Bottom, 0, 70),
            new Shape(Bodies.Flat(Palette.Panel, 48)),
            Caption.Build(
                Box.Sized(772, 48, Anchor.Top, 0, -18),
                LexoraKeys.NEXT_GIFT_IN,
                TextStyles.Paragraph with
                {
                    Size = 38,
                    MaxLines = 1,
                }
            ),
            TimeLeft.Build(Box.Sized(772, 64, Anchor.Bottom, 0, 16), timer, 50, Palette.Ink),
        };
        closeSectionGO = Card.CloseButton(CloseClicked);
    }

    private static WelcomeBackManager Manager => WelcomeBackManager.Instance;

    public static SceneObject Build()
    {
        var popUp = new WelcomeBackPopUpView();
        var days = new SceneObject("Days") { Box.At(Margin, 226, 820, 894) };
        for (var index = 0; index < 7; index++)
        {
            // Index 4 gives row 1, column 1, so x = 280 and y = 314. Index 6 takes the whole third
            // row: it starts at 2 * 314 = 628 and, at 266 high, ends at 894, the height of the
            // area.
            var (row, column) = Math.DivRem(index, Columns);
            var box =
                index == 6
                    ? Box.At(0, 2 * (DaySize.Y + Gap), 820, 266)
                    : Box.At(column * (DaySize.X + Gap), row * (DaySize.Y + Gap), DaySize.X, DaySize.Y);
            var day = WelcomeBackDayView.Build(box);
            popUp.dayViews.Add(day.Get<WelcomeBackDayView>()!);
            days.Add(RightToLeftMirror.AddTo(day));
        }

        return popUp.BuildTree(
            Card.Build(
                1390,
                Card.Title(LocallyKeys.WELCOME_BACK_TITLE),
                Card.Text(LocallyKeys.WELCOME_BACK_SUBTITLE, 172, lines: 1),
                days,
                popUp.collectSectionGO,
                popUp.timerSectionGO,
                popUp.closeSectionGO
            )
        );
    }

    public void Refresh()
    {
        var state = Manager.GetState();
        var isWaiting = state is WelcomeBackFeatureState.Inactive or WelcomeBackFeatureState.ActiveTimerRunning;
        var canCollect = state == WelcomeBackFeatureState.ActiveRewardAvailable;
        collectSectionGO.Active = canCollect;
        // Inactive counts as waiting. In the Completed state none of the three sections is shown,
        // and after the last gift the delayed Close ends the popup.
        timerSectionGO.Active = closeSectionGO.Active = isWaiting;
        var days = Manager.GetCalendarData();
        foreach (var (index, view) in dayViews.Index())
        {
            // If the calendar has fewer than seven entries, the remaining views get a null day and
            // the state of day 0.
            var day = days.ElementAtOrDefault(index);
            view.Init(day, Manager.GetDayState(day?.day ?? 0), canCollect);
        }

        timer.Initialize(Manager.GetTimeUntilNextReward);
    }

    public override void AppearSound()
    {
        AudioService.PlaySFX("welcome_back_popup");
        HapticsManager.Instance.PlayLightImpact();
    }

    public void OnCollectClicked()
    {
        if (!InputEnabled)
        {
            return;
        }

        // Ignore a failure, which can occur if the clock has changed since the button was shown.
        Manager.TryCollectCurrentReward("popup_collect");
        Refresh();
        Tween.Delay(CloseDelay, Close, this);
    }

    protected override void OnEnabled()
    {
        base.OnEnabled();
        Subscribe(OnStateChanged, on => Manager.OnStateChanged += on, off => Manager.OnStateChanged -= off);
        // The end of the countdown needs its own refresh, which swaps the waiting section for the
        // collect button once the manager reports a gift.
        timer.OnTimerEnd = Refresh;
        Refresh();
    }

    private void OnStateChanged(WelcomeBackFeatureState state) => Refresh();
}
