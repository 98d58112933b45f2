namespace Lexora.Gameplay;

/// <summary>The surface of a tile.</summary>
/// <param name="Frame">The glaze of the frame around a picture, which stands on paper.</param>
/// <param name="Stamp">The sign that tells the glaze from others; none where it needn't be told.</param>
internal readonly record struct TileLook(Body Body, Glaze? Frame = null, string Stamp = "")
{
    private const float FrameWidth = 14;
    private const float StampSize = 28;
    private const float StampMargin = 14;

    public static readonly TileLook Porcelain = new(Bodies.Tile(Coat.Porcelain));
    public static readonly TileLook Moonlit = new(Bodies.Tile(Coat.Moonlit));

    /// <summary>Answers a carried tile that may be dropped on it.</summary>
    public static readonly TileLook Target = new(Bodies.Tile(Coat.Target).Ringed(Palette.Sun));

    /// <summary>Behind planks.</summary>
    public static readonly TileLook Boarded = new(Bodies.Tile(Coat.Boarded));
    public static readonly TileLook Refused = new(Bodies.Refused);

    public static TileLook Hinted(Glaze glaze, string stamp) => new(Bodies.Tile(Coat.Hinted(glaze)).Ringed(glaze.Medium), Stamp: stamp);

    public static TileLook Glazed(Glaze glaze, string stamp = "") => new(Bodies.Tile(Coat.Glazed(glaze)), Stamp: stamp);

    public static float Corner(SKRect box) => Bodies.Tile(Coat.Porcelain, Math.Min(box.Width, box.Height)).Corner.TopLeft;

    /// <summary>Draws all but the shadow: that is the tile's own, whatever it looks like.</summary>
    public void Draw(SKCanvas canvas, SKRect box)
    {
        (Body with { Corner = Corner(box), Shadow = default }).Draw(canvas, box);
        if (Frame is { } glaze)
        {
            Bodies.Window(glaze).Draw(canvas, SKRect.Inflate(Body.Face(box), -FrameWidth, -FrameWidth));
        }

        if (Stamp.Length > 0)
        {
            var place = SKRect.Create(box.Left + StampMargin, box.Top + StampMargin, StampSize, StampSize);
            Pictures.Draw(canvas, Stamp, place, Palette.RevealedInk.Fade(0.6f));
        }
    }
}
