using System.Numerics;
using SkiaSharp;

namespace Lexora.Engine;

/// <summary>
/// Sprites in a single downloaded picture. The decoded picture is many times larger than its file, so it is only kept
/// in memory while one of the sprites is visible.
/// </summary>
public sealed class SpriteSheet
{
    /// <summary>Seconds before an unused sheet is unloaded, in case it is shown again.</summary>
    private const double UnloadDelay = 3;

    private readonly byte[] file;
    private readonly IReadOnlyDictionary<string, SKRectI> places;
    private Task<Dictionary<string, SKImage>>? images;
    private int users;

    /// <summary>Decodes the file to validate it. This is slow, so call it on a worker thread.</summary>
    /// <exception cref="InvalidDataException">
    /// The file is not a complete picture of a valid size, or a sprite lies outside of it.
    /// </exception>
    public SpriteSheet(byte[] file, IReadOnlyDictionary<string, SKRectI> places)
    {
        this.file = file;
        this.places = places;
        images = Task.FromResult(Unpack());
    }

    public IEnumerable<string> Names => places.Keys;

    public bool Has(string name) => places.ContainsKey(name);

    /// <summary>Original size of a sprite.</summary>
    public Vector2 SizeOf(string name) => new(places[name].Width, places[name].Height);

    /// <summary>
    /// Unloads the decoded picture after a few seconds, unless one of its sprites is visible by then.
    /// </summary>
    public async Task UnloadWhenUnused()
    {
        await Frame.Delay(UnloadDelay, Time.Real);
        if (users == 0)
        {
            Unload();
        }
    }

    /// <summary>Unloads the decoded picture immediately.</summary>
    public void Unload()
    {
        if (images is { IsCompletedSuccessfully: true, Result: var unpacked })
        {
            foreach (var image in unpacked.Values)
            {
                image.Dispose();
            }
        }

        images = null;
    }

    /// <summary>
    /// Called when a sprite becomes visible. Decodes the picture on a worker thread unless it is already in memory.
    /// </summary>
    internal void Retain()
    {
        users++;
        images ??= Frame.OnWorker(Unpack);
    }

    internal void Release()
    {
        if (--users == 0)
        {
            UnloadWhenUnused().Forget();
        }
    }

    internal SKImage Find(string name) => (images ??= Task.FromResult(Unpack())).GetAwaiter().GetResult()[name];

    private Dictionary<string, SKImage> Unpack()
    {
        using var sheet = PictureFile.Read(file);
        if (places.FirstOrDefault(place => !IsWithin(place.Value, sheet)) is { Key: { } outside })
        {
            throw new InvalidDataException($"The sprite '{outside}' lies outside of the picture");
        }

        var sprites = new Dictionary<string, SKImage>();
        foreach (var (name, place) in places)
        {
            // Let the sprites share the pixels of the sheet instead of copying them.
            using var part = new SKBitmap();
            sheet.ExtractSubset(part, place);
            sprites[name] = SKImage.FromBitmap(part);
        }

        return sprites;
    }

    private static bool IsWithin(SKRectI place, SKBitmap sheet) =>
        place.Left >= 0
        && place.Top >= 0
        && place.Left < place.Right
        && place.Top < place.Bottom
        && place.Right <= sheet.Width
        && place.Bottom <= sheet.Height;
}
