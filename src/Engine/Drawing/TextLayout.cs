using System.Text;
using SkiaSharp;
using Topten.RichTextKit;

namespace Lexora.Engine;

/// <summary>
/// A text that is shaped, wrapped and fitted, ready to be drawn many times. Understands <c>&lt;b&gt;</c>,
/// <c>&lt;size=40&gt;</c>, <c>&lt;size=120%&gt;</c>, <c>&lt;color=#F28C74&gt;</c> and <c>&lt;link=target&gt;</c>. All
/// coordinates count from the upper left corner of its box.
/// </summary>
public sealed class TextLayout
{
    private const int Kept = 1000;
    private const float Smallest = 8;
    private static readonly Dictionary<(string, TextStyle, SKSize), TextLayout> Cache = [];

    private readonly TextStyle style;
    private readonly float size;
    private readonly List<(SKTextBlob Glyphs, Fill Fill, float Baseline)> runs = [];

    static TextLayout() => Typefaces.Install();

    /// <summary>The layout of <paramref name="text"/> in a box; equal requests share one.</summary>
    public static TextLayout Of(string text, TextStyle style, SKSize box)
    {
        if (!Cache.TryGetValue((text, style, box), out var layout))
        {
            if (Cache.Count == Kept)
            {
                Cache.Clear();
            }

            Cache[(text, style, box)] = layout = new(text, style, box);
        }
        return layout;
    }

    /// <summary>Width and height that <paramref name="text"/> takes in a box of at most this width.</summary>
    public static SKSize Measure(string text, TextStyle style, float width = float.PositiveInfinity) =>
        text.Length == 0 ? SKSize.Empty : Of(text, style, new(width, float.PositiveInfinity)).Size;

    private TextLayout(string text, TextStyle style, SKSize box)
    {
        this.style = style;
        var script = Script.Of(text);
        (var block, size, var squeeze) = Fit(text, script, box);
        var lines = block.Lines.Select(line => (line.Runs, Extent: Extent(line))).ToList();
        var height = size * style.LineHeight;
        Size = new(lines.Select(line => line.Extent.Width).DefaultIfEmpty().Max() * squeeze, lines.Count * height);

        var links = new Dictionary<Markup.Piece, List<SKRect>>();
        var top = Lead(box.Height - Size.Height, style.Vertical);
        foreach (var (lineRuns, extent) in lines)
        {
            var left = Lead(box.Width - extent.Width * squeeze, (int)style.Align / 2f) - extent.Left * squeeze;
            var baseline = top + height / 2 + script.Baseline * size;
            foreach (var run in lineRuns.Where(run => run.RunKind == FontRunKind.Normal))
            {
                var piece = (Markup.Piece)run.Style;
                using var font = new SKFont(run.Typeface, piece.FontSize, squeeze) { Subpixel = true, Hinting = SKFontHinting.None };
                using var builder = new SKTextBlobBuilder();
                var positions = new SKPoint[run.Glyphs.Length];
                for (var i = 0; i < positions.Length; i++)
                {
                    var position = run.GlyphPositions[i];
                    positions[i] = new(left + position.X * squeeze, baseline + position.Y - run.Line.YCoord - run.Line.BaseLine);
                }
                builder.AddPositionedRun(run.Glyphs.AsSpan(), font, positions);
                if (builder.Build() is { } glyphs)
                {
                    runs.Add((glyphs, piece.Colour ?? style.Fill, baseline));
                }

                if (piece.Link != null)
                {
                    if (!links.TryGetValue(piece, out var areas))
                    {
                        links[piece] = areas = [];
                    }

                    areas.Add(SKRect.Create(left + run.XCoord * squeeze, top, run.Width * squeeze, height));
                }
            }
            top += height;
        }
        Links = [.. links.Select(link => new TextLink(link.Key.Link!, link.Value))];
    }

    /// <summary>Width and height of the lines.</summary>
    public SKSize Size { get; }
    public IReadOnlyList<TextLink> Links { get; }

