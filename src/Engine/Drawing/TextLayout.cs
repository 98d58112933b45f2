using SkiaSharp;

namespace Lexora.Engine;

/// <summary>
/// A text that is shaped, wrapped and fitted, and can be drawn many times. Supports the tags <c>&lt;b&gt;</c>,
/// <c>&lt;size=40&gt;</c>, <c>&lt;size=120%&gt;</c>, <c>&lt;color=#F28C74&gt;</c> and <c>&lt;link=target&gt;</c>.
/// Coordinates are relative to the upper left corner of the text's box.
/// </summary>
public sealed partial class TextLayout
{
    private const int MaxCacheSize = 1000;
    private static readonly Dictionary<(string, TextStyle, SKSize), TextLayout> Cache = [];

    /// <summary>Must be held while using the text package, which isn't thread-safe.</summary>
    internal static readonly Lock ShapingLock = new();

    private readonly TextStyle style;
    private readonly float size;
    private readonly List<(SKTextBlob Glyphs, Fill Fill, float Baseline)> runs = [];
    private readonly List<(Emoji Emoji, SKRect Place)> emoji = [];

    static TextLayout() => Typefaces.Install();

    /// <summary>
    /// Returns the layout of <paramref name="text"/> in a box. Equal requests share one layout. Thread-safe.
    /// </summary>
    public static TextLayout GetOrCreate(string text, TextStyle style, SKSize box)
    {
        using var shaping = ShapingLock.EnterScope();
        if (!Cache.TryGetValue((text, style, box), out var layout))
        {
            if (Cache.Count == MaxCacheSize)
            {
                Cache.Clear();
            }

            Cache[(text, style, box)] = layout = new(text, style, box);
        }
        return layout;
    }

    /// <summary>Measures the size of <paramref name="text"/> in a box of the given maximum width.</summary>
    public static SKSize Measure(string text, TextStyle style, float width = float.PositiveInfinity) =>
        text.Length == 0 ? SKSize.Empty : GetOrCreate(text, style, new(width, float.PositiveInfinity)).Size;

    /// <summary>Size of all lines together.</summary>
    public SKSize Size { get; }

    /// <summary>Distance from the top of the first line to its baseline.</summary>
    public float Baseline { get; private set; }

    /// <summary>The font size after fitting.</summary>
    public float FontSize => size;

    public IReadOnlyList<TextLink> Links { get; }

    /// <summary>The area that is drawn to, including outline and shadow.</summary>
    public SKRect Bounds { get; }

    /// <summary>
    /// Draws the text. The upper left corner of its box is at <paramref name="x"/>, <paramref name="y"/>.
    /// </summary>
    public void Draw(SKCanvas canvas, float x, float y)
    {
        using var paint = new SKPaint { IsAntialias = true };
        if (style.Shadow.Color.Alpha > 0)
        {
            paint.Color = style.Shadow.Color;
            paint.MaskFilter = style.Shadow.Blur;
            foreach (var run in runs)
            {
                canvas.DrawText(run.Glyphs, x, y + style.Shadow.Offset, paint);
            }

            paint.MaskFilter = null;
        }
        if (style.Outline.Width > 0)
        {
            paint.Color = style.Outline.Color;
            paint.Style = SKPaintStyle.Stroke;
            paint.StrokeJoin = SKStrokeJoin.Round;
            paint.StrokeWidth = 2 * style.Outline.Width;
            foreach (var run in runs)
            {
                canvas.DrawText(run.Glyphs, x, y, paint);
            }

            paint.Style = SKPaintStyle.Fill;
        }
        foreach (var (glyphs, fill, baseline) in runs)
        {
            fill.Apply(paint, SKRect.Create(x, y + baseline - 0.7f * size, Size.Width, 0.7f * size));
            canvas.DrawText(glyphs, x, y, paint);
        }

        if (emoji.Count > 0)
        {
            style.Fill.Apply(paint, SKRect.Empty);
            DrawEmoji(canvas, x, y, paint);
        }
    }

    /// <summary>Draws the text with <paramref name="paint"/> instead of its own colors, shadow and outline.</summary>
    public void Draw(SKCanvas canvas, float x, float y, SKPaint paint)
    {
        foreach (var run in runs)
        {
            canvas.DrawText(run.Glyphs, x, y, paint);
        }

        // Draw no blurred shadow for emoji, because it would be a rectangle.
        if (paint.MaskFilter == null)
        {
            DrawEmoji(canvas, x, y, paint);
        }
    }

    private void DrawEmoji(SKCanvas canvas, float x, float y, SKPaint paint)
    {
        foreach (var (picture, place) in emoji)
        {
            picture.Draw(canvas, SKRect.Create(x + place.Left, y + place.Top, place.Width, place.Height), paint);
        }
    }
}
