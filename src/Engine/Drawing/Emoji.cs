using System.Collections.Concurrent;
using System.Globalization;
using System.Text;
using SkiaSharp;
using Topten.RichTextKit;

namespace Lexora.Engine;

/// <summary>
/// An emoji as a bitmap, in the size stored in the typeface. The build draws the emoji of the shipped content, because
/// operating systems render this typeface differently. Emoji in remote texts are drawn at first use.
/// </summary>
public sealed class Emoji
{
    /// <summary>Font size at which the typeface stores its bitmaps.</summary>
    private const float Size = 109;

    /// <summary>Width of the stored bitmaps in pixels.</summary>
    private const int Width = 136;
    private const int Height = 128;

    /// <summary>Height of the stored bitmaps above the baseline, in pixels.</summary>
    private const int Rise = 101;

    /// <summary>Advance width of an emoji at font size 1.</summary>
    internal const float Advance = 1.245f;

    /// <summary>
    /// Unicode variation selector. After a character that can be shown as text or as an emoji, it selects the emoji.
    /// </summary>
    private const char VariationSelector = '\uFE0F';

    /// <summary>Character that turns the digit before it into a keycap emoji.</summary>
    private const char Keycap = '\u20E3';

    /// <summary>
    /// A fox, to test whether a typeface has emoji. Some text typefaces contain smileys, but no animals.
    /// </summary>
    private const int Fox = 0x1F98A;

    /// <summary>The first character that is an emoji without a variation selector.</summary>
    private const char FirstEmojiCharacter = '\u2139';

    private static readonly ConcurrentDictionary<string, Emoji?> Cache = [];

    /// <summary>How far a bitmap may be enlarged before the next larger copy is used.</summary>
    private const float MaxUpscale = 1.05f;

    private const int MinMipLevel = -2;
    private const int MaxMipLevel = 2;
    private const int MaxMipmaps = 100;

    private static readonly ConcurrentDictionary<(Emoji Emoji, int Step), SKImage> Mipmaps = [];

    private readonly SKImage picture;
    private readonly Lazy<SKRect> ink;

    private Emoji(SKImage picture) => (this.picture, ink) = (picture, new(MeasureInk));

    /// <summary>Bounds of the visible pixels at font size 1, relative to the start of the baseline.</summary>
    public SKRect InkBounds => ink.Value;

    /// <summary>Whether this machine has an emoji typeface.</summary>
    public static bool IsFontAvailable => Script.Emoji.Has(Fox) || SKFontManager.Default.MatchCharacter(Fox) != null;

    /// <summary>Returns the emoji for a text, or null if the text isn't an emoji. Thread-safe.</summary>
    public static Emoji? Find(string text)
    {
        if (!Cache.TryGetValue(text, out var emoji))
        {
            using var shaping = TextLayout.ShapingLock.EnterScope();
            var picture =
                !IsEmoji(text) ? null
                : File.Exists(PathOf(text)) ? SKImage.FromEncodedData(PathOf(text))
                : Draw(text);
            Cache[text] = emoji = picture != null ? new(picture) : null;
        }

        return emoji;
    }

    /// <summary>Finds all emoji in a text.</summary>
    public static IEnumerable<string> FindAll(string text)
    {
        using var shaping = TextLayout.ShapingLock.EnterScope();
        return [.. TextElements(text, 0).Where(IsEmoji)];
    }

    /// <summary>Saves the bitmap to a folder, under the file name by which the game finds it.</summary>
    public void Save(string folder, string text)
    {
        using var file = File.Create(Path.Combine(folder, FileNameOf(text)));
        using var data = picture.Encode(SKEncodedImageFormat.Webp, 100);
        data.SaveTo(file);
    }

    /// <summary>Splits a text into emoji and the text between them.</summary>
    internal static IEnumerable<(string Text, Emoji? Emoji)> Split(string text)
    {
        // Most texts have no emoji, so first search for any character that could belong to one. Start splitting one
        // character before it, because an emoji can start with a normal character, such as the digit of a keycap.
        var first = text.AsSpan().IndexOfAnyInRange(Keycap, char.MaxValue);
        var start = 0;
        var position = Math.Max(0, first - 1);
        foreach (var element in first < 0 ? [] : TextElements(text, position))
        {
            if (Find(element) is { } emoji)
            {
                if (position > start)
                {
                    yield return (text[start..position], null);
                }

                yield return (element, emoji);
                start = position + element.Length;
            }

            position += element.Length;
        }

        if (start < text.Length)
        {
            yield return (text[start..], null);
        }
    }

    /// <summary>Splits a text into characters as people count them (grapheme clusters).</summary>
    private static IEnumerable<string> TextElements(string text, int start)
    {
        for (var position = start; position < text.Length; )
        {
            var element = StringInfo.GetNextTextElement(text, position);
            yield return element;
            position += element.Length;
        }
    }

    /// <summary>Bounds of the bitmap when the emoji is written at a position on the baseline.</summary>
    /// <param name="squeeze">Horizontal scale; less than 1 is narrower than normal.</param>
    internal static SKRect PlaceAt(float x, float baseline, float size, float squeeze = 1) =>
        SKRect.Create(x, baseline - (Rise * size / Size), squeeze * Width * size / Size, Height * size / Size);

    internal void Draw(SKCanvas canvas, SKRect target, SKPaint? paint = null)
    {
        // Draw a copy of about the visible size. This is many times faster than scaling the original, and looks better.
        var matrix = canvas.TotalMatrix;
        var scale =
            MathF.Sqrt((matrix.ScaleX * matrix.ScaleX) + (matrix.SkewY * matrix.SkewY)) * target.Height / Height;
        var step = Math.Clamp((int)MathF.Ceiling(MathF.Log2(scale / MaxUpscale)), MinMipLevel, MaxMipLevel);
        canvas.DrawImage(GetMipmap(step), target, new SKSamplingOptions(SKFilterMode.Linear), paint);
    }

    /// <summary>The bitmap scaled by 2 to the power of <paramref name="step"/>.</summary>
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

    /// <summary>File name of an emoji's bitmap.</summary>
    public static string FileNameOf(string text) =>
        string.Join('-', text.EnumerateRunes().Select(static rune => $"{rune.Value:x}")) + ".webp";

    /// <summary>
    /// Whether a character is shown as an emoji: it is marked as one, or no text typeface contains it.
    /// </summary>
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

    /// <summary>
    /// Draws an emoji with the typeface. Returns null if the typeface can't show it as a single character.
    /// </summary>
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
        const byte MinVisibleAlpha = 32;
        using var bitmap = new SKBitmap(new SKImageInfo(Width, Height, SKColorType.Alpha8));
        using (var canvas = new SKCanvas(bitmap))
        {
            canvas.DrawImage(picture, 0, 0, default(SKSamplingOptions));
        }

        var alpha = bitmap.GetPixelSpan();
        var left = Width;
        var top = Height;
        var right = 0;
        var bottom = 0;
        for (var i = 0; i < alpha.Length; i++)
        {
            if (alpha[i] >= MinVisibleAlpha)
            {
                var (y, x) = Math.DivRem(i, bitmap.RowBytes);
                left = Math.Min(left, x);
                top = Math.Min(top, y);
                right = Math.Max(right, x + 1);
                bottom = Math.Max(bottom, y + 1);
            }
        }

        return new(left / Size, (top - Rise) / Size, right / Size, (bottom - Rise) / Size);
    }
}
