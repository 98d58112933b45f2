/*
 * Draws the card for one day of the return gifts. Build creates the fixed parts once, and Init
 * fills them from the day's rewards and state; it can run again, because it replaces the reward
 * views each time. The state takes two paths: the animator gets it as a number, while ApplyState
 * picks the surface and shows the tick.
 */
using static Lexora.Engine.Condition;

namespace Lexora.WelcomeBack;

/// <summary>One day of the return gifts, with its rewards and whether they are locked, available or claimed.</summary>
public sealed class WelcomeBackDayView : Component
{
    private const string STATE = "State";
    private const int MaxRewards = 3;
    private const float LineHeight = 46;

    /// <summary>
    /// The conditions compare STATE with the enum's values, so Init must pass the state cast to
    /// int. Only Claimed has a clip, in which the card grows to 1.06 of its size and returns.
    /// </summary>
    private static readonly AnimationStateMachine StateMachine = new()
    {
        Ints = [STATE],
        States =
        [
            new("Rest"),
            new(nameof(WelcomeBackDayState.Locked)) { When = { Is(STATE, WelcomeBackDayState.Locked) } },
            new(nameof(WelcomeBackDayState.Available)) { When = { Is(STATE, WelcomeBackDayState.Available) } },
            new(nameof(WelcomeBackDayState.Claimed))
            {
                When = { Is(STATE, WelcomeBackDayState.Claimed) },
                Clip = new(0.35f) { Track.Keyframes(Channel.Scale, (0, 1), (0.4f, 1.06f), (1, 1)) },
            },
        ],
    };

    private readonly Shape body = new();
    private readonly LocallyAlphaNumericText dayText = new() { locallyKey = LocallyKeys.DAY_X };
    private readonly SceneObject tick = new("Tick")
    {
        Pill.Corner(48, -14, -14),
        new Shape(Bodies.Flat(Palette.Paper)),
        new SceneObject("Sign") { Box.Square(36), new Picture("tick", Palette.Leaf) },
    };
    private readonly SceneObject rewards = new("Rewards") { Box.Stretch(14, 18 + LineHeight, 14, 20), new Line() };

    public static SceneObject Build(Box box)
    {
        var view = new WelcomeBackDayView();
        return new("Day")
        {
            box,
            new BitmapCache(),
            view.body,
            view,
            new Animator(StateMachine) { Clock = Time.Unscaled },
            new SceneObject("Number")
            {
                Box.At(14, 18, box.Size.X - 28, LineHeight),
                new Label("", TextStyles.Small with { Size = 36 }),
                view.dayText,
            },
            view.rewards,
            view.tick,
        };
    }

    /// <param name="canCollect">
    /// Whether the next gift can be collected now. It is also available during its countdown, but only glows after that.
    /// </param>
    public void Init(WelcomeBackDayConfig? dayConfig, WelcomeBackDayState dayState, bool canCollect)
    {
        // Without a config the card is hidden and keeps its old content. A later call with a
        // config shows it again.
        Object.Active = dayConfig != null;
        if (dayConfig == null)
        {
            return;
        }

        dayText.SetTextByInt(dayConfig.day);
        Get<Animator>()!.Set(STATE, (int)dayState);
        ApplyState(dayState, canCollect);
        // Clears the rewards of an earlier call, which would otherwise pile up. The copy keeps the
        // loop independent of the list that the destruction changes.
        foreach (var previous in rewards.Children.ToArray())
        {
            previous.DestroyNow();
        }

        var count = Math.Min(MaxRewards, dayConfig.rewards.Count);
        // Subtracts the insets of the rewards box: 14 + 14 across, and 18 + LineHeight + 20 down.
        // A card of 300 by 300 leaves 272 by 216.
        var room = Box.Size - new Vector2(28, 38 + LineHeight);

        // The last day is wide and has the best gift. Show its amounts next to larger icons.
        var isWide = room.X > 400;
        // The wide layout wins over the count, so a wide card with three rewards still uses 124.
        var size =
            isWide ? 124
            : count > 1 ? 92
            : 118;
        foreach (var reward in dayConfig.rewards.Take(count))
        {
            // The rewards share the width evenly: two rewards in a room of 272 get 136 each.
            rewards.Add(GiftRewardView.Build(Box.Sized(room.X / count, room.Y), size, reward, isHorizontal: isWide));
        }
    }

    private void ApplyState(WelcomeBackDayState state, bool canCollect)
    {
        tick.Active = state == WelcomeBackDayState.Claimed;
        var style = state switch
        {
            WelcomeBackDayState.Claimed => SurfaceStyle.Colored(ShadePalette.Lagoon),
            WelcomeBackDayState.Available => SurfaceStyle.Target,
            _ => SurfaceStyle.Porcelain,
        };
        var slab = Bodies.Slab(style, 40, 10);
        // A locked or claimed card stays plain even if canCollect is true.
        body.Body = canCollect && state == WelcomeBackDayState.Available ? slab.Highlighted(Palette.Sun) : slab;
    }
}
