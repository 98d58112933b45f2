/*
 * Displays a gift that can be hidden, closed or opened, and plays its animation when the player
 * reaches it. The screen first passes the rewards to SetReward and the state to SetShownInstant
 * and SetOpened. PlayReached then triggers a clip that ends with AnimEvent_ReachedDone, which
 * updates the gift and raises the cue that WaitReachedCueAsync waits for. The small gift leaves
 * the bar after its animation, while the large one stays and is shown as opened.
 */
using static Lexora.Engine.Condition;

namespace Lexora.SeasonEvent;

/// <summary>
/// The names are part of the sprite names, such as SE_Gift_Small, so renaming a value changes which
/// sprite is requested.
/// </summary>
public enum SeasonGiftboxType
{
    Small,
    Large,
}

/// <summary>A gift on the event's progress bar. A click shows its first reward.</summary>
public sealed class SeasonGiftboxView : Component
{
    /// <summary>
    /// None of the states below has it as a condition. It stores the value that IsShown returns.
    /// </summary>
    private const string GIFT_ACTIVE = "GiftActive";
    private const string SMALL_GIFT_REACHED = "SmallGiftReached";
    private const string LARGE_GIFT_REACHED = "LargeGiftReached";
    private const string GIFT_IDLE = "Gift_Idle";
    private const string GIFT_HIDDEN = "Gift_Hidden";
    /// <summary>
    /// Longer than both clips, which last 0.9 and 1 seconds, so that the clip's event normally
    /// comes first.
    /// </summary>
    private const double _reachedCueFallback = 1.2;
    private const float RewardIconSize = 48;

    private static readonly AnimationStateMachine StateMachine = new()
    {
        Bools = [GIFT_ACTIVE],
        Triggers = [SMALL_GIFT_REACHED, LARGE_GIFT_REACHED],
        States =
        [
            new(GIFT_IDLE),
            new(GIFT_HIDDEN) { Clip = new(0) { Track.Fade(0, 0) } },
            new("Small gift leaves")
            {
                When = { On(SMALL_GIFT_REACHED) },
                Clip = new(0.9f)
                {
                    Track.Keyframes(Channel.Scale, (0, 1), (0.35f, 1.35f), (0.55f, 1.2f), (1, 1.5f)),
                    Track.Fade(1, 0, start: 0.7f),
                    { 0.9f, nameof(AnimEvent_ReachedDone) },
                },
                Next = GIFT_HIDDEN,
            },
            new("Large gift opens")
            {
                When = { On(LARGE_GIFT_REACHED) },
                Clip = new(1)
                {
                    Track.Keyframes(Channel.Scale, (0, 1), (0.3f, 1.2f), (0.5f, 1.1f), (0.75f, 1.25f), (1, 1)),
                    Track.Keyframes(Channel.Rotation, (0, 0), (0.25f, -7), (0.5f, 7), (0.75f, -4), (1, 0)),
                    { 1, nameof(AnimEvent_ReachedDone) },
                },
                Next = GIFT_IDLE,
            },
        ],
    };

    /// <summary>
    /// Runs on unscaled time, like the delays of the screen's reveal.
    /// </summary>
    private readonly Animator _animator = new(StateMachine) { Clock = Time.Unscaled };
    private readonly OrreryButton _button = new();
    private readonly SeasonRewardTooltip _rewardTooltip;
    private readonly Cue _reachedCue = new();
    private readonly SceneObject closed;
    private readonly SceneObject opened;

    /// <summary>Icons of the rewards in front of the large gift, because its tooltip shows only the first one.</summary>
    private readonly SceneObject contents = new("Contents")
    {
        Box.Sized(0, RewardIconSize, Anchor.Bottom, 0, 8),
        new Line { Spacing = 2, FitsContent = true },
    };

