namespace Lexora.Kit;

/// <summary>
/// The nearest ridge of a landscape, which can rise from its place until it fills the window. Where it leads to open land, that lies
/// in drifts behind its crest.
/// </summary>
public sealed class RisingRidge : Graphic
{
    /// <summary>The part of its way, next to its place, on which it comes into sight: what lies there may be dimmed, or another land.</summary>
    private const float FadeInRange = 0.12f;

    private Landscape land = new(Mode.Normal, Horizon.Board);
    private Landscape? ahead;
    private float progress;

    /// <summary>From its place in the landscape (0) to the whole window (1).</summary>
    public float Progress
    {
        get => progress;
        set => Set(ref progress, value);
    }

    /// <summary>The place to which it leads, and whose colour it has; that of its landscape unless another is named.</summary>
    public Mode? Destination
    {
        get => ahead?.Mode;
        set
        {
            if (value != Destination)
            {
                ahead = value == null ? null : new(value, Horizon.Board);
                OnChanged();
            }
        }
    }

    /// <summary>Becomes a ridge of this landscape.</summary>
    public void SetLandscape(Landscape newLand)
    {
        land = newLand;
        OnChanged();
    }

    protected override void Draw(SKCanvas canvas, SKRect box)
    {
        canvas.Save();
        canvas.Translate(box.MidX - Stage.CanvasWidth / 2, box.MidY - Stage.CanvasHeight / 2);
        var window = canvas.LocalClipBounds;
        land.FitTo(window);
        var way = (land.NearestValley - window.Top) * progress;
        var isDawning = progress < FadeInRange;
        if (isDawning)
        {
            using var paint = new SKPaint { Color = SKColors.White.Fade(progress / FadeInRange) };
            canvas.SaveLayer(window with { Top = land.NearestPeak - way }, paint);
        }

        canvas.Translate(0, -way);
        land.PaintNearestRidge(canvas, (ahead ?? land).Mode);
        ahead?.PaintDrifts(canvas, land.NearestValley);
        if (isDawning)
        {
            canvas.Restore();
        }

        canvas.Restore();
    }
}
