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

    private readonly SceneObject box = new("Box") { new Picture("gift") };
    private readonly SceneObject light = new("Light") { new Group { Alpha = 0 }, new Picture("gift light") };
    private readonly SceneObject lid = new("Lid") { new Group { Alpha = 0 }, new Picture("gift lid") };

    private OpeningGift()
    {
    }

    /// <summary>The place on the canvas out of which things come.</summary>
    public Vector2 MouthOnCanvas => Box.ToCanvas(new(0, Mouth * Box.Height));

    /// <summary>From shut (0) to open, with its lid in the air (1).</summary>
    public float Opened
    {
        get;
        set
        {
            field = value;
            var isOpen = value > 0;
            box.Get<Picture>()!.Name = isOpen ? "gift box" : "gift";
            (Box.Scale, Box.Offset) = (new(1 + (value * (OpenScale - 1))), new(0, -OpenDrop * value * Box.Height));
            (light.Get<Group>()!.Alpha, light.Box.Scale) = (value, new(Math.Max(0.01f, value)));
            lid.Get<Group>()!.Alpha = isOpen ? 1 : 0;
            lid.Box.Offset = Box.Height * ((value * LidRest) + new Vector2(0, LidHop * MathF.Sin(MathF.PI * value)));
            lid.Box.Turn = LidTurn * value;
        }
    }

    public static SceneObject Build(Box place)
    {
        var gift = new OpeningGift();
        return new("Gift") { place, gift, gift.box, gift.light, gift.lid };
    }
}
