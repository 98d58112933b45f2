/*
 * Shows one calendar day as a button whose look depends on its state, on whether it is today, and
 * on selection and pressing. Build creates the cell and Initialize fills it; both Initialize and
 * SetSelected store their values in fields and redraw through UpdateAppearance. A day that was
 * just completed first looks uncompleted, until the "Won" clip calls ShowAsCompleted. Clicks and
 * finished animations are reported through static events, so one subscription covers all cells.
 */
using static Lexora.Engine.Condition;

namespace Lexora.DailyChallenge;

/// <summary>A day in the calendar.</summary>
public sealed class DailyChallengeDayView : OrreryButton
{
    public static readonly Vector2 Size = new(100, 98);

    private const string STATE = "State";
    private const string IS_TODAY = "IsToday";
    private const string SELECTED = "Selected";
    private const string ENABLED = "Enabled";
    private const string JUST_COMPLETED = "JustCompleted";

    private const float Corner = 36;
    private const float Depth = 10;

    private static readonly TextStyle Number = TextStyles.Row with
    {
        Size = 46,
        Weight = SKFontStyleWeight.ExtraBold,
        Align = SKTextAlign.Center,
    };
    private static readonly TextStyle Future = Number with
    {
        Weight = SKFontStyleWeight.SemiBold,
        Fill = Palette.DisabledText,
    };

    /// <summary>
    /// The cell keeps its normal scale until 0.55, peaks at 1.2 at 0.7 and is back at 1 when the
    /// clip ends. ShowAsCompleted runs at 0.6, while the cell is growing, so the new color and the
    /// tick appear within the bounce.
    /// </summary>
    private static readonly AnimationStateMachine StateMachine = new()
    {
        Ints = [STATE],
        Bools = [IS_TODAY, SELECTED, ENABLED, JUST_COMPLETED],
        States =
        [
            new("Rest"),
            // The day is first shown as not completed. Then its completion is animated.
            new("Won")
            {
                When = { If(JUST_COMPLETED) },
                Clip = new(1)
                {
                    Track.Keyframes(Channel.Scale, (0, 1), (0.55f, 1), (0.7f, 1.2f), (1, 1)),
                    { 0.6f, nameof(ShowAsCompleted) },
                },
                Next = "Rest",
            },
        ],
    };

    /// <summary>
    /// Unscaled time lets the animation play even while game time is slowed or stopped.
    /// </summary>
    private readonly Animator _animator = new(StateMachine) { Clock = Time.Unscaled };
    private readonly Shape face = new();
    private readonly Label dayNumberText = new("", Number);
    private readonly SceneObject tick = new("Tick")
    {
        Pill.Corner(34, -8, -6),
        new Shape(Bodies.Flat(Palette.Paper)),
        new SceneObject("Sign") { Box.Square(26), new Picture("tick", Palette.Leaf) },
    };

    private DailyChallengeDayData? dayData;
    private bool isSelected;
    private bool isToday;

    /// <summary>
    /// Whether the animation of the completed day is still pending. Until then, the day is shown as not completed.
    /// </summary>
    private bool isCompletionPending;

    /// <summary>Raised with the day's key when the player selects a day.</summary>
    public static event Action<string>? OnDaySelected;

    /// <summary>Raised when the animation of a completed day has been shown.</summary>
    public static event Action? OnDayCompletionShown;

    /// <summary>
    /// A cell without data counts as locked, so it ignores clicks and draws no face.
    /// </summary>
    private DailyChallengeState state => dayData?.state ?? DailyChallengeState.Locked;

    public static SceneObject Build()
    {
        var view = new DailyChallengeDayView();
        // The pivot is in the center, so the completion animation scales the cell evenly around
        // its middle.
        return new("Day")
        {
            Box.Sized(Size.X, Size.Y, Anchor.TopLeft with { Pivot = new(0.5f) }),
            view,
            view._animator,
            view.face,
            new SceneObject("Number") { Box.Stretch(0, 0, 0, Depth), view.dayNumberText },
            view.tick,
        };
    }

    public void Initialize(DailyChallengeDayData? dayData, bool isToday, bool enabled, bool justCompleted)
    {
        Object.Active = enabled;
        _animator.Set(ENABLED, enabled);
        // Returning here leaves the fields untouched, so a hidden cell still holds the day it
        // showed last.
        if (!enabled || dayData == null)
        {
            return;
        }

        this.dayData = dayData;
        this.isToday = isToday;
        // Set this before UpdateAppearance runs below, or the tick would show before the animation
        // has started.
        isCompletionPending = justCompleted;
        DailyChallengeManager.ParseDateKey(dayData.dayKey, out _, out _, out var day);
        dayNumberText.Text = EventParameters.ToInvariantString(day);
        SetButtonEnabled(state != DailyChallengeState.Locked, update: false);
        _animator.Set(STATE, (int)state);
        _animator.Set(IS_TODAY, isToday);
        _animator.Set(JUST_COMPLETED, justCompleted);
        UpdateAppearance();
    }

    /// <summary>
    /// Initialize doesn't reset the selection, so a caller that reuses the cell for another day
    /// must set it again.
    /// </summary>
    public void SetSelected(bool value)
    {
        isSelected = value;
        _animator.Set(SELECTED, value);
        UpdateAppearance();
    }

    public override void OnButtonClick()
    {
        base.OnButtonClick();
        OnDayClicked();
    }

    public override void PlayButtonSound() => AudioService.PlaySFX("daily_challenges_date_selection");

    /// <summary>
    /// The pressed state is passed on but not stored, so a redraw for any other reason shows the
    /// button released.
    /// </summary>
    protected override void Pressed(bool pressed) => UpdateAppearance(pressed);

    private void OnDayClicked()
    {
        if (state != DailyChallengeState.Locked)
        {
            // The data can't be null here, because the state would then be Locked.
            OnDaySelected?.Invoke(dayData!.dayKey);
        }
    }

    private void ShowAsCompleted()
    {
        // Clear the flag before redrawing, since the redraw reads it. The event comes last, so
        // listeners find the day already shown as completed.
        isCompletionPending = false;
        UpdateAppearance();
        OnDayCompletionShown?.Invoke();
    }

    private void UpdateAppearance(bool pressed)
    {
        // Completion takes precedence over today's color: if today was just completed, the cell
        // stays in the Sun style until the animation clears the pending flag, then turns Sky and
        // gets its tick.
        var isCompleted = state == DailyChallengeState.Completed && !isCompletionPending;
        var style =
            isCompleted ? SurfaceStyle.Colored(ShadePalette.Sky)
            : isToday ? SurfaceStyle.Sun
            : SurfaceStyle.Porcelain;
        var body = Bodies.Slab(style, Corner, Depth);
        body = isSelected ? body with { Border = new(6, Palette.Ink, -9) } : body;
        // A locked day gets an empty body, which also drops the selection border added above.
        face.Body =
            state == DailyChallengeState.Locked ? new()
            : pressed ? body.Pressed()
            : body;
        dayNumberText.Style = state == DailyChallengeState.Locked ? Future : Number with { Fill = style.Text };
        tick.Active = isCompleted;
    }

    private void UpdateAppearance() => UpdateAppearance(pressed: false);
}
