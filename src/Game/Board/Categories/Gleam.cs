/*
 * Draws a slanted band of light that crosses a rounded surface as Way runs from 0 to 1. An
 * animation drives it through the Passing channel, and Draw derives the band's place from Way
 * alone.
 */
namespace Lexora.Categories;

/// <summary>A light that passes once over a glazed surface.</summary>
internal sealed class Gleam : Graphic
{
    private const float HalfWidth = 110;
    private const float Slant = -0.35f;
    private static readonly Fill Rise = new(SKColors.White.Fade(0), SKColors.White.Fade(0.5f), Across: true);
    /// <summary>
    /// Mirrors Rise, and must stay below it, because static fields are initialized in textual
    /// order.
    /// </summary>
    private static readonly Fill Fall = new(Rise.To, Rise.From, Across: true);

    public static readonly Channel Passing = Channel.Of<Gleam>(
        "way",
        static gleam => gleam.Way,
        static (gleam, value) => gleam.Way = value
    );

    private float way;

    /// <summary>How far the light has come; at both ends there is none.</summary>
    public float Way
    {
        get => way;
        set => Set(ref way, value);
    }

    public Corners Corner { get; init; }

    protected override void Draw(SKCanvas canvas, SKRect box)
    {
        if (way is <= 0 or >= 1)
        {
            return;
        }

        using var surface = Corner.Round(box);
        using var paint = new SKPaint();
        canvas.Save();
        // Clips before skewing, so that the band slants but the rounded outline doesn't.
        canvas.ClipRoundRect(surface, antialias: true);
        canvas.Skew(Slant, 0);
        // Half the band plus half the sideways shift of the skew over the box's height. A height
        // of 100 gives 110 + 17.5 = 127.5.
        var reach = HalfWidth - Slant * box.Height / 2;
        var middle = box.Left - reach + (box.Width + 2 * reach) * way;
        foreach (var (fill, left) in (ReadOnlySpan<(Fill, float)>)[(Rise, middle - HalfWidth), (Fall, middle)])
        {
            var part = new SKRect(left, box.Top, left + HalfWidth, box.Bottom);
            fill.Apply(paint, part);
            canvas.DrawRect(part, paint);
        }

        canvas.Restore();
    }
}