    /// <summary>How far the ink may reach, outline and shadow included.</summary>
    public SKRect Bounds
    {
        get
        {
            var bounds = runs.Count == 0 ? SKRect.Empty : runs.Select(run => run.Glyphs.Bounds).Aggregate(SKRect.Union);
            bounds.Inflate(style.Outline.Width, style.Outline.Width);
            return style.Shadow.Around(bounds);
        }
    }

    /// <summary>Draws the text with the upper left corner of its box at <paramref name="x"/>, <paramref name="y"/>.</summary>
    public void Draw(SKCanvas canvas, float x, float y)
    {
        using var paint = new SKPaint { IsAntialias = true };
        if (style.Shadow.Colour.Alpha > 0)
        {
            paint.Color = style.Shadow.Colour;
            paint.MaskFilter = style.Shadow.Blur;
            foreach (var run in runs)
            {
                canvas.DrawText(run.Glyphs, x, y + style.Shadow.Offset, paint);
            }

            paint.MaskFilter = null;
        }
        if (style.Outline.Width > 0)
        {
            paint.Color = style.Outline.Colour;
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
    }

    private (TextBlock Block, float Size, float Squeeze) Fit(string text, Script script, SKSize box)
    {
        var steps = style.Steps;
        var least = steps?.Squeeze ?? 1;
        foreach (var size in Sizes())
        {
            var block = new TextBlock
            {
                Alignment = TextAlignment.Left,
                BaseDirection = script == Script.Arabic ? TextDirection.RTL : TextDirection.Auto,
            };
            if (style.Lines != 1 && float.IsFinite(box.Width))
            {
                block.MaxWidth = box.Width + style.Spacing * size;
            }
            // The zero of the Latin face has a dot, its capital O is a plain zero.
            foreach (var (part, piece) in Markup.Split(text, style, script, size))
            {
                block.AddText(script == Script.Latin ? part.Replace('0', 'O') : part, piece);
            }

            if (steps == null || Fits(block, size, 1))
            {
                return (block, size, 1);
            }

            block.MaxWidth /= least;
            var squeeze = Math.Min(1, box.Width / block.Lines.Max(line => Extent(line).Width));
            if (Fits(block, size, Math.Max(squeeze, least)) || size < Smallest)
            {
                return (block, size, squeeze);
            }
        }
        throw new InvalidOperationException("The sizes never end.");

        bool Fits(TextBlock block, float size, float squeeze) =>
            (style.Lines == 0 || block.Lines.Count <= style.Lines)
            && block.Lines.Count * size * style.LineHeight <= box.Height
            && block.Lines.All(line => Extent(line).Width * squeeze <= box.Width + 0.1f && !BreaksWord(line));
    }

    private IEnumerable<float> Sizes()
    {
        yield return style.Size;
        var sizes = style.Steps!.Sizes;
        foreach (var size in sizes.Where(size => size < style.Size))
        {
            yield return size;
        }
        // A text longer than any of them goes on shrinking rather than losing letters.
        for (var size = sizes[^1] * 0.9f; ; size *= 0.9f)
        {
            yield return size;
        }
    }

    /// <summary>Where the ink of a line begins and how wide it is, without the spacing after its last letter.</summary>
    private static (float Left, float Width) Extent(TextLine line)
    {
        var runs = line.Runs.Where(run => run.RunKind == FontRunKind.Normal).ToList();
        if (runs.Count == 0)
        {
            return default;
        }

        var left = runs.Min(run => run.XCoord);
        var last = runs.MaxBy(run => run.XCoord + run.Width)!;
        return (left, last.XCoord + last.Width - last.Style.LetterSpacing - left);
    }

    private static bool BreaksWord(TextLine line)
    {
        var end = line.Runs.MaxBy(run => run.End)!.CodePoints;
        return line.NextLine != null && Rune.IsLetterOrDigit(new(end[end.Length - 1]));
    }

    private static float Lead(float room, float part) => float.IsFinite(room) ? room * part : 0;
}
