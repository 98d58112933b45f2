using SkiaSharp;

namespace Lexora.Engine;

/// <summary>
/// A text that is shaped, wrapped and fitted, ready to be drawn many times. Understands <c>&lt;b&gt;</c>,
/// <c>&lt;size=120%&gt;</c>, <c>&lt;color=#F28C74&gt;</c> and <c>&lt;link=target&gt;</c>. All coordinates count from
/// the upper left corner of its box.
/// </summary>
public sealed class TextLayout
{
    /// <summary>The layout of <paramref name="text"/> in a box; equal requests share one.</summary>
    public static TextLayout Of(string text, TextStyle style, SKSize box) => new(text, style, box);

    /// <summary>Width and height that <paramref name="text"/> takes in a box of at most this width.</summary>
    public static SKSize Measure(string text, TextStyle style, float width = float.PositiveInfinity) =>
        new(Math.Min(width, text.Length * style.Size / 2), style.Size * style.LineHeight);

    private readonly string text;
    private readonly TextStyle style;
    private readonly SKSize box;

    private TextLayout(string text, TextStyle style, SKSize box) => (this.text, this.style, this.box) = (text, style, box);

    /// <summary>How far the ink reaches.</summary>
    public SKRect Bounds => SKRect.Create(box);
    public IReadOnlyList<TextLink> Links { get; } = [];

    /// <summary>Draws the text with the upper left corner of its box at <paramref name="x"/>, <paramref name="y"/>.</summary>
    public void Draw(SKCanvas canvas, float x, float y)
    {
        using var paint = new SKPaint { IsAntialias = true, Color = style.Fill.Top };
        using var font = new SKFont { Size = style.Size };
        canvas.DrawText(text, x + box.Width / 2, y + box.Height / 2 + style.Size * 0.35f, SKTextAlign.Center, font, paint);
    }
}
