/*
 * Plays a repeating drag hint. Show stores the two ends in canvas coordinates, hands the dots a
 * local copy and activates the object; OnEnabled then starts a tween that calls UpdatePose with
 * the progress of the cycle. PlayLoop passes itself as the completion callback, so cycles follow
 * each other until OnDisabled kills the tween.
 */
namespace Lexora.Kit;

/// <summary>An animated hand that shows how to drag something along a dotted line. The animation repeats.</summary>
public sealed class GuidingHand : Component
{
    private const float CycleTime = 2.4f;
    /// <summary>
    /// Both parts are fractions of a cycle: the hand rests at the start until 0.2, moves until
    /// 0.72, then rests at the end.
    /// </summary>
    private const float DeparturePart = 0.2f;
    private const float ArrivalPart = 0.72f;

    private readonly Group group = new();
    private readonly Hand shape = new();
    private readonly SceneObject hand;
    private readonly Dots dots = new();
    private (Vector2 From, Vector2 To) path;

    private GuidingHand(SceneObject? carried)
    {
        hand = new("Hand") { Box.Square(0) };
        if (carried != null)
        {
            hand.Add(carried);
        }

        hand.Add(new SceneObject("Shape") { shape });
    }

    /// <param name="carried">The object that the hand carries.</param>
    public static SceneObject Build(SceneObject? carried = null)
    {
        var guide = new GuidingHand(carried);
        return new("Guide")
        {
            guide,
            guide.group,
            new SceneObject("Dots") { guide.dots },
            guide.hand,
        };
    }

    /// <summary>Shows the hand moving from one point of the canvas to another.</summary>
    public void Show(Vector2 from, Vector2 to, HandSide side = HandSide.Below)
    {
        path = (from, to);
        shape.From = side;
        dots.Path = (dots.Box.ToLocal(from), dots.Box.ToLocal(to));
        Object.Active = true;
    }

    public void Hide() => Object.Active = false;

    protected override void OnEnabled() => PlayLoop();

    protected override void OnDisabled() => Tween.Kill(this);

    private void PlayLoop() =>
        Tween.Run(this, CycleTime, UpdatePose, Ease.Linear, clock: Time.Unscaled, completed: PlayLoop);

    private void UpdatePose(float time)
    {
        // Clamping before easing gives the two rests. At time 0.46 the fraction is 0.26 / 0.52 =
        // 0.5, half of the eased way.
        var part = Ease.InOut[Math.Clamp((time - DeparturePart) / (ArrivalPart - DeparturePart), 0, 1)];
        hand.Box.Position = hand.Box.PositionAt(Vector2.Lerp(path.From, path.To, part));
        // Fades in over the first tenth of the cycle and out over the last, so the jump back to
        // the start happens at zero opacity.
        group.Alpha = Math.Clamp(Math.Min(time, 1 - time) / 0.1f, 0, 1);
    }

    /// <summary>The dotted line along which the hand moves.</summary>
    private sealed class Dots : Graphic
    {
        private const float Step = 26;
        private const float Radius = 5;

        private (Vector2 From, Vector2 To) path;

        public (Vector2 From, Vector2 To) Path
        {
            get => path;
            set => Set(ref path, value);
        }

        protected override void Draw(SKCanvas canvas, SKRect box)
        {
            using var paint = new SKPaint { IsAntialias = true, Color = Palette.Sun };
            var (from, to) = path;
            // Rounding down keeps gaps at least Step wide: a distance of 150 gives 5 gaps of 30
            // and 4 dots, none on the ends. Below 52 there are no dots, and the division by count
            // isn't reached.
            var count = (int)(Vector2.Distance(from, to) / Step);
            for (var dot = 1; dot < count; dot++)
            {
                var position = Vector2.Lerp(from, to, (float)dot / count);
                // Local Y grows upwards but canvas Y grows downwards, hence the minus.
                canvas.DrawCircle(box.MidX + position.X, box.MidY - position.Y, Radius, paint);
            }
        }
    }
}
