using static Lexora.Engine.Condition;

namespace Lexora.Gameplay;

/// <summary>The "?" badge on a picture tile. A click shows the word. Hidden once the category is found.</summary>
public sealed class WordIconTooltip : Component
{
    private const string SHOW_TRIGGER = "Show";
    private const string CLICK_TRIGGER = "Click";

    private static readonly AnimationStateMachine StateMachine = new()
    {
        Triggers = [SHOW_TRIGGER, CLICK_TRIGGER],
        States =
        [
            new("Idle"),
            new("Shown")
            {
                When = { On(SHOW_TRIGGER) },
                Blend = 0.15f,
                Next = "Idle",
            },
            new("Clicked")
            {
                When = { On(CLICK_TRIGGER) },
                Clip = new(0.2f) { Track.Scale(1, 1.2f, Ease.OutBack) },
            },
        ],
    };

    /// <summary>Radius of the clickable area around the badge's center.</summary>
    private const float TapRadius = 44;

    /// <summary>Identifies the badge's tweens and delayed calls, so that they can be canceled together.</summary>
    private readonly object tweenTarget = new();
    private WordItemData? _wordData;
    private bool _isPictureWord;

    private Animator Animator => field ??= Get<Animator>()!;

    public static SceneObject Build() =>
        new("Help")
        {
            Box.Square(42, Anchor.TopRight, -11, -7),
            new Animator(StateMachine),
            new WordIconTooltip(),
            new Shape(Bodies.Flat(Palette.Paper)),
            new SceneObject("Sign") { new Label("?", TextStyles.Badge with { Size = 30 }) },
        };

    /// <summary>Whether a press at this point should open the tooltip.</summary>
    public bool ContainsPoint(Vector2 canvasPoint) =>
        IsActiveAndEnabled && Box.ToLocal(canvasPoint).Length() < TapRadius;

    /// <summary>Matches the badge's color with the frame around the picture.</summary>
    internal void UpdateColor(ColorShades shades)
    {
        Get<Shape>()!.Body = Bodies.Flat(Palette.Paper) with { Border = new(5, shades.Medium) };
        var sign = Object.Find<Label>(includeInactive: true)!;
        sign.Style = sign.Style with { Fill = shades.Text };
    }

    public void Initialize(WordItemData wordData, bool isPictureWord)
    {
        _wordData = wordData;
        _isPictureWord = isPictureWord;
        Tween.Kill(tweenTarget);
        Hide();
        if (isPictureWord && WordIconTooltipManager.Enabled)
        {
            Tween.Delay(0.01f, Show, tweenTarget, Time.Scaled);
        }
    }

    public void Show()
    {
        var isAvailable = _isPictureWord && WordIconTooltipManager.Enabled;
        if (isAvailable && !CategoryManager.Instance.IsCategoryFound(_wordData!.category))
        {
            Object.Active = true;
            Animator.Reset(CLICK_TRIGGER);
            Animator.Trigger(SHOW_TRIGGER);
        }
        else
        {
            Hide();
        }
    }

    public void Hide()
    {
        Animator.Reset(SHOW_TRIGGER);
        Object.Active = false;
    }

    public void OnClick()
    {
        Log.Info($"[WordIconTooltip] OnClick: {_wordData?.word}");
        Animator.Reset(SHOW_TRIGGER);
        Animator.Trigger(CLICK_TRIGGER);
        EventManager.Instance.Notify(new WordIconTooltipClickedEvent(_wordData!, this));
        Tween.Kill(tweenTarget);
        Tween.Delay(WordIconTooltipManager.TimeToHide, GoToIdle, tweenTarget);
    }

    /// <summary>Returns the badge to its idle state after the tooltip has closed.</summary>
    public void GoToIdle()
    {
        Tween.Kill(tweenTarget);
        Animator.Trigger(SHOW_TRIGGER);
    }
}
