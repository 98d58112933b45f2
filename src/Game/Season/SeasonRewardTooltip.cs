/*
 * Points a small bubble at a gift and shows the icon and amount of its first reward. SetReward
 * fills in the content, then Show places the bubble, sets the animator's bool and starts the
 * timer. The timer, a click on the bubble and a release of the pointer on the stage all end in
 * Hide, which clears the bool and stops the timer. Fading in and out is left to the animator.
 */
using static Lexora.Engine.Condition;

namespace Lexora.SeasonEvent;

/// <summary>Tooltip with the first reward of a gift. Hides at the next click or drag, and automatically.</summary>
public sealed class SeasonRewardTooltip : Component
{
    private const string SHOW = "Show";
    private const float AutoHideSeconds = 3;

    private static readonly AnimationStateMachine StateMachine = new()
    {
        Bools = [SHOW],
        States =
        [
            new("Hidden")
            {
                When = { IfNot(SHOW) },
                Blend = 0.15f,
                Clip = new(0) { Track.Fade(0, 0) },
            },
            new("Shown")
            {
                When = { If(SHOW) },
                Clip = new(0.25f) { Track.Fade(0, 1), Track.Scale(0.8f, 1, Ease.OutBack) },
            },
        ],
    };

    private readonly Animator _animator = new(StateMachine) { Clock = Time.Unscaled };
    private readonly OrreryButton _rootButton = new();
    private readonly Picture _rewardIcons = new();
    private readonly Label _amountText = new("", TextStyles.Title with { Size = 46 });

    public RewardType PrimaryRewardType { get; private set; }

    public IReadOnlyList<SeasonReward>? Rewards { get; private set; }

    /// <summary>Returns the areas of the canvas that the tooltip should not cover.</summary>
    public Func<SKRect[]>? Obstacles { get; set; }

    public static SceneObject Build()
    {
        var tooltip = new SeasonRewardTooltip();
        // Created before the bubble because the line needs it twice, as its text and as its last
        // child.
        var amount = new SceneObject("Amount") { Box.Square(0), tooltip._amountText };
        var bubble = Bubble.Build(
            Box.Sized(220, 88),
            Palette.Paper,
            new SceneObject("Reward")
            {
                new Line { Text = amount, Spacing = 16 },
                new SceneObject("Icon") { Box.Square(60), tooltip._rewardIcons },
                amount,
            }
        );
        bubble.Add(tooltip);
        bubble.Add(tooltip._animator);
        bubble.Add(tooltip._rootButton);
        return bubble;
    }

    /// <summary>
    /// For null or an empty list, only Rewards changes; the type, the icon and the amount keep
    /// their previous values. A first reward with the amount 50 is shown as "x50".
    /// </summary>
    public void SetReward(IReadOnlyList<SeasonReward>? rewards)
    {
        Rewards = rewards;
        if (rewards is [var first, ..])
        {
            PrimaryRewardType = first.Kind;
            _amountText.Text = $"x{EventParameters.ToInvariantString(first.Amount)}";
            _rewardIcons.Name = RewardIconFactory.GetIconForReward(first.Kind);
        }
    }

    public void Show(Box gift)
    {
        // The obstacles are requested at each call, so they match the current layout. Without a
        // function, there are none.
        Get<Bubble>()!.PointAt(gift.CanvasRect, Obstacles?.Invoke() ?? []);
        // Stops the timer of an earlier call. Otherwise a tooltip shown again after 2 seconds
        // would already disappear 1 second later.
        Tween.Kill(this);
        _animator.Set(SHOW, true);
        Tween.Delay(AutoHideSeconds, Hide, this);
    }

    /// <summary>
    /// Also runs while the tooltip is hidden, because pointer releases call it regardless. The bool
    /// then simply stays false.
    /// </summary>
    public void Hide()
    {
        Tween.Kill(this);
        _animator.Set(SHOW, false);
    }

    protected override void OnCreated() => _rootButton.OnClicked += Hide;

    protected override void OnEnabled() =>
        Subscribe(Hide, on => Object.Stage!.Pointer.Released += on, off => Object.Stage!.Pointer.Released -= off);

    /// <summary>
    /// Keeps the timer from calling Hide on a disabled tooltip.
    /// </summary>
    protected override void OnDisabled() => Tween.Kill(this);
}
