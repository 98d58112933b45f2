namespace Lexora.Gameplay;

/// <summary>The appearance of a tile's surface.</summary>
/// <param name="Frame">Colors of the frame around a picture, or null for no frame.</param>
/// <param name="Stamp">
/// Picture on a dark disc that repeats the meaning of the color, for players who can't tell the colors apart. Empty for
/// none.
/// </param>
/// <param name="Badge">Picture with its own background, in the same corner as the stamp. Empty for none.</param>
/// <param name="IsHint">Whether to show a bulb, which marks the result of a hint.</param>
/// <param name="IsGoal">Whether to show corner marks, which mark a valid drop target.</param>
internal readonly record struct TileLook(
    Body Body,
    ColorShades? Frame = null,
    string Stamp = "",
    string Badge = "",
    bool IsHint = false,
    bool IsGoal = false
)
{
    private const float FrameWidth = 14;

    /// <summary>Diameter of the disc behind the stamp or the bulb, at a corner of the tile.</summary>
    private const float DiscSize = 48;

    /// <summary>
    /// How far the disc at the tile's corner extends beyond the tile, to leave more room for the word.
    /// </summary>
    private const float DiscOverhang = 5;

    /// <summary>Size of a badge at the tile's corner.</summary>
    private const float BadgeSize = 62;

    /// <summary>How far the badge extends beyond the tile.</summary>
    private const float BadgeOverhang = 12;

    /// <summary>
    /// Size of the picture on the disc at the tile's corner, including the picture's transparent margin. The visible
    /// part fills two thirds of this size.
    /// </summary>
    private const float StampSize = 52;
    private const float BulbSize = 34;
    private const float GoalInset = 13;
    private const float GoalReach = 44;
    private const float GoalWidth = 6;

    public static readonly TileLook Normal = new(Bodies.Tile(SurfaceStyle.Porcelain));
    public static readonly TileLook Hard = new(Bodies.Tile(SurfaceStyle.HardLevel));

    /// <summary>The look of a valid drop target.</summary>
    public static readonly TileLook Target = new(
        Bodies.Tile(SurfaceStyle.Target).Highlighted(Palette.Sun),
        IsGoal: true
    );

    /// <summary>The look of a tile covered by planks.</summary>
    public static readonly TileLook Boarded = new(Bodies.Tile(SurfaceStyle.Boarded));
    public static readonly TileLook Refused = new(Bodies.Refused, Stamp: "close");

    public static TileLook Hinted(ColorShades shades, int number) =>
        new(Bodies.Tile(SurfaceStyle.Hinted(shades)).Highlighted(shades.Medium), Badge: ColorSymbols.OfHint(number));

    public static TileLook Colored(ColorShades shades, string stamp = "") =>
        new(Bodies.Tile(SurfaceStyle.Colored(shades)), Stamp: stamp);

    /// <summary>The look of a tile painted by a hint. Such paint is always correct.</summary>
    public static TileLook PaintedByHint(ColorShades shades, string stamp) =>
        Colored(shades, stamp) with
        {
            IsHint = true,
        };

    /// <summary>
    /// Size of the symbols at the tile's upper corners, without the parts that extend beyond the tile. 0 if there are
    /// none.
    /// </summary>
    public float SymbolSize =>
        Badge.Length > 0 ? BadgeSize - BadgeOverhang
        : Stamp.Length > 0 || IsHint ? DiscSize - DiscOverhang
        : 0;

    public static float Corner(SKRect box) =>
        Bodies.Tile(SurfaceStyle.Porcelain, Math.Min(box.Width, box.Height)).CornerRadius.TopLeft;

    /// <summary>Draws the tile without its shadow, which <see cref="TileFace"/> draws separately.</summary>
    public void Draw(SKCanvas canvas, SKRect box)
    {
        (Body with { CornerRadius = Corner(box), Shadow = default }).Draw(canvas, box);
        if (Frame is { } shades)
        {
            Bodies.Window(shades).Draw(canvas, SKRect.Inflate(Body.Face(box), -FrameWidth, -FrameWidth));
        }

        if (IsGoal)
        {
            DrawGoal(canvas, Body.Face(box));
        }

        DrawSymbols(canvas, box);
    }

    /// <summary>Draws the symbols at the upper corners of the tile.</summary>
    public void DrawSymbols(SKCanvas canvas, SKRect box)
    {
        if (Badge.Length > 0)
        {
            Pictures.Draw(
                canvas,
                Badge,
                SKRect.Create(box.Left - BadgeOverhang, box.Top - BadgeOverhang, BadgeSize, BadgeSize),
                Palette.Paper
            );
        }

        if (Stamp.Length > 0)
        {
            DrawDisc(
                canvas,
                box.Left - DiscOverhang,
                box.Top - DiscOverhang,
                Stamp,
                StampSize,
                Palette.RevealedInk,
                Palette.Paper
            );
        }

        if (IsHint)
        {
            DrawDisc(
                canvas,
                box.Right + DiscOverhang - DiscSize,
                box.Top - DiscOverhang,
                "bulb",
                BulbSize,
                Palette.Sun,
                Palette.SunText
            );
        }
    }

    private static void DrawDisc(
        SKCanvas canvas,
        float left,
        float top,
        string sign,
        float size,
        SKColor ground,
        SKColor color
    )
    {
        var disc = SKRect.Create(left, top, DiscSize, DiscSize);
        Bodies.Flat(ground).Draw(canvas, disc);
        Pictures.Draw(canvas, sign, SKRect.Inflate(disc, (size - DiscSize) / 2, (size - DiscSize) / 2), color);
    }

    private static void DrawGoal(SKCanvas canvas, SKRect face)
    {
        var frame = SKRect.Inflate(face, -GoalInset, -GoalInset);
        canvas.Save();
        canvas.ClipRect(SKRect.Inflate(frame, -GoalReach, GoalInset), SKClipOperation.Difference);
        canvas.ClipRect(SKRect.Inflate(frame, GoalInset, -GoalReach), SKClipOperation.Difference);
        new Body { CornerRadius = Corner(face) - GoalInset, Border = new(GoalWidth, SurfaceStyle.Target.Side) }.Draw(
            canvas,
            frame
        );
        canvas.Restore();
    }
}
