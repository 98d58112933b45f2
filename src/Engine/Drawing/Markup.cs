using System.Text.RegularExpressions;
using SkiaSharp;
using Topten.RichTextKit;

namespace Lexora.Engine;

/// <summary>Splits a text at its tags into pieces that look alike. What is no known tag stays in the text.</summary>
internal static partial class Markup
{
    /// <summary>A piece as the text package keeps it, with what the package does not know.</summary>
    public sealed class Piece : Style
    {
        public SKColor? Color;
        public string? Link;

        /// <summary>What is drawn in place of its letter.</summary>
        public Emoji? Emoji;
        public float EmojiSize;
    }

    /// <summary>Keeps the room for something that is no letter.</summary>
    private const string Placeholder = "\uFFFC";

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
            foreach (var stretch in Build(text[start..tag.Index]))
            {
                yield return stretch;
            }

            start = tag.Index + tag.Length;
            if (!tag.Groups["close"].Success)
            {
                open.Add(tag);
            }
            else if (
                open.FindLastIndex(one => one.Groups["name"].Value == tag.Groups["name"].Value) is >= 0 and var last
            )
            {
                open.RemoveAt(last);
            }
        }

        foreach (var stretch in Build(text[start..]))
        {
            yield return stretch;
        }

        IEnumerable<(string, Piece)> Build(string part) =>
            Emoji
                .Split(part)
                .SelectMany(piece =>
                    piece.Emoji is { } emoji
                        ? [(Placeholder, BuildEmoji(emoji))]
                        : script.Split(piece.Text).Select(stretch => (stretch.Text, BuildPiece(stretch.Script)))
                );

        Piece BuildEmoji(Emoji emoji)
        {
            var piece = BuildPiece(Script.General);
            (piece.Emoji, piece.EmojiSize) = (emoji, piece.FontSize);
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
                LetterSpacing = face.Joined ? 0 : style.Spacing * size,
            };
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
