using System.Buffers;
using System.Text;
using System.Text.RegularExpressions;
using SkiaSharp;
using Topten.RichTextKit;

namespace Lexora.Engine;

public sealed partial class TextLayout
{
    /// <summary>
    /// Minimum font size when fitting a text. Smaller text is unreadable, and without this limit, fitting would never
    /// end for a box without any space.
    /// </summary>
    private const float MinFontSize = 8;

    /// <summary>
    /// Tolerance when comparing widths, so that a text fits a box of exactly its own width. The sum of letter widths
    /// depends on the order in which they are added.
    /// </summary>
    private const float Tolerance = 0.1f;

    /// <summary>
    /// Accented capitals, which would touch the line above. Texts that contain them use <see
    /// cref="AccentedLineHeight"/>.
    /// </summary>
    private static readonly SearchValues<char> AccentedCapitals = SearchValues.Create("ÀÁÂÃÄÅÈÉÊËÌÍÎÏÑÒÓÔÕÖÙÚÛÜÝŸ");
    private const float AccentedLineHeight = 1.14f;

    private readonly bool hasAccentedCapitals;

    private TextLayout(string text, TextStyle style, SKSize box)
    {
        this.style = style;
        text = ReplaceLoneSurrogates(text);
        var script = Script.ForText(text);

        // Ignore accented capitals in the first word, because there is no line above it that they could touch.
        hasAccentedCapitals =
            script.Distance == 0
            && text.AsSpan(Math.Max(0, text.AsSpan().IndexOfAny(" \n-"))).ContainsAny(AccentedCapitals);
        (var block, size, var squeeze) = Fit(text, script, box);
        if (style.IsBalanced && block.Lines.Count > 1)
        {
            var sentences = Shape(SentenceEnd().Replace(text, "\n"), script, size, box.Width);
            sentences.MaxWidth = block.MaxWidth;
            block = sentences.Lines.Count > block.Lines.Count ? block : sentences;
            BalanceParagraphs(block);
        }

        var lineHeight = size * style.LineHeight;
        Size = new(WidthOf(block) * squeeze, size * HeightOf(block.Lines.Count, script));

        var links = new Dictionary<string, List<SKRect>>();
        var top = AlignmentOffset(box.Height - Size.Height, 0.5f);
        Baseline = lineHeight / 2 + script.Baseline * size;
        foreach (var line in block.Lines)
        {
            var (inkLeft, width) = Extent(line);
            var left = AlignmentOffset(box.Width - width * squeeze, (int)style.Align / 2f) - inkLeft * squeeze;
            var baseline = top + lineHeight / 2 + script.Baseline * size;
            foreach (var run in Visible(line))
            {
                var piece = (Markup.Piece)run.Style;
                if (piece.Emoji is { } picture)
                {
                    emoji.Add(
                        (picture, Emoji.PlaceAt(left + run.XCoord * squeeze, baseline, piece.EmojiSize, squeeze))
                    );
                }
                else if (Glyphs(run, squeeze, left, baseline) is { } glyphs)
                {
                    runs.Add((glyphs, piece.Color ?? style.Fill, baseline));
                }

                if (piece.Link != null)
                {
                    links.TryAdd(piece.Link, []);
                    links[piece.Link]
                        .Add(SKRect.Create(left + run.XCoord * squeeze, top, run.Width * squeeze, lineHeight));
                }
            }

            top += size * Distance(script);
        }

        Links = [.. links.Select(link => new TextLink(link.Key, link.Value))];
        var letters = runs.Select(static run => run.Glyphs.Bounds)
            .Concat(emoji.Select(static emoji => emoji.Place))
            .DefaultIfEmpty()
            .Aggregate(SKRect.Union);
        Bounds = style.Shadow.Around(SKRect.Inflate(letters, style.Outline.Width, style.Outline.Width));
    }

    /// <summary>
    /// Replaces lone surrogates by U+FFFD. The text package would combine them with the following character.
    /// </summary>
    private static string ReplaceLoneSurrogates(string text) =>
        text.Any(char.IsSurrogate) ? Encoding.UTF8.GetString(Encoding.UTF8.GetBytes(text)) : text;

    /// <summary>
    /// Returns the glyphs of a run, positioned on the given baseline instead of the one that the text package
    /// calculated.
    /// </summary>
    private static SKTextBlob? Glyphs(FontRun run, float squeeze, float left, float baseline)
    {
        var drop = baseline - run.Line.YCoord - run.Line.BaseLine;
        var positions = new SKPoint[run.Glyphs.Length];
        for (var i = 0; i < positions.Length; i++)
        {
            var position = run.GlyphPositions[i];
            positions[i] = new(left + position.X * squeeze, position.Y + drop);
        }

        using var font = new SKFont(run.Typeface, run.Style.FontSize, squeeze)
        {
            Subpixel = true,
            Hinting = SKFontHinting.None,
        };
        using var builder = new SKTextBlobBuilder();
        builder.AddPositionedRun(run.Glyphs.AsSpan(), font, positions);
        return builder.Build();
    }

