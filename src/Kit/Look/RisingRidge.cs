namespace Lexora.Kit;

/// <summary>The nearest ridge of a landscape, which can rise from its place until it fills the window.</summary>
public sealed class RisingRidge : Graphic
{
    /// <summary>The part of its way, next to its place, on which it takes its colour for the rest, and the steps in which it does.</summary>
    private const float Dawn = 0.12f;
    private const float Shades = 16;

    private Landscape land = new(Mode.Normal, Horizon.Board);
    private SKColor? colour;
    private float rise;

    /// <summary>From its place in the landscape (0) to the whole window (1).</summary>
    public float Rise
    {
        get => rise;
        set => Set(ref rise, value);
    }

    /// <summary>Its colour while it covers anything; that of its landscape unless another is named.</summary>
    public SKColor? Colour
    {
        get => colour;
        set => Set(ref colour, value);
    }

    /// <summary>Becomes a ridge of this landscape.</summary>
    public void Follow(Landscape newLand)
    {
        land = newLand;
        Changed();
    }

    protected override void Draw(SKCanvas canvas, SKRect box)
    {
        canvas.Save();
        canvas.Translate(box.MidX - Stage.CanvasWidth / 2, box.MidY - Stage.CanvasHeight / 2);
        land.FitTo(canvas.LocalClipBounds);
        var way = land.NearestValley - canvas.LocalClipBounds.Top;
        canvas.Translate(0, -way * rise);
        var part = MathF.Round(Shades * Math.Clamp(rise / Dawn, 0, 1)) / Shades;
        land.PaintNearestRidge(canvas, land.NearestColour.Mix(Colour ?? land.NearestColour, part));
        canvas.Restore();
    }
}
