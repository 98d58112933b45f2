namespace Lexora.Kit;

/// <summary>The gift of the house, whose lid comes off: light shines out of it, and what was in it finds its way.</summary>
public sealed class OpeningGift : Component
{
    /// <summary>Where the lid stays in the air and how far it hops above that, and the mouth of the box, in parts of the picture's height.</summary>
    private static readonly Vector2 LidRest = new(0.07f, 0.27f);
    private const float LidHop = 0.3f;
    private const float LidTurn = 13;
    private const float Mouth = 0.03f;

    /// <summary>An open gift needs more room.</summary>
    private const float OpenScale = 0.86f;
    private const float OpenDrop = 0.1f;

    /// <summary>Seconds until it shakes, in which it does, and in which it opens and gives out what is in it.</summary>
    private const float RestTime = 0.3f;
    private const float ShakeTime = 0.45f;
    private const float OpenTime = 1.05f;

    /// <summary>The parts of the opening in which the lid comes off, after which the first thing and each next one come, and which each takes.</summary>
    private const float LidDuration = 0.4f;
    private const float FirstItemDelay = 0.32f;
    private const float ItemInterval = 0.09f;
    private const float ItemDuration = 0.5f;

    /// <summary>How high the things rise on their way, in parts of the picture's height.</summary>
    private const float ArcHeight = 0.74f;

    private readonly SceneObject box = new("Box") { new Picture("gift") };
    private readonly SceneObject light = new("Light")
    {
        new Group { Alpha = 0 },
        new Picture("gift light"),
    };
    private readonly SceneObject lid = new("Lid")
    {
        new Group { Alpha = 0 },
        new Picture("gift lid"),
    };

    private OpeningGift() { }

    public static SceneObject Build(Box place)
    {
        var gift = new OpeningGift();
        return new("Gift") { place, gift, gift.box, gift.light, gift.lid };
    }

    /// <summary>It shakes, the lid flies off, and what is in it comes out one after the other, each to its own place.</summary>
    /// <param name="areFar">Off for things that lie so near that something to be read is between: they grow where they are.</param>
    public void RevealItems(IReadOnlyList<SceneObject> things, bool areFar = true)
    {
        Tween.Kill(this);
        Box.Rotation = 0;
        Show(0);
        Tween.Delay(
            RestTime,
            () =>
                Tween.Run(
                    this,
                    ShakeTime,
                    part => Box.Rotation = 9 * MathF.Sin(6 * MathF.PI * part),
                    Ease.Linear,
                    () => Tween.Run(this, OpenTime, Show, Ease.Linear, clock: Time.Unscaled),
                    Time.Unscaled
                ),
            this
        );

        void Show(float part)
        {
            Open(Ease.Out[Math.Min(1, part / LidDuration)]);
            var mouth = Box.ToCanvas(new(0, Mouth * Box.Height));
            foreach (var (place, thing) in things.Index())
            {
                var way = Math.Clamp((part - FirstItemDelay - (place * ItemInterval)) / ItemDuration, 0, 1);
                thing.Box.Scale = new(Math.Max(0.01f, Ease.OutBack[way]));
                thing.Box.Offset = !areFar
                    ? Vector2.Zero
                    : ((1 - Ease.InOut[way]) * (thing.Box.PositionAt(mouth) - thing.Box.Position))
                        + new Vector2(0, ArcHeight * Box.Height * MathF.Sin(MathF.PI * way));
            }
        }
    }

    protected override void OnDisabled() => Tween.Kill(this);

    /// <param name="part">From shut (0) to open, with its lid in the air (1).</param>
    private void Open(float part)
    {
        var isOpen = part > 0;
        box.Get<Picture>()!.Name = isOpen ? "gift box" : "gift";
        (Box.Scale, Box.Offset) = (new(1 + (part * (OpenScale - 1))), new(0, -OpenDrop * part * Box.Height));
        (light.Get<Group>()!.Alpha, light.Box.Scale) = (part, new(Math.Max(0.01f, part)));
        lid.Get<Group>()!.Alpha = isOpen ? 1 : 0;
        lid.Box.Offset = Box.Height * ((part * LidRest) + new Vector2(0, LidHop * MathF.Sin(MathF.PI * part)));
        lid.Box.Rotation = LidTurn * part;
    }
}