    /// <summary>
    /// Finds the first font size at which the text fits. Each size is tried with narrowed letters before the next
    /// smaller one.
    /// </summary>
    private (TextBlock Block, float Size, float Squeeze) Fit(string text, Script script, SKSize box)
    {
        var minSqueeze = style.SmallerSizes?.Squeeze ?? 1;
        foreach (var size in Sizes())
        {
            var block = Shape(text, script, size, box.Width);
            if (style.SmallerSizes == null || Fits(block, size, 1))
            {
                return (block, size, 1);
            }

            block.MaxWidth /= minSqueeze;
            var squeeze = Math.Clamp(box.Width / Math.Max(1, WidthOf(block)), 0.01f, 1);
            if (Fits(block, size, Math.Max(squeeze, minSqueeze)) || size < MinFontSize)
            {
                return (block, size, squeeze);
            }
        }

        throw new InvalidOperationException("Unreachable: there is always a smaller font size.");

        bool Fits(TextBlock block, float size, float squeeze) =>
            (style.MaxLines == 0 || block.Lines.Count <= style.MaxLines)
            && size * HeightOf(block.Lines.Count, script) <= box.Height
            && WidthOf(block) * squeeze <= box.Width + Tolerance
            && !block.Lines.Any(BreaksWord);
    }

    [GeneratedRegex("(?<=[.!?।؟]) ")]
    private static partial Regex SentenceEnd();

    /// <summary>
    /// Balances the lines of each paragraph, and fixes them with line breaks, because all paragraphs of a block have the
    /// same maximum width.
    /// </summary>
    private static void BalanceParagraphs(TextBlock block)
    {
        var characters = block.CodePoints.ToArray();
        var breaks = new List<int>();
        for (var start = 0; start < characters.Length; )
        {
            var end = Array.IndexOf(characters, '\n', start) is var index and >= 0 ? index : characters.Length;
            var paragraph = block.Copy(start, end - start);
            if (paragraph.Lines.Count > 1)
            {
                BalanceLines(paragraph);
                breaks.AddRange(paragraph.Lines.SkipLast(1).Select(line => start + line.End));
            }

            start = end + 1;
        }

        // Start with the last line break, so that the other positions stay valid.
        foreach (var position in Enumerable.Reverse(breaks))
        {
            block.InsertText(position, "\n", block.GetStyleAtOffset(position - 1));
        }
    }

    /// <summary>Makes a text as narrow as possible without adding a line.</summary>
    private static void BalanceLines(TextBlock block)
    {
        const float Precision = 10;
        var lines = block.Lines.Count;
        var tooNarrow = 0f;
        var wide = block.MaxWidth!.Value;
        while (wide - tooNarrow > Precision)
        {
            var width = (tooNarrow + wide) / 2;
            block.MaxWidth = width;
            if (block.Lines.Count > lines || block.Lines.Any(BreaksWord))
            {
                tooNarrow = width;
            }
            else
            {
                wide = width;
            }
        }

        block.MaxWidth = wide;
    }

    private TextBlock Shape(string text, Script script, float size, float width)
    {
        var block = new TextBlock
        {
            Alignment = TextAlignment.Left,
            BaseDirection = script == Script.Arabic ? TextDirection.RTL : TextDirection.Auto,
            MaxWidth =
                style.MaxLines == 1 || float.IsInfinity(width) ? null : width + style.LetterSpacing * size + Tolerance,
        };
        foreach (var (part, piece) in Markup.Split(text, style, script, size))
        {
            // Replace zeros by a capital O, because the zero of the Dosis typeface has a dot.
            block.AddText(piece.FontFamily == Script.Latin.Family ? part.Replace('0', 'O') : part, piece);
        }

        return block;
    }

    private IEnumerable<float> Sizes()
    {
        yield return style.Size;
        var sizes = style.SmallerSizes!.Sizes;
        foreach (var size in sizes.Where(size => size < style.Size))
        {
            yield return size;
        }

        // If even the smallest size is too large, keep shrinking the text rather than cutting it off.
        for (var size = sizes[^1] * 0.9f; ; size *= 0.9f)
        {
            yield return size;
        }
    }

    /// <summary>Distance from one baseline to the next, relative to the font size.</summary>
    private float Distance(Script script) =>
        Math.Max(style.LineHeight, hasAccentedCapitals ? AccentedLineHeight : script.Distance);

    private float HeightOf(int lines, Script script) => style.LineHeight + (lines - 1) * Distance(script);

    private static float WidthOf(TextBlock block) =>
        block.Lines.Select(line => Extent(line).Width).DefaultIfEmpty().Max();

    /// <summary>Position and width of a line's visible part, without the spacing after its last letter.</summary>
    private static (float Left, float Width) Extent(TextLine line)
    {
        if (Visible(line).MaxBy(run => run.XCoord + run.Width) is not { } last)
        {
            return default;
        }

        var left = Visible(line).Min(run => run.XCoord);
        return (left, last.XCoord + last.Width - last.Style.LetterSpacing - left);
    }

    private static IEnumerable<FontRun> Visible(TextLine line) =>
        line.Runs.Where(run => run.RunKind == FontRunKind.Normal);

    private static bool BreaksWord(TextLine line)
    {
        var end = line.Runs.MaxBy(run => run.End)!.CodePoints;
        return line.NextLine != null && Rune.IsLetterOrDigit(new(end[end.Length - 1]));
    }

    private static float AlignmentOffset(float room, float part) => float.IsFinite(room) ? room * part : 0;
}
