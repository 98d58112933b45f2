/*
 * Paints a slanted highlight, clipped to a rounded surface, at a place that depends only on
 * Progress. The category strips animate it with tracks on ProgressChannel that run from 0 to 1, so
 * nothing is left on the surface after the sweep.
 */
namespace Lexora.Categories;

/// <summary>A highlight that sweeps across a surface once.</summary>
internal sealed class ShineEffect : Graphic
{
    private const float HalfWidth = 110;
    private const float Slant = -0.35f;
    private static readonly Fill Rise = new(SKColors.White.Fade(0), SKColors.White.Fade(0.5f), IsHorizontal: true);
    /// <summary>
    /// Reverses Rise, so the two halves meet at their brightest edge. Reads Rise during static
    /// initialization and therefore has to follow it.
    /// </summary>
    private static readonly Fill Fall = new(Rise.To, Rise.From, IsHorizontal: true);

    public static readonly Channel ProgressChannel = Channel.Of<ShineEffect>(
        "way",
        static shine => shine.Progress,
        static (shine, value) => shine.Progress = value
    );

    private float progress;

    /// <summary>Progress of the sweep from 0 to 1. The highlight is invisible at both ends.</summary>
    public float Progress
    {
        get => progress;
        set => Set(ref progress, value);
    }

    public CornerRadius Corner { get; init; }

    protected override void Draw(SKCanvas canvas, SKRect box)
    {
        if (progress is <= 0 or >= 1)
        {
            return;
        }

        using var surface = Corner.ToRoundRect(box);
        using var paint = new SKPaint();
        canvas.Save();
        canvas.ClipRoundRect(surface, antialias: true);
        canvas.Skew(Slant, 0);
        var reach = HalfWidth - Slant * box.Height / 2;
        // Center of the highlight, which travels from reach before the left edge to reach beyond
        // the right one. With a width of 980 and a reach of 127.5, progress 0.5 puts it 490 from
        // the left edge.
        var middle = box.Left - reach + (box.Width + 2 * reach) * progress;
        foreach (var (fill, left) in (ReadOnlySpan<(Fill, float)>)[(Rise, middle - HalfWidth), (Fall, middle)])
        {
            var part = new SKRect(left, box.Top, left + HalfWidth, box.Bottom);
            fill.Apply(paint, part);
            canvas.DrawRect(part, paint);
        }

        canvas.Restore();
    }
}
