namespace Lexora.Kit;

/// <summary>The shapes of the game: slabs that can be moved or pressed, and flat cards for what is only read.</summary>
public static class Bodies
{
    private const float Round = 1000;
    private static readonly Shadow Low = new(5, 5, Palette.Shadow.Fade(0.3f));
    private static readonly Shadow Lifted = new(28, 19, Palette.Shadow.Fade(0.34f));

    public static Body Slab(Coat coat, float corner, float depth) =>
        new()
        {
            Corner = corner,
            Fill = coat.Face,
            Depth = depth,
            Side = coat.Side,
            Rim = coat.Rim,
            Shadow = Low,
        };

    /// <summary>A tile; <paramref name="side"/> is the shorter side of its box.</summary>
    public static Body Tile(Coat coat, float side = 200) => Slab(coat, 0.17f * side, 10);

    public static Body Button(Coat coat, float height, float corner = 56)
    {
        var button = Slab(coat, Math.Min(0.36f * height, corner), MathF.Round(Math.Clamp(0.08f * height, 7, 13)));
        return coat == Coat.Disabled ? button with { Shadow = default } : button;
    }

    /// <summary>A button on its way from rest (0) to the bottom of its press (1).</summary>
    public static Body Pressed(this Body button, float part = 1)
    {
        var way = Math.Max(0, part) * (button.Depth - 3);
        return button with
        {
            Sunk = way,
            Depth = button.Depth - way,
            Fill = part > 0.5f ? button.Fill.To : button.Fill,
        };
    }

    public static Body Lift(this Body slab) => slab with { Shadow = Lifted };

    /// <summary>The shadow of a slab on its way from its place (0) into the player's hand (1).</summary>
    public static Shadow ShadowAt(float lift)
    {
        float Between(float low, float high) => low + (high - low) * lift;
        return new(
            Between(Low.Offset, Lifted.Offset),
            Between(Low.Sigma, Lifted.Sigma),
            Low.Colour.Mix(Lifted.Colour, lift)
        );
    }

    /// <summary>A ring around a tile that the player should look at, with its glow.</summary>
    public static Body Ringed(this Body tile, SKColor colour) =>
        tile with
        {
            Ring = new(7, colour, -5),
            Glow = new(0, 11, colour.Fade(0.85f), Grow: 5),
        };

    /// <summary>A tile on which the carried one may not be dropped.</summary>
    public static readonly Body Refused = Tile(Coat.Refused) with { Ring = new(8, Palette.Refusal, -0.5f) };

    /// <summary>The gold rim of a tile that is joined to another.</summary>
    public static Body Glued(this Body tile) => tile with { Ring = new(6, Palette.Gold) };

    public static Body Card(Mode mode, float corner = 36) =>
        new()
        {
            Corner = corner,
            Fill = mode.Card.Fade(0.94f),
            Shadow = new(4, 7, Palette.Shadow.Fade(0.2f)),
        };

    public static readonly Body Popup = new()
    {
        Corner = 64,
        Fill = new(Palette.Paper, Palette.Cream),
        Depth = 14,
        Side = Palette.ClaySide,
        Lining = new(3, SKColors.White.Fade(0.9f), 0.5f),
        Shadow = new(22, 30, new SKColor(0xFF03090C).Fade(0.5f)),
    };

    public static Body Tray(Mode mode) =>
        new()
        {
            Corner = 52,
            Fill = mode.Tray.Fade(0.93f),
            Ring = new(3, SKColors.White.Fade(0.13f)),
            Shadow = new(10, 14, Palette.Shadow.Fade(0.25f)),
        };

    /// <summary>A plain shape, such as a panel, a chip, an empty place or a disc.</summary>
    public static Body Flat(Fill fill, float corner = Round) => new() { Corner = corner, Fill = fill };

    public static Body Badge(SKColor colour) => Flat(colour) with { Ring = new(6, SKColors.White, -5) };

    /// <summary>The knob of a switch.</summary>
    public static readonly Body Knob = Flat(SKColors.White) with { Shadow = new(3, 3, Palette.Shadow.Fade(0.25f)) };

    /// <summary>The paper that a picture stands on, inside the glazed frame of its tile.</summary>
    public static Body Window(Glaze glaze) => Flat(new Fill(Palette.Paper, Palette.Paper.Mix(glaze.Light, 0.55f)), 20);

    /// <summary>A pot of paint: a small round slab.</summary>
    public static Body Pot(Glaze glaze) =>
        new()
        {
            Corner = Round,
            Fill = glaze.Medium,
            Depth = 4,
            Side = glaze.Dark,
            Shadow = new(3, 3, Palette.Shadow.Fade(0.3f)),
        };

    public static readonly Body Plank = new()
    {
        Corner = 13,
        Fill = new(0xFFEFCB98, 0xFFDDAE74),
        Depth = 7,
        Side = 0xFFA9743F,
        Shadow = new(5, 5, Palette.Shadow.Fade(0.4f)),
    };
}