    private SeasonGiftboxView(SeasonGiftboxType type, SeasonRewardTooltip tooltip)
    {
        Type = type;
        _rewardTooltip = tooltip;
        closed = SeasonDlcSprite.Build(Box.Stretch(), $"SE_Gift_{type}", placeholder: "gift");
        // Built in advance but inactive, so that a new gift starts closed.
        opened = new("Opened") { Box.Stretch(), OpeningGift.Build(Box.Square(128)) };
        opened.Active = false;
        // As a child of the closed gift, the icons disappear together with it when the gift is
        // opened.
        closed.Add(contents);
    }

    public SeasonGiftboxType Type { get; }

    /// <summary>Whether the event has this gift, and the small gift wasn't reached yet.</summary>
    public bool IsShown => _animator.IsSet(GIFT_ACTIVE);

    /// <summary>Builds a gift.</summary>
    /// <param name="tooltip">
    /// Tooltip for the first reward. It must be in front of everything else in the event's window.
    /// </param>
    public static SceneObject Build(Box box, SeasonGiftboxType type, SeasonRewardTooltip tooltip)
    {
        var view = new SeasonGiftboxView(type, tooltip);
        return TouchArea.Enlarge(
            new($"{type} gift") { box, new Group(), view, view._animator, view._button, view.closed, view.opened }
        );
    }

    /// <summary>
    /// Both gifts pass their rewards to the tooltip, but just the large one gets icons. Null
    /// removes the icons of an earlier event.
    /// </summary>
    public void SetReward(IReadOnlyList<SeasonReward>? rewards)
    {
        _rewardTooltip.SetReward(rewards);
        if (Type == SeasonGiftboxType.Small)
        {
            return;
        }

        foreach (var previous in contents.Children.ToArray())
        {
            previous.DestroyNow();
        }

        // One icon per kind: two rewards of the same kind and one of another give two icons.
        foreach (var kind in (rewards ?? []).Select(static reward => reward.Kind).Distinct())
        {
            contents.Add(
                new($"{kind}") { Box.Square(RewardIconSize), new Picture(RewardIconFactory.GetIconForReward(kind)) }
            );
        }
    }

    /// <summary>
    /// Jumps to the state without an animation. The tooltip is closed too, because its content or
    /// its gift may no longer fit.
    /// </summary>
    public void SetShownInstant(bool shown)
    {
        _button.Interactable = shown;
        _rewardTooltip.Hide();
        _animator.Set(GIFT_ACTIVE, shown);
        _animator.Play(shown ? GIFT_IDLE : GIFT_HIDDEN);
    }

    /// <summary>Shows the gift as opened or closed.</summary>
    public void SetOpened(bool isOpened)
    {
        closed.Active = !isOpened;
        opened.Active = isOpened;
        if (isOpened)
        {
            // Called after the object was activated, and shows the end state without the clip of
            // this class.
            opened.Find<OpeningGift>()!.ShowOpened();
        }
    }

    /// <summary>Plays the animation for a reached gift. The small gift disappears from the bar afterwards.</summary>
    public void PlayReached()
    {
        // The large gift stays on the bar, so its button and IsShown don't change.
        if (Type == SeasonGiftboxType.Large)
        {
            _animator.Trigger(LARGE_GIFT_REACHED);
            return;
        }

        // Disabled before the animation starts, so that a click on the leaving gift can't open the
        // tooltip again.
        _button.Interactable = false;
        _rewardTooltip.Hide();
        // IsShown is false from here on, although the gift is still visible until its clip ends.
        _animator.Set(GIFT_ACTIVE, false);
        _animator.Trigger(SMALL_GIFT_REACHED);
    }

    public void ShowTooltip() => _rewardTooltip.Show(Box);

    public void AnimEvent_ReachedDone()
    {
        // Opens the large gift and leaves the small one closed. This comes before the cue, so that
        // waiting code finds the final state.
        SetOpened(Type == SeasonGiftboxType.Large);
        _reachedCue.Raise();
    }

    public Task WaitReachedCueAsync(CancellationToken ct) => _reachedCue.Wait(_reachedCueFallback, ct);

    /// <summary>
    /// The screen adds a second handler to the same button, which hides the other gift's tooltip.
    /// </summary>
    protected override void OnCreated() => _button.OnClicked += ShowTooltip;
}
