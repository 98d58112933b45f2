namespace Lexora.Kit;

/// <summary>
/// Downloadable art of an event: a folder with a sprite atlas, a manifest with the position of each sprite, and the
/// colors of the event's scenery. ArtMaker writes such folders during the build.
/// </summary>
public sealed class ArtPack
{
    private const string ManifestName = "pack.json";
    private const string AtlasName = "atlas.png";

    private ArtPack(SpriteSheet sprites, Mode? mode) => (Sprites, Mode) = (sprites, mode);

    public SpriteSheet Sprites { get; }

    /// <summary>Colors of the scenery, or null if the art has none.</summary>
    public Mode? Mode { get; }

    /// <summary>Reads an art pack. Slow: call it on a worker thread.</summary>
    public static ArtPack Read(string folder)
    {
        var manifest = JsonRecord.Read<Manifest>(File.ReadAllText(Path.Combine(folder, ManifestName)))
            ?? throw new InvalidDataException("The manifest of the art pack is empty");
        var places = manifest.sprites.ToDictionary(
            static sprite => sprite.Key,
            static sprite =>
                sprite.Value is [var x, var y, var width, var height]
                    ? SKRectI.Create(x, y, width, height)
                    : throw new InvalidDataException($"The sprite '{sprite.Key}' has no valid position in the atlas")
        );
        return places.Count > 0
            ? new(new(File.ReadAllBytes(Path.Combine(folder, AtlasName)), places), manifest.colours?.ToMode())
            : throw new InvalidDataException("The art pack has no sprites");
    }

    /// <summary>Draws the sprites into an atlas and writes the pack to a folder.</summary>
    public static void Write(string folder, IReadOnlyList<Drawing> drawings, ArtColors? colors)
    {
        var (places, height) = PackRows(drawings);
        using var atlas = new SKBitmap(new SKImageInfo(AtlasWidth, height));
        using (var canvas = new SKCanvas(atlas))
        {
            canvas.Clear();
            foreach (var drawing in drawings)
            {
                var place = places[drawing.Name];
                canvas.Save();
                canvas.Translate(place[0], place[1]);
                canvas.ClipRect(SKRect.Create(drawing.Width, drawing.Height));
                drawing.Draw(canvas);
                canvas.Restore();
            }
        }

        Directory.CreateDirectory(folder);
        using var picture = atlas.Encode(SKEncodedImageFormat.Png, 100);
        File.WriteAllBytes(Path.Combine(folder, AtlasName), picture.ToArray());
        File.WriteAllText(
            Path.Combine(folder, ManifestName),
            JsonRecord.Write(new Manifest { sprites = places, colours = colors })
        );
    }

    /// <summary>Width of the atlas in pixels, chosen to fit the widest sprite.</summary>
    private const int AtlasWidth = 1088;

    /// <summary>Space between sprites, so that their edges don't bleed into each other.</summary>
    private const int Gap = 4;

    /// <summary>Packs the sprites into rows, starting with the tallest ones.</summary>
    private static (Dictionary<string, int[]> Places, int Height) PackRows(IEnumerable<Drawing> drawings)
    {
        var places = new Dictionary<string, int[]>();
        var x = 0;
        var y = 0;
        var row = 0;
        foreach (var (name, width, height, _) in drawings.OrderByDescending(static drawing => drawing.Height))
        {
            if (x + width > AtlasWidth)
            {
                x = 0;
                y = y + row + Gap;
                row = 0;
            }

            places.Add(name, [x, y, width, height]);
            x = x + width + Gap;
            row = Math.Max(row, height);
        }

        return (places, y + row);
    }

    /// <summary>A sprite to draw into the atlas.</summary>
    public readonly record struct Drawing(string Name, int Width, int Height, Action<SKCanvas> Draw);

    /// <summary>Content of pack.json. The field names are part of the file format.</summary>
    internal sealed class Manifest
    {
        /// <summary>Left, top, width and height of each sprite in the atlas.</summary>
        public Dictionary<string, int[]> sprites = [];

        public ArtColors? colours;
    }
}

/// <summary>Colors of an event's scenery. The field names are part of the art pack's file format.</summary>
public sealed class ArtColors
{
    public int seed = 6;
    public SKColor[] sky = [];
    public SKColor[] ridges = [];

    /// <summary>Factor for the height of the hills. Values below 1 make them flatter.</summary>
    public float swell = 1;

    /// <summary>How much the nearest hill of the background darkens toward the bottom of the screen, 0 to 1.</summary>
    public float dusk = 0.25f;

    public SKColor tray;
    public SKColor card = Palette.Paper;
    public SKColor[] button = [0xFFFFFDF8, 0xFFFAF3E6];
    public SKColor buttonSide = Palette.ClaySide;
    public SKColor barTrack = Mode.Normal.BarTrack;
    public SKColor accent = 0xFF1F6F78;

    /// <summary>Color of the event's name on the sky.</summary>
    public SKColor title = Palette.Ink;
    public SKColor help = Palette.Ink;

    public Mode ToMode()
    {
        if (sky.Length != 3 || ridges.Length != 5 || button.Length != 2)
        {
            throw new InvalidDataException("The art pack must have 3 sky colors, 5 ridge colors and 2 button colors");
        }

        // Levels of season events show no slots under the tiles.
        return new(seed, sky, ridges, tray, Place: SKColors.Transparent)
        {
            Swell = Math.Clamp(swell, 0, 2),
            HasGroves = false,
            SunsetShade = Math.Clamp(dusk, 0, 1),
            Card = card,
            Button = new(button[0], button[1]),
            ButtonSide = buttonSide,
            BarTrack = barTrack,
            Accent = accent,
            Title = title,
            Help = help,
        };
    }
}
