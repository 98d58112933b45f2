using static Lexora.Engine.Condition;

namespace Lexora.DailyChallenge;

/// <summary>One day on the page of a month.</summary>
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

    private static readonly AnimationPlan Plan = new()
    {
        Ints = [STATE],
        Bools = [IS_TODAY, SELECTED, ENABLED, JUST_COMPLETED],
        States =
        [
            new("Rest"),
            // The player sees how the day just won is glazed.
            new("Won")
            {
                When = { If(JUST_COMPLETED) },
                Clip = new(1)
                {
                    Track.Through(Channel.Scale, (0, 1), (0.55f, 1), (0.7f, 1.2f), (1, 1)),
                    { 0.6f, nameof(Glaze) },
                },
                Next = "Rest",
            },
        ],
    };

    private readonly Animator _animator = new(Plan) { Clock = Time.Unscaled };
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

    /// <summary>Whether the day still looks as before it was won.</summary>
    private bool isRaw;

    /// <summary>Raised with the key of a day that the player has chosen.</summary>
    public static event Action<string>? OnDaySelected;

    /// <summary>Raised when the player has seen that a day is won.</summary>
    public static event Action? OnDayGlazed;

    private DailyChallengeState state => dayData?.state ?? DailyChallengeState.Locked;

    public static SceneObject Build()
    {
        var view = new DailyChallengeDayView();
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
        if (!enabled || dayData == null)
        {
            return;
        }

        (this.dayData, this.isToday, isRaw) = (dayData, isToday, justCompleted);
        DailyChallengeManager.ParseDateKey(dayData.dayKey, out _, out _, out var day);
        dayNumberText.Text = EventParameters.TextOf(day);
        SetButtonEnabled(state != DailyChallengeState.Locked, update: false);
        _animator.Set(STATE, (int)state);
        _animator.Set(IS_TODAY, isToday);
        _animator.Set(JUST_COMPLETED, justCompleted);
        Look();
    }

    public void SetSelected(bool value)
    {
        isSelected = value;
        _animator.Set(SELECTED, value);
        Look();
    }

    public override void OnButtonClick()
    {
        base.OnButtonClick();
        OnDayClicked();
    }

    public override void PlayButtonSound() => AudioService.PlaySFX("daily_challenges_date_selection");

    protected override void Pressed(bool pressed) => Look(pressed);

    private void OnDayClicked()
    {
        if (state != DailyChallengeState.Locked)
        {
            OnDaySelected?.Invoke(dayData!.dayKey);
        }
    }

    private void Glaze()
    {
        isRaw = false;
        Look();
        OnDayGlazed?.Invoke();
    }

    private void Look(bool pressed)
    {
        var isWon = state == DailyChallengeState.Completed && !isRaw;
        var coat =
            isWon ? Coat.Glazed(Glazes.Sky)
            : isToday ? Coat.Sun
            : Coat.Porcelain;
        var body = Bodies.Slab(coat, Corner, Depth);
        body = isSelected ? body with { Ring = new(6, Palette.Ink, -9) } : body;
        face.Body =
            state == DailyChallengeState.Locked ? new()
            : pressed ? body.Pressed()
            : body;
        dayNumberText.Style = state == DailyChallengeState.Locked ? Future : Number with { Fill = coat.Text };
        tick.Active = isWon;
    }

    private void Look() => Look(pressed: false);
}
