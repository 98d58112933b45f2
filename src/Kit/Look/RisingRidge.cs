namespace Lexora.Kit;

/// <summary>The nearest ridge of a landscape, which can rise from its place until it fills the window.</summary>
public sealed class RisingRidge : Graphic
{
    /// <summary>Between the colours of two landscapes.</summary>
    private const float Shades = 16;

    private Landscape land = new(Mode.Normal, Horizon.Board);
    private Landscape? former;
    private float rise;

    /// <summary>From its place in the landscape (0) to the whole window (1).</summary>
    public float Rise
    {
        get => rise;
        set => Set(ref rise, value);
    }

    /// <summary>Becomes a ridge of this landscape. If it fills the window, its colours pass into the new ones as it sinks.</summary>
    public void Follow(Landscape newLand)
    {
        (former, land) = (rise >= 1 ? land : null, newLand);
        Changed();
    }

    protected override void Draw(SKCanvas canvas, SKRect box)
    {
        canvas.Save();
        canvas.Translate(box.MidX - Stage.CanvasWidth / 2, box.MidY - Stage.CanvasHeight / 2);
        land.FitTo(canvas.LocalClipBounds);
        var way = land.NearestValley - canvas.LocalClipBounds.Top;
        canvas.Translate(0, -way * rise);
        var part = MathF.Round(Shades * Math.Clamp(2 * rise - 1, 0, 1)) / Shades;
        land.PaintNearestRidge(canvas, land.NearestColour.Mix((former ?? land).NearestColour, part));
        canvas.Restore();
    }
}
