namespace Lexora.Kit;

/// <summary>
/// The game's shapes: raised slabs such as tiles and buttons, and flat shapes such as panels and badges.
/// </summary>
public static class Bodies
{
    private const float Round = 1000;
    private static readonly Shadow Low = new(5, 5, Palette.Shadow.Fade(0.3f));
    private static readonly Shadow Lifted = new(28, 19, Palette.Shadow.Fade(0.34f));

    public static Body Slab(SurfaceStyle style, float corner, float depth) =>
        new()
        {
            CornerRadius = corner,
            Fill = style.Face,
            Depth = depth,
            Side = style.Side,
            Rim = style.Rim,
            Shadow = Low,
        };

    /// <summary>
    /// Returns the shape and decoration of a tile. <paramref name="side"/> is the length of the tile's shorter side.
    /// </summary>
    public static Body Tile(SurfaceStyle style, float side = 200) => Slab(style, 0.17f * side, 10);

    public static Body Button(SurfaceStyle style, float height, float corner = 56)
    {
        var button = Slab(style, Math.Min(0.36f * height, corner), MathF.Round(Math.Clamp(0.08f * height, 7, 13)));
        return style == SurfaceStyle.Disabled ? button with { Shadow = default } : button;
    }

    /// <summary>Returns the body of a button that is being pressed, from 0 (released) to 1 (fully pressed).</summary>
    public static Body Pressed(this Body button, float part = 1)
    {
        var distance = Math.Max(0, part) * (button.Depth - 3);
        return button with
        {
            PressOffset = distance,
            Depth = button.Depth - distance,
            Fill = part > 0.5f ? button.Fill.To : button.Fill,
        };
    }

    public static Body Lift(this Body slab) => slab with { Shadow = Lifted };

    /// <summary>
    /// Returns the shadow of a tile that is being picked up, from 0 (on the board) to 1 (in the player's hand).
    /// </summary>
    public static Shadow ShadowAt(float lift)
    {
        float Between(float low, float high) => low + (high - low) * lift;
        return new(
            Between(Low.Offset, Lifted.Offset),
            Between(Low.Sigma, Lifted.Sigma),
            Low.Color.Mix(Lifted.Color, lift)
        );
    }

    /// <summary>Adds a glowing ring, which draws attention to a tile or button.</summary>
    public static Body Highlighted(this Body tile, SKColor color) =>
        tile with
        {
            Border = new(7, color, -5),
            Glow = new(0, 11, color.Fade(0.85f), Grow: 5),
        };

    /// <summary>A tile on which the dragged tile can't be dropped.</summary>
    public static readonly Body Refused = Tile(SurfaceStyle.Refused) with { Border = new(8, Palette.Refusal, -0.5f) };

    /// <summary>Adds the golden rim of glued tiles.</summary>
    public static Body Glued(this Body tile) => tile with { Border = new(6, Palette.Gold) };

    public static Body Card(Mode mode, float corner = 36) =>
        new()
        {
            CornerRadius = corner,
            Fill = mode.Card.Fade(0.94f),
            Shadow = new(4, 7, Palette.Shadow.Fade(0.2f)),
        };

    public static readonly Body Popup = new()
    {
        CornerRadius = 64,
        Fill = new(Palette.Paper, Palette.Cream),
        Depth = 14,
        Side = Palette.ClaySide,
        InnerBorder = new(3, SKColors.White.Fade(0.9f), 0.5f),
        Shadow = new(22, 30, new SKColor(0xFF03090C).Fade(0.5f)),
    };

    public static Body Tray(Mode mode) =>
        new()
        {
            CornerRadius = 52,
            Fill = mode.Tray.Fade(0.93f),
            Border = new(4, SKColors.White.Fade(0.34f)),
            Shadow = new(10, 14, Palette.Shadow.Fade(0.25f)),
        };

    /// <summary>Returns a flat shape, such as a panel, a chip, an empty cell or a disc.</summary>
    public static Body Flat(Fill fill, float corner = Round) => new() { CornerRadius = corner, Fill = fill };

    public static Body Badge(SKColor color) => Flat(color) with { Border = new(6, SKColors.White, -5) };

    /// <summary>The knob of a switch.</summary>
    public static readonly Body Knob = Flat(SKColors.White) with { Shadow = new(3, 3, Palette.Shadow.Fade(0.25f)) };

    /// <summary>The paper behind a picture, inside the colored frame of its tile.</summary>
    public static Body Window(ColorShades shades) =>
        Flat(new Fill(Palette.Paper, Palette.Paper.Mix(shades.Light, 0.55f)), 20);

    /// <summary>The paint pot of a marker on color levels.</summary>
    public static Body Pot(ColorShades shades) =>
        new()
        {
            CornerRadius = Round,
            Fill = shades.Medium,
            Depth = 4,
            Side = shades.Dark,
            Shadow = new(3, 3, Palette.Shadow.Fade(0.3f)),
        };

    public static readonly Body Plank = new()
    {
        CornerRadius = 13,
        Fill = new(0xFFEFCB98, 0xFFDDAE74),
        Depth = 7,
        Side = 0xFFA9743F,
        Shadow = new(5, 5, Palette.Shadow.Fade(0.4f)),
    };
}
