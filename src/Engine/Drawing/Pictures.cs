using System.Numerics;
using SkiaSharp;

namespace Lexora.Engine;

/// <summary>
/// Finds and draws vector pictures, sprites and emoji by name. The name of an emoji is the emoji itself.
/// </summary>
public static class Pictures
{
    private const float Unit = 100;
    private static readonly Dictionary<string, PicturePart[]> PartsByName = [];
    private static readonly Dictionary<string, (SpriteSheet Sheet, string Name)> Sprites = [];

    /// <summary>
    /// Returns whether a picture must be mirrored, because the game's language is written from right to left.
    /// </summary>
    public static Func<string, bool> IsMirrored { get; set; } = static _ => false;

    public static void Add(string name, params PicturePart[] parts) => PartsByName[name] = parts;

    /// <summary>
    /// Adds a sprite of a downloaded sheet under a name that must contain a slash. If the sprite is removed later,
    /// nothing is drawn for this name.
    /// </summary>
    public static void Add(string name, SpriteSheet sheet, string spriteName) => Sprites[name] = (sheet, spriteName);

    public static void Remove(string name) => Sprites.Remove(name);

    /// <summary>Original size of a sprite; null if there is no such sprite.</summary>
    public static Vector2? SizeOf(string name) => SheetOf(name)?.SizeOf(Sprites[name].Name);

    /// <summary>The sheet of a sprite; null for other pictures.</summary>
    internal static SpriteSheet? SheetOf(string name) => Sprites.GetValueOrDefault(name).Sheet;

    /// <summary>
    /// Draws a picture in the center of <paramref name="box"/>. The font size of an emoji is the length of the box's
    /// shorter side. A sprite keeps its aspect ratio.
    /// </summary>
    public static void Draw(SKCanvas canvas, string name, SKRect box, SKColor tint)
    {
        if (IsSprite(name))
        {
            if (SheetOf(name)?.Find(Sprites[name].Name) is { } sprite)
            {
                // Don't use mipmaps for sprites that are drawn at half their size or larger. They look as good without
                // mipmaps, and are drawn many times faster.
                const float MinScaleWithoutMipmaps = 0.45f;
                var target = box.AspectFit(new(sprite.Width, sprite.Height));
                var canSkipMipmaps = canvas.TotalMatrix.ScaleX * target.Width > MinScaleWithoutMipmaps * sprite.Width;
                canvas.DrawImage(
                    sprite,
                    target,
                    new SKSamplingOptions(SKFilterMode.Linear, canSkipMipmaps ? SKMipmapMode.None : SKMipmapMode.Linear)
                );
            }

            return;
        }

        canvas.Save();
        canvas.Translate(box.MidX, box.MidY);
        canvas.Scale(IsMirrored(name) ? -Scale(box) : Scale(box), Scale(box));
        if (PartsOf(name) is { } parts)
        {
            foreach (var part in parts)
            {
                part.Draw(canvas, tint);
            }
        }
        else if (Emoji.Find(name) is { } emoji)
        {
            // Center the visible pixels, not the bitmap.
            emoji.Draw(canvas, Emoji.PlaceAt(-Unit * emoji.InkBounds.MidX, -Unit * emoji.InkBounds.MidY, Unit));
        }

        canvas.Restore();
    }

    /// <summary>Preloads an emoji, so that the first frame that shows it isn't delayed.</summary>
    public static void Preload(string name)
    {
        if (!IsSprite(name) && PartsOf(name) == null)
        {
            _ = Emoji.Find(name)?.InkBounds;
        }
    }

    /// <summary>The area that is drawn to when a picture fills <paramref name="box"/>.</summary>
    public static SKRect Bounds(string name, SKRect box)
    {
        if (IsSprite(name))
        {
            return box;
        }

        var ink = PartsOf(name) is { } parts
            ? parts.Select(part => part.Bounds).Aggregate(SKRect.Empty, SKRect.Union)
            : new(-Unit, -Unit, Unit, Unit);
        return SKMatrix
            .CreateScaleTranslation(IsMirrored(name) ? -Scale(box) : Scale(box), Scale(box), box.MidX, box.MidY)
            .MapRect(ink);
    }

    private static bool IsSprite(string name) => name.Contains('/');

    /// <summary>The parts of a vector picture; null for an emoji.</summary>
    private static PicturePart[]? PartsOf(string name)
    {
        if (!PartsByName.TryGetValue(name, out var parts) && char.IsAsciiLetter(name[0]))
        {
            Log.Error($"[Pictures] There is no picture \"{name}\"");
            PartsByName[name] = parts = [];
        }

        return parts;
    }

    private static float Scale(SKRect box) => Math.Min(box.Width, box.Height) / Unit;
}
