using System.Collections.Concurrent;
using System.Globalization;
using System.Text;
using SkiaSharp;
using Topten.RichTextKit;

namespace Lexora.Engine;

/// <summary>
/// An emoji as a picture, as large as the typeface holds it. The build draws those of the game's content, since the systems treat that typeface
/// differently; what comes from afar is drawn when it is first seen.
/// </summary>
public sealed class Emoji
{
    /// <summary>The size of letters at which the typeface holds its pictures, with their width, their height and their rise above the line.</summary>
    private const float Size = 109;
    private const int Width = 136;
    private const int Height = 128;
    private const int Rise = 101;

    /// <summary>The room that an emoji takes in a text of size 1.</summary>
    internal const float Advance = 1.245f;

    /// <summary>Asks for the picture of a sign that could also be a letter.</summary>
    private const char VariationSelector = '\uFE0F';

    /// <summary>Makes a key of the digit before it.</summary>
    private const char Keycap = '\u20E3';

    /// <summary>Typefaces for letters have some faces, but no animals.</summary>
    private const int Fox = 0x1F98A;

    /// <summary>No sign below it is an emoji without being told so.</summary>
    private const char FirstEmojiCharacter = '\u2139';

    private static readonly ConcurrentDictionary<string, Emoji?> Cache = [];

    /// <summary>How much larger than itself a picture is drawn as it is.</summary>
    private const float MaxUpscale = 1.05f;

    private const int MinMipLevel = -2;
    private const int MaxMipLevel = 2;
    private const int MaxMipmaps = 100;

    private static readonly ConcurrentDictionary<(Emoji Emoji, int Step), SKImage> Mipmaps = [];

    private readonly SKImage picture;
    private readonly Lazy<SKRect> ink;

    private Emoji(SKImage picture) => (this.picture, ink) = (picture, new(MeasureInk));

    /// <summary>Where the ink lies in a text of size 1, from the start of its line on.</summary>
    public SKRect InkBounds => ink.Value;

    /// <summary>Whether this machine has a typeface with them.</summary>
    public static bool IsFontAvailable => Script.Emoji.Has(Fox) || SKFontManager.Default.MatchCharacter(Fox) != null;

    /// <summary>The emoji with this text; none when it isn't one. Any thread may ask.</summary>
    public static Emoji? Find(string text)
    {
        if (!Cache.TryGetValue(text, out var emoji))
        {
            using var turn = TextLayout.ShapingLock.EnterScope();
            var picture =
                !IsEmoji(text) ? null
                : File.Exists(PathOf(text)) ? SKImage.FromEncodedData(PathOf(text))
                : Draw(text);
            Cache[text] = emoji = picture != null ? new(picture) : null;
        }

        return emoji;
    }

    /// <summary>The emoji in a text.</summary>
    public static IEnumerable<string> FindAll(string text)
    {
        using var turn = TextLayout.ShapingLock.EnterScope();
        return [.. TextElements(text, 0).Where(IsEmoji)];
    }

    /// <summary>Writes the picture into a folder, from which the game takes it.</summary>
    public void Save(string folder, string text)
    {
        using var file = File.Create(Path.Combine(folder, FileNameOf(text)));
        using var data = picture.Encode(SKEncodedImageFormat.Webp, 100);
        data.SaveTo(file);
    }

    /// <summary>Splits a text into emoji and what is between them.</summary>
    internal static IEnumerable<(string Text, Emoji? Emoji)> Split(string text)
    {
        // Most texts have none. What says that a sign is one may stand behind it.
        var first = text.AsSpan().IndexOfAnyInRange(Keycap, char.MaxValue);
        var (start, place) = (0, Math.Max(0, first - 1));
        foreach (var sign in first < 0 ? [] : TextElements(text, place))
        {
            if (Find(sign) is { } emoji)
            {
                if (place > start)
                {
                    yield return (text[start..place], null);
                }

                yield return (sign, emoji);
                start = place + sign.Length;
            }

            place += sign.Length;
        }

        if (start < text.Length)
        {
            yield return (text[start..], null);
        }
    }

    /// <summary>What people read as one sign each, however many characters it takes.</summary>
    private static IEnumerable<string> TextElements(string text, int start)
    {
        for (var place = start; place < text.Length; )
        {
            var sign = StringInfo.GetNextTextElement(text, place);
            yield return sign;
            place += sign.Length;
        }
    }

