/*
 * Turns a marked-up string into runs that each have one style. Split cuts the text at its tags and
 * keeps a list of the tags open at that point. The text between two tags is divided first into
 * emoji and other text, then by script, and the style of each resulting run is built from scratch
 * out of the base style and the open tags. An emoji becomes a placeholder character, sized to take
 * up the emoji's width.
 */
using System.Text.RegularExpressions;
using SkiaSharp;
using Topten.RichTextKit;

namespace Lexora.Engine;

/// <summary>Parses markup tags and splits a text into runs of a single style. Unknown tags stay in the text.</summary>
internal static partial class Markup
{
    /// <summary>Style of a text run, with additional properties that the text package doesn't support.</summary>
    public sealed class Piece : Style
    {
        public SKColor? Color;
        public string? Link;

        /// <summary>Emoji that is drawn in place of the run's placeholder.</summary>
        public Emoji? Emoji;
        public float EmojiSize;
    }

    /// <summary>Object replacement character, which reserves the space for an emoji.</summary>
    private const string Placeholder = "\uFFFC";

    /// <summary>
    /// Width at font size 1, so dividing a wanted width by it gives the font size that produces
    /// that width.
    /// </summary>
    private static readonly Lazy<float> PlaceholderWidth = new(static () =>
    {
        using var font = new SKFont(Typefaces.Find(Script.General, (int)SKFontStyleWeight.Bold), 1)
        {
            Subpixel = true,
            LinearMetrics = true,
        };
        return font.MeasureText(Placeholder);
    });

    public static IEnumerable<(string Text, Piece Piece)> Split(string text, TextStyle style, Script script, float size)
    {
        var open = new List<Match>();
        var start = 0;
        foreach (Match tag in Tag().Matches(text))
        {
            // Build is lazy and reads the open tags while it is enumerated, so this loop must
            // finish before the list changes below.
            foreach (var run in Build(text[start..tag.Index]))
            {
                yield return run;
            }

            start = tag.Index + tag.Length;
            if (!tag.Groups["close"].Success)
            {
                // Tags may overlap: in "<b><size=50%>x</b>y", the y is still at half size. A
                // closing tag without an opening one is dropped from the text and has no effect.
                open.Add(tag);
            }
            else if (
                open.FindLastIndex(one => one.Groups["name"].Value == tag.Groups["name"].Value) is >= 0 and var last
            )
            {
                open.RemoveAt(last);
            }
        }

        foreach (var run in Build(text[start..]))
        {
            yield return run;
        }

        IEnumerable<(string, Piece)> Build(string part) =>
            Emoji
                .Split(part)
                .SelectMany(piece =>
                    piece.Emoji is { } emoji
                        ? [(Placeholder, BuildEmoji(emoji))]
                        : script.Split(piece.Text).Select(run => (run.Text, BuildPiece(run.Script)))
                );

        Piece BuildEmoji(Emoji emoji)
        {
            var piece = BuildPiece(Script.General);
            piece.Emoji = emoji;
            // Keep the size before it is changed below. At size 20, the placeholder gets 1.245 ×
            // 20 = 24.9 wide, while the emoji stays at 20.
            piece.EmojiSize = piece.FontSize;
            piece.FontSize *= Emoji.Advance / PlaceholderWidth.Value;
            return piece;
        }

        Piece BuildPiece(Script face)
        {
            var piece = new Piece
            {
                FontFamily = face.Family,
                FontWeight = (int)style.Weight,
                FontSize = size,
                LetterSpacing = face.Joined ? 0 : style.LetterSpacing * size,
            };
            // In opening order, so the innermost of several equal tags wins. A value that can't be
            // parsed matches no case and changes nothing.
            foreach (var tag in open)
            {
                var value = tag.Groups["value"].Value;
                switch (tag.Groups["name"].Value)
                {
                    case "b":
                        piece.FontWeight = (int)SKFontStyleWeight.ExtraBold;
                        break;
                    case "color" when SKColor.TryParse(value, out var color):
                        piece.Color = color;
                        break;
                    case "size" when float.TryParse(value.TrimEnd('%'), out var number):
                        // Both forms start from the base size, so nested sizes don't multiply. A
                        // plain number shrinks along with the text: with a style size of 40 drawn
                        // at 30, "20" gives 15.
                        piece.FontSize = value.EndsWith('%') ? size * number / 100 : size / style.Size * number;
                        break;
                    case "link":
                        piece.Link = value;
                        break;
                }
            }
            return piece;
        }
    }

    [GeneratedRegex("""<(?<close>/)?(?<name>b|color|size|link)(="?(?<value>[^">]*)"?)?>""")]
    private static partial Regex Tag();
}
