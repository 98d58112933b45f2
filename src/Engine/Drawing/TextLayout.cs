using SkiaSharp;

namespace Lexora.Engine;

/// <summary>
/// A text that is shaped, wrapped and fitted, ready to be drawn many times. Understands <c>&lt;b&gt;</c>,
/// <c>&lt;size=40&gt;</c>, <c>&lt;size=120%&gt;</c>, <c>&lt;color=#F28C74&gt;</c> and <c>&lt;link=target&gt;</c>. All
/// coordinates count from the upper left corner of its box.
/// </summary>
public sealed partial class TextLayout
{
    private const int MaxCacheSize = 1000;
    private static readonly Dictionary<(string, TextStyle, SKSize), TextLayout> Cache = [];

    /// <summary>Held by whoever works with the text package.</summary>
    internal static readonly Lock ShapingLock = new();

    private readonly TextStyle style;
    private readonly float size;
    private readonly List<(SKTextBlob Glyphs, Fill Fill, float Baseline)> runs = [];
    private readonly List<(Emoji Emoji, SKRect Place)> emoji = [];

    static TextLayout() => Typefaces.Install();

    /// <summary>The layout of <paramref name="text"/> in a box; equal requests share one, from whatever thread they come.</summary>
    public static TextLayout GetOrCreate(string text, TextStyle style, SKSize box)
    {
        using var turn = ShapingLock.EnterScope();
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

    /// <summary>Width and height that <paramref name="text"/> takes in a box of at most this width.</summary>
    public static SKSize Measure(string text, TextStyle style, float width = float.PositiveInfinity) =>
        text.Length == 0 ? SKSize.Empty : GetOrCreate(text, style, new(width, float.PositiveInfinity)).Size;

    /// <summary>Width and height of the lines.</summary>
    public SKSize Size { get; }

    /// <summary>How far below the top of the lines the letters of the first one stand.</summary>
    public float Baseline { get; private set; }

    /// <summary>The size of its letters, after all that it took to fit.</summary>
    public float FontSize => size;

    public IReadOnlyList<TextLink> Links { get; }

    /// <summary>How far the ink may reach, outline and shadow included.</summary>
    public SKRect Bounds { get; }

    /// <summary>Draws the text with the upper left corner of its box at <paramref name="x"/>, <paramref name="y"/>.</summary>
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

    /// <summary>Draws the letters alone, as <paramref name="paint"/> has them.</summary>
    public void Draw(SKCanvas canvas, float x, float y, SKPaint paint)
    {
        foreach (var run in runs)
        {
            canvas.DrawText(run.Glyphs, x, y, paint);
        }

        // As a blurred shadow, a picture would be a rectangle.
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
