using static Lexora.Engine.Condition;

namespace Lexora.WelcomeBack;

/// <summary>One day of the return gifts, with its rewards and whether they are locked, available or claimed.</summary>
public sealed class WelcomeBackDayView : Component
{
    private const string STATE = "State";
    private const int MaxRewards = 3;
    private const float LineHeight = 46;

    private static readonly AnimationStateMachine StateMachine = new()
    {
        Ints = [STATE],
        States =
        [
            new("Rest"),
            new(nameof(WelcomeBackDayState.Locked))
            {
                When = { Is(STATE, WelcomeBackDayState.Locked) },
                Clip = BuildClip(WelcomeBackDayState.Locked),
            },
            new(nameof(WelcomeBackDayState.Available))
            {
                When = { Is(STATE, WelcomeBackDayState.Available) },
                Clip = BuildClip(WelcomeBackDayState.Available),
            },
            new(nameof(WelcomeBackDayState.Claimed))
            {
                When = { Is(STATE, WelcomeBackDayState.Claimed) },
                Clip = new(0.35f)
                {
                    Track.Keyframes(Channel.Scale, (0, 1), (0.4f, 1.06f), (1, 1)),
                    { 0, nameof(ApplyState), (int)WelcomeBackDayState.Claimed },
                },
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

    public void Init(WelcomeBackDayConfig? dayConfig, WelcomeBackDayState dayState)
    {
        Object.Active = dayConfig != null;
        if (dayConfig == null)
        {
            return;
        }

        dayText.SetTextByInt(dayConfig.day);
        Get<Animator>()!.Set(STATE, (int)dayState);
        foreach (var previous in rewards.Children.ToArray())
        {
            previous.DestroyNow();
        }

        var count = Math.Min(MaxRewards, dayConfig.rewards.Count);
        var room = Box.Size - new Vector2(28, 38 + LineHeight);

        // Leave room for the amount below each icon.
        var size = Math.Min(room.Y / 1.7f, count > 1 && room.X < 400 ? 92 : 118);
        foreach (var reward in dayConfig.rewards.Take(count))
        {
            rewards.Add(GiftRewardView.Build(Box.Sized(room.X / count, room.Y), size, reward));
        }
    }

    private static Clip BuildClip(WelcomeBackDayState state) => new(0) { { 0, nameof(ApplyState), (int)state } };

    private void ApplyState(int state)
    {
        tick.Active = state == (int)WelcomeBackDayState.Claimed;
        body.Body = (WelcomeBackDayState)state switch
        {
            WelcomeBackDayState.Claimed => Bodies.Slab(SurfaceStyle.Colored(ShadePalette.Lagoon), 40, 10),
            WelcomeBackDayState.Available => Bodies.Slab(SurfaceStyle.Target, 40, 10).Highlighted(Palette.Sun),
            _ => Bodies.Slab(SurfaceStyle.Porcelain, 40, 10),
        };
    }
}
