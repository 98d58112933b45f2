using System.Numerics;
using SkiaSharp;

namespace Lexora.Engine;

/// <summary>Pictures by name: recipes that were added, and every emoji under its own text.</summary>
public static class Pictures
{
    private const float Unit = 100;
    private static readonly Dictionary<string, PicturePart[]> PartsByName = [];
    private static readonly Dictionary<string, (SpriteSheet Sheet, string Name)> Sprites = [];

    /// <summary>Which pictures point the way in which the player reads, and have to be turned round now.</summary>
    public static Func<string, bool> IsMirrored { get; set; } = static _ => false;

    public static void Add(string name, params PicturePart[] parts) => PartsByName[name] = parts;

    /// <summary>Adds art that came from afar. Its name has a slash, and shows nothing as long as the art isn't there.</summary>
    public static void Add(string name, SpriteSheet sheet, string nameThere) => Sprites[name] = (sheet, nameThere);

    public static void Remove(string name) => Sprites.Remove(name);

    /// <summary>The size in which a sprite was drawn.</summary>
    public static Vector2? SizeOf(string name) => SheetOf(name)?.SizeOf(Sprites[name].Name);

    /// <summary>Where a sprite comes from; nowhere, for other pictures.</summary>
    internal static SpriteSheet? SheetOf(string name) => Sprites.GetValueOrDefault(name).Sheet;

    /// <summary>
    /// Draws a picture in the middle of <paramref name="box"/>. An emoji takes the size of a text as high as the box, and a sprite as
    /// much of the box as its own shape allows.
    /// </summary>
    public static void Draw(SKCanvas canvas, string name, SKRect box, SKColor tint)
    {
        if (IsSprite(name))
        {
            if (SheetOf(name)?.Find(Sprites[name].Name) is { } sprite)
            {
                // Down to half its size a sprite looks as good without smaller copies, and is drawn many times quicker.
                const float LeastPlain = 0.45f;
                var place = box.AspectFit(new(sprite.Width, sprite.Height));
                var isPlain = canvas.TotalMatrix.ScaleX * place.Width > LeastPlain * sprite.Width;
                canvas.DrawImage(
                    sprite,
                    place,
                    new SKSamplingOptions(SKFilterMode.Linear, isPlain ? SKMipmapMode.None : SKMipmapMode.Linear)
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
            // In the middle of the box is its ink.
            emoji.Draw(canvas, Emoji.PlaceAt(-Unit * emoji.InkBounds.MidX, -Unit * emoji.InkBounds.MidY, Unit));
        }

        canvas.Restore();
    }

    /// <summary>Looks at an emoji ahead of the frame that first shows it, which would be late otherwise.</summary>
    public static void Prepare(string name)
    {
        if (!IsSprite(name) && PartsOf(name) == null)
        {
            _ = Emoji.Find(name)?.InkBounds;
        }
    }

    /// <summary>How far the ink reaches when a picture is drawn into <paramref name="box"/>.</summary>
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

    /// <summary>The parts of a picture; none for an emoji.</summary>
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
