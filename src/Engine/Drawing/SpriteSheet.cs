using System.Numerics;
using SkiaSharp;

namespace Lexora.Engine;

/// <summary>Pictures that came from afar in one file. It takes many times its size when it is unpacked, so it is only while one of them can be seen.</summary>
public sealed class SpriteSheet
{
    /// <summary>Who comes back within so many seconds finds it as it was.</summary>
    private const double Grace = 3;

    private readonly byte[] file;
    private readonly IReadOnlyDictionary<string, SKRectI> places;
    private Task<Dictionary<string, SKImage>>? images;
    private int users;

    /// <summary>Looks through the whole file. It takes its time, so it is for another thread than the game's.</summary>
    /// <exception cref="InvalidDataException">The file is no whole picture of a sound size, or has no such places.</exception>
    public SpriteSheet(byte[] file, IReadOnlyDictionary<string, SKRectI> places)
    {
        (this.file, this.places) = (file, places);
        images = Task.FromResult(Unpack());
    }

    public IEnumerable<string> Names => places.Keys;

    public bool Has(string name) => places.ContainsKey(name);

    /// <summary>The size in which a sprite was drawn.</summary>
    public Vector2 SizeOf(string name) => new(places[name].Width, places[name].Height);

    /// <summary>Gives its memory back after a while, unless one of its pictures can be seen then.</summary>
    public async Task DropWhenUnused()
    {
        await Frame.Delay(Grace, Time.Real);
        if (users == 0)
        {
            Drop();
        }
    }

    /// <summary>Gives its memory back at once.</summary>
    public void Drop()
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

    /// <summary>One of its pictures is about to be seen: another thread unpacks them.</summary>
    internal void Retain()
    {
        users++;
        images ??= Frame.OnWorker(Unpack);
    }

    internal void Release()
    {
        if (--users == 0)
        {
            DropWhenUnused().Forget();
        }
    }

    internal SKImage Find(string name) => (images ??= Task.FromResult(Unpack())).GetAwaiter().GetResult()[name];

    private Dictionary<string, SKImage> Unpack()
    {
        using var whole = PictureFile.Read(file);
        if (places.FirstOrDefault(place => !IsWithin(place.Value, whole)) is { Key: { } outside })
        {
            throw new InvalidDataException($"The sprite '{outside}' lies outside of the picture");
        }

        var sprites = new Dictionary<string, SKImage>();
        foreach (var (name, place) in places)
        {
            // It shares the pixels of the whole.
            using var part = new SKBitmap();
            whole.ExtractSubset(part, place);
            sprites[name] = SKImage.FromBitmap(part);
        }

        return sprites;
    }

    private static bool IsWithin(SKRectI place, SKBitmap whole) =>
        place.Left >= 0
        && place.Top >= 0
        && place.Left < place.Right
        && place.Top < place.Bottom
        && place.Right <= whole.Width
        && place.Bottom <= whole.Height;
}