    /// <summary>Where the picture lies when it is written from a point of the line on.</summary>
    /// <param name="squeeze">How much narrower it is than usual.</param>
    internal static SKRect PlaceAt(float x, float baseline, float size, float squeeze = 1) =>
        SKRect.Create(x, baseline - (Rise * size / Size), squeeze * Width * size / Size, Height * size / Size);

    internal void Draw(SKCanvas canvas, SKRect place, SKPaint? paint = null)
    {
        // A copy that is about as large as what is seen is drawn many times quicker, and looks better.
        var matrix = canvas.TotalMatrix;
        var scale = MathF.Sqrt((matrix.ScaleX * matrix.ScaleX) + (matrix.SkewY * matrix.SkewY)) * place.Height / Height;
        var step = Math.Clamp((int)MathF.Ceiling(MathF.Log2(scale / MaxUpscale)), MinMipLevel, MaxMipLevel);
        canvas.DrawImage(GetMipmap(step), place, new SKSamplingOptions(SKFilterMode.Linear), paint);
    }

    /// <summary>The picture, so many times twice as large, or half as large.</summary>
    private SKImage GetMipmap(int step)
    {
        if (step == 0)
        {
            return picture;
        }

        if (!Mipmaps.TryGetValue((this, step), out var copy))
        {
            if (Mipmaps.Count >= MaxMipmaps)
            {
                Mipmaps.Clear();
            }

            var scale = MathF.Pow(2, step);
            using var surface = SKSurface.Create(
                new SKImageInfo((int)(scale * Width), (int)(scale * Height), SKColorType.Bgra8888, SKAlphaType.Premul)
            );
            surface.Canvas.DrawImage(
                step > 0 ? picture : GetMipmap(step + 1),
                SKRect.Create(scale * Width, scale * Height),
                step > 0 ? new SKSamplingOptions(SKCubicResampler.Mitchell) : new SKSamplingOptions(SKFilterMode.Linear)
            );
            Mipmaps[(this, step)] = copy = surface.Snapshot();
        }

        return copy;
    }

    private static string PathOf(string text) => Path.Combine(Files.ContentFolder, "emoji", FileNameOf(text));

    /// <summary>The file in which the picture of an emoji lies.</summary>
    public static string FileNameOf(string text) =>
        string.Join('-', text.EnumerateRunes().Select(static rune => $"{rune.Value:x}")) + ".webp";

    /// <summary>Whether a sign is to be shown as an emoji: because it says so, or because it is no letter of any text.</summary>
    private static bool IsEmoji(string text) =>
        text.Length > 0
        && (
            text.Contains(VariationSelector)
            || text.Contains(Keycap)
            || (
                text[0] >= FirstEmojiCharacter
                && Rune.TryGetRuneAt(text, 0, out var rune)
                && !Rune.IsLetter(rune)
                && !Script.All.Any(script => script.Has(rune.Value))
            )
        );

    /// <summary>Draws it with the typeface; none when there it is nothing, or more than one sign.</summary>
    private static SKImage? Draw(string text)
    {
        var block = new TextBlock();
        block.AddText(text, new Style { FontFamily = Script.Emoji.Family, FontSize = Size });
        if (block.MeasuredWidth is 0 or > 1.2f * Width)
        {
            return null;
        }

        using var surface = SKSurface.Create(new SKImageInfo(Width, Height, SKColorType.Bgra8888, SKAlphaType.Premul));
        block.Paint(surface.Canvas, new SKPoint((Width - block.MeasuredWidth) / 2, Rise - block.Lines[0].BaseLine));
        return surface.Snapshot();
    }

    private SKRect MeasureInk()
    {
        const byte Faint = 32;
        using var bitmap = new SKBitmap(new SKImageInfo(Width, Height, SKColorType.Alpha8));
        using (var canvas = new SKCanvas(bitmap))
        {
            canvas.DrawImage(picture, 0, 0, default(SKSamplingOptions));
        }

        var alpha = bitmap.GetPixelSpan();
        var (left, top, right, bottom) = (Width, Height, 0, 0);
        for (var i = 0; i < alpha.Length; i++)
        {
            if (alpha[i] >= Faint)
            {
                var (y, x) = Math.DivRem(i, bitmap.RowBytes);
                (left, top, right, bottom) = (
                    Math.Min(left, x),
                    Math.Min(top, y),
                    Math.Max(right, x + 1),
                    Math.Max(bottom, y + 1)
                );
            }
        }

        return new(left / Size, (top - Rise) / Size, right / Size, (bottom - Rise) / Size);
    }
}
