namespace Lexora.Kit;

/// <summary>A gift box that opens and reveals its items.</summary>
public sealed class OpeningGift : Component
{
    /// <summary>Offset of the lid after the gift has opened, as a fraction of the picture's height.</summary>
    private static readonly Vector2 LidRest = new(0.07f, 0.27f);

    /// <summary>Height of the lid's jump while the gift opens, as a fraction of the picture's height.</summary>
    private const float LidHop = 0.3f;

    /// <summary>Rotation of the lid in degrees after the gift has opened.</summary>
    private const float LidTurn = 13;

    /// <summary>
    /// Vertical position of the box's opening, where the items come out, as a fraction of the picture's height.
    /// </summary>
    private const float Mouth = 0.03f;

    /// <summary>Scale and offset of the open gift, which takes up more space than the closed one.</summary>
    private const float OpenScale = 0.86f;
    private const float OpenDrop = 0.1f;

    /// <summary>Seconds before the gift shakes, while it shakes, and while it opens and reveals its items.</summary>
    private const float RestTime = 0.15f;
    private const float ShakeTime = 0.4f;
    private const float OpenTime = 1.05f;

    /// <summary>Seconds from the start of <see cref="RevealItems"/> until all items have reached their positions.</summary>
    public const float RevealTime = RestTime + ShakeTime + OpenTime;

    /// <summary>
    /// Timing of the opening, as fractions of OpenTime: lid off, first item appears, delay between items, duration of
    /// each item's flight.
    /// </summary>
    private const float LidDuration = 0.4f;
    private const float FirstItemDelay = 0.32f;
    private const float ItemInterval = 0.09f;
    private const float ItemDuration = 0.5f;

    /// <summary>Height of the arc on which the items fly, as a fraction of the picture's height.</summary>
    private const float ArcHeight = 0.74f;

    private readonly SceneObject box = new("Box") { new Picture() };
    private readonly SceneObject light = new("Light")
    {
        new Group { Alpha = 0 },
        new Picture("gift light"),
    };
    private readonly SceneObject lid = new("Lid")
    {
        new Group { Alpha = 0 },
        new Picture(),
    };

    private OpeningGift() { }

    /// <summary>The name of the closed gift's picture. Its box and its lid have pictures of their own.</summary>
    public string PictureName
    {
        get;
        set
        {
            field = value;
            box.Get<Picture>()!.Name = value;
            lid.Get<Picture>()!.Name = value + " lid";
        }
    } = "";

    public static SceneObject Build(Box box, string picture = "gift")
    {
        var gift = new OpeningGift { PictureName = picture };
        return new("Gift") { box, gift, gift.box, gift.light, gift.lid };
    }

    /// <summary>Shakes the gift and opens it. The items fly out one after another, each to its own position.</summary>
    /// <param name="areFar">
    /// Whether the items fly out of the gift. Otherwise they grow in place, so that they don't cover a text between
    /// them and the gift.
    /// </param>
    /// <param name="opening">Called when the lid comes off.</param>
    public void RevealItems(IReadOnlyList<SceneObject> items, bool areFar = true, Action? opening = null)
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
                    () =>
                    {
                        opening?.Invoke();
                        Tween.Run(this, OpenTime, Show, Ease.Linear, clock: Time.Unscaled);
                    },
                    Time.Unscaled
                ),
            this
        );

        void Show(float part)
        {
            Open(Ease.Out[Math.Min(1, part / LidDuration)]);
            var mouth = Box.ToCanvas(new(0, Mouth * Box.Height));
            foreach (var (index, item) in items.Index())
            {
                var progress = Math.Clamp((part - FirstItemDelay - (index * ItemInterval)) / ItemDuration, 0, 1);
                item.Box.Scale = new(Math.Max(0.01f, Ease.OutBack[progress]));
                item.Box.Offset = !areFar
                    ? Vector2.Zero
                    : ((1 - Ease.InOut[progress]) * (item.Box.PositionAt(mouth) - item.Box.Position))
                        + new Vector2(0, ArcHeight * Box.Height * MathF.Sin(MathF.PI * progress));
            }
        }
    }

    /// <summary>Shows the gift as already opened.</summary>
    public void ShowOpened() => Open(1);

    protected override void OnDisabled() => Tween.Kill(this);

    /// <param name="part">How far the gift is open, from 0 to 1.</param>
    private void Open(float part)
    {
        var isOpen = part > 0;
        box.Get<Picture>()!.Name = isOpen ? PictureName + " box" : PictureName;
        Box.Scale = new(1 + (part * (OpenScale - 1)));
        Box.Offset = new(0, -OpenDrop * part * Box.Height);
        light.Get<Group>()!.Alpha = part;
        light.Box.Scale = new(Math.Max(0.01f, part));
        lid.Get<Group>()!.Alpha = isOpen ? 1 : 0;
        lid.Box.Offset = Box.Height * ((part * LidRest) + new Vector2(0, LidHop * MathF.Sin(MathF.PI * part)));
        lid.Box.Rotation = LidTurn * part;
    }
}
