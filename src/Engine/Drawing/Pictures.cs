using System.Collections.Concurrent;
using System.Numerics;
using SkiaSharp;

namespace Lexora.Engine;

/// <summary>Pictures by name: recipes that were added, and every emoji under its own text.</summary>
public static class Pictures
{
    private const float Unit = 100;
    private static readonly TextStyle EmojiStyle = new() { Size = Unit, Lines = 1 };
    private static readonly Dictionary<string, PicturePart[]> Recipes = [];
    private static readonly Dictionary<string, SKImage> Sprites = [];
    private static readonly ConcurrentDictionary<string, SKRect> EmojiInks = [];
    private static readonly Dictionary<string, SKImage> LargeEmojis = [];

    /// <summary>The size at which the typeface of the emoji holds its pictures.</summary>
    private const float LargestGlyph = 109;

    /// <summary>Which pictures point the way in which the player reads, and have to be turned round now.</summary>
    public static Func<string, bool> IsMirrored { get; set; } = static _ => false;

    public static void Add(string name, params PicturePart[] parts) => Recipes[name] = parts;

    /// <summary>Adds art that came from afar. Its name has a slash, and shows nothing as long as the art isn't there.</summary>
    public static void Add(string name, SKImage sprite) => Sprites[name] = sprite;

    public static void Remove(string name) => Sprites.Remove(name);

    /// <summary>The size in which a sprite was drawn.</summary>
    public static Vector2? SizeOf(string name) => Sprites.TryGetValue(name, out var sprite) ? new(sprite.Width, sprite.Height) : null;

    /// <summary>
    /// Draws a picture in the middle of <paramref name="box"/>. An emoji takes the size of a text as high as the box, and a sprite as
    /// much of the box as its own shape allows.
    /// </summary>
    public static void Draw(SKCanvas canvas, string name, SKRect box, SKColor tint)
    {
        if (IsSprite(name))
        {
            if (Sprites.TryGetValue(name, out var sprite))
            {
                // Down to half its size a sprite looks as good without smaller copies, and is drawn many times quicker.
                const float LeastPlain = 0.45f;
                var place = box.AspectFit(new(sprite.Width, sprite.Height));
                var isPlain = canvas.TotalMatrix.ScaleX * place.Width > LeastPlain * sprite.Width;
                canvas.DrawImage(sprite, place, new SKSamplingOptions(SKFilterMode.Linear, isPlain ? SKMipmapMode.None : SKMipmapMode.Linear));
            }

            return;
        }

        canvas.Save();
        canvas.Translate(box.MidX, box.MidY);
        canvas.Scale(IsMirrored(name) ? -Scale(box) : Scale(box), Scale(box));
        if (Recipe(name) is { } parts)
        {
            foreach (var part in parts)
            {
                part.Draw(canvas, tint);
            }
        }
        else
        {
            var (x, y) = (EmojiInk(name).MidX, EmojiInk(name).MidY);
            if (canvas.TotalMatrix.ScaleX * EmojiStyle.Size <= LargestGlyph)
            {
                Emoji(name).Draw(canvas, -x, -y);
            }
            else
            {
                var around = SKRect.Create(-x - Unit, -y - Unit, 2 * Unit, 2 * Unit);
                canvas.DrawImage(LargeEmoji(name), around, new SKSamplingOptions(SKCubicResampler.Mitchell));
            }
        }
        canvas.Restore();
    }

    /// <summary>Looks at an emoji ahead of the frame that first shows it, which would be late otherwise.</summary>
    public static void Prepare(string name)
    {
        if (!IsSprite(name) && Recipe(name) == null)
        {
            EmojiInk(name);
        }
    }

    /// <summary>How far the ink reaches when a picture is drawn into <paramref name="box"/>.</summary>
    public static SKRect Bounds(string name, SKRect box)
    {
        if (IsSprite(name))
        {
            return box;
        }

        var ink = Recipe(name) is { } parts
            ? parts.Select(part => part.Bounds).Aggregate(SKRect.Empty, SKRect.Union)
            : new(-Unit, -Unit, Unit, Unit);
        return SKMatrix.CreateScaleTranslation(IsMirrored(name) ? -Scale(box) : Scale(box), Scale(box), box.MidX, box.MidY).MapRect(ink);
    }

    /// <summary>
    /// Where the ink of an emoji lies in a text of size 1, from its middle on. Emoji lie anywhere in their glyph, so that only a look at
    /// the ink tells. Any thread may ask.
    /// </summary>
    public static SKRect InkOf(string emoji) => SKMatrix.CreateScale(1 / Unit, 1 / Unit).MapRect(EmojiInk(emoji));

    private static bool IsSprite(string name) => name.Contains('/');

    /// <summary>The parts of a picture; none for an emoji.</summary>
    private static PicturePart[]? Recipe(string name)
    {
        if (!Recipes.TryGetValue(name, out var parts) && char.IsAsciiLetter(name[0]))
        {
            Log.Error($"[Pictures] There is no picture \"{name}\"");
            Recipes[name] = parts = [];
        }

        return parts;
    }

    private static float Scale(SKRect box) => Math.Min(box.Width, box.Height) / Unit;

    private static TextLayout Emoji(string name) => TextLayout.Of(name, EmojiStyle, default);

    /// <summary>Beyond the size that the typeface holds, the glyph is enlarged as a picture: drawn as text, it shows its pixels.</summary>
    private static SKImage LargeEmoji(string name)
    {
        if (!LargeEmojis.TryGetValue(name, out var image))
        {
            var scale = LargestGlyph / EmojiStyle.Size;
            var size = (int)MathF.Ceiling(2 * Unit * scale);
            using var surface = SKSurface.Create(new SKImageInfo(size, size, SKColorType.Bgra8888, SKAlphaType.Premul));
            surface.Canvas.Scale(scale);
            Emoji(name).Draw(surface.Canvas, Unit, Unit);
            LargeEmojis[name] = image = surface.Snapshot();
        }

        return image;
    }

    private static SKRect EmojiInk(string name)
    {
        if (EmojiInks.TryGetValue(name, out var ink))
        {
            return ink;
        }

        const int Size = (int)(2 * Unit);
        using var bitmap = new SKBitmap(new SKImageInfo(Size, Size, SKColorType.Alpha8));
        using var canvas = new SKCanvas(bitmap);
        Emoji(name).Draw(canvas, Unit, Unit);
        var alpha = bitmap.GetPixelSpan();
        var (left, top, right, bottom) = (Size, Size, 0, 0);
        for (var i = 0; i < alpha.Length; i++)
        {
            if (alpha[i] < 32)
            {
                continue;
            }

            var (y, x) = Math.DivRem(i, bitmap.RowBytes);
            (left, top, right, bottom) = (Math.Min(left, x), Math.Min(top, y), Math.Max(right, x + 1), Math.Max(bottom, y + 1));
        }

        return EmojiInks[name] = new(left - Unit, top - Unit, right - Unit, bottom - Unit);
    }
}
