namespace Lexora.Kit;

/// <summary>
/// The nearest layer of hills in a landscape. During a transition between screens, it rises until it covers the window.
/// If the next screen has the landscape of a season event's art pack, more of its hills follow behind.
/// </summary>
public sealed class RisingRidge : Graphic
{
    /// <summary>
    /// Fraction of the movement during which the ridge fades in. Without fading, its color would change abruptly if the
    /// landscape below is dimmed or has other colors.
    /// </summary>
    private const float FadeInRange = 0.12f;

    private Landscape landscape = new(Mode.Normal, Horizon.Board);
    private Landscape? destinationLandscape;
    private float progress;

    /// <summary>Position of the ridge: from its place in the landscape (0) to covering the whole window (1).</summary>
    public float Progress
    {
        get => progress;
        set => Set(ref progress, value);
    }

    /// <summary>
    /// Colors of the next screen's landscape. The rising hills change to these colors. If null, they keep the colors of
    /// the current landscape.
    /// </summary>
    public Mode? Destination
    {
        get => destinationLandscape?.Mode;
        set
        {
            if (value != Destination)
            {
                destinationLandscape = value == null ? null : new(value, Horizon.Board);
                OnChanged();
            }
        }
    }

    /// <summary>Sets the landscape to which the ridge belongs.</summary>
    public void SetLandscape(Landscape newLandscape)
    {
        landscape = newLandscape;
        OnChanged();
    }

    protected override void Draw(SKCanvas canvas, SKRect box)
    {
        canvas.Save();
        canvas.Translate(box.MidX - Stage.CanvasWidth / 2, box.MidY - Stage.CanvasHeight / 2);
        var window = canvas.LocalClipBounds;
        landscape.FitTo(window);
        var distance = (landscape.NearestValley - window.Top) * progress;
        var isDawning = progress < FadeInRange;
        if (isDawning)
        {
            using var paint = new SKPaint { Color = SKColors.White.Fade(progress / FadeInRange) };
            canvas.SaveLayer(window with { Top = landscape.NearestPeak - distance }, paint);
        }

        canvas.Translate(0, -distance);
        landscape.PaintNearestRidge(canvas, (destinationLandscape ?? landscape).Mode);
        destinationLandscape?.PaintDrifts(canvas, landscape.NearestValley);
        if (isDawning)
        {
            canvas.Restore();
        }

        canvas.Restore();
    }
}
