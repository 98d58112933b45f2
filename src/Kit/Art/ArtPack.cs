namespace Lexora.Kit;

/// <summary>
/// The art of an event as it is downloaded: a folder with one large picture, a list of what lies where in it, and the colours of the
/// event's scenery. A tool of the build writes such folders.
/// </summary>
public sealed class ArtPack
{
    private const string ManifestName = "pack.json";
    private const string AtlasName = "atlas.png";

    private ArtPack(SpriteSheet sprites, Mode? mode) => (Sprites, Mode) = (sprites, mode);

    public SpriteSheet Sprites { get; }

    /// <summary>None for art that has no scenery of its own.</summary>
    public Mode? Mode { get; }

    /// <summary>Reads a pack. It takes its time, so it is for another thread than the game's.</summary>
    public static ArtPack Read(string folder)
    {
        var manifest = JsonRecord.Read<Manifest>(File.ReadAllText(Path.Combine(folder, ManifestName)))
            ?? throw new InvalidDataException("The list is empty");
        var places = manifest.sprites.ToDictionary(
            static sprite => sprite.Key,
            static sprite =>
                sprite.Value is [var x, var y, var width, var height]
                    ? SKRectI.Create(x, y, width, height)
                    : throw new InvalidDataException($"The sprite '{sprite.Key}' has no place in the atlas")
        );
        return places.Count > 0
            ? new(new(File.ReadAllBytes(Path.Combine(folder, AtlasName)), places), manifest.colours?.ToMode())
            : throw new InvalidDataException("There is not a single sprite");
    }

    /// <summary>Draws sprites of these sizes, each by its name, into a pack.</summary>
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

    /// <summary>As wide as the widest sprites, which stand below each other with the small ones in rows between them.</summary>
    private const int AtlasWidth = 1088;

    /// <summary>Keeps what is drawn at the edge of a sprite out of its neighbour.</summary>
    private const int Gap = 4;

    /// <summary>Puts the sprites into rows, the highest first.</summary>
    private static (Dictionary<string, int[]> Places, int Height) PackRows(IEnumerable<Drawing> drawings)
    {
        var places = new Dictionary<string, int[]>();
        var (x, y, row) = (0, 0, 0);
        foreach (var (name, width, height, _) in drawings.OrderByDescending(static drawing => drawing.Height))
        {
            if (x + width > AtlasWidth)
            {
                (x, y, row) = (0, y + row + Gap, 0);
            }

            places.Add(name, [x, y, width, height]);
            (x, row) = (x + width + Gap, Math.Max(row, height));
        }

        return (places, y + row);
    }

    /// <summary>One sprite of a pack that is made.</summary>
    public readonly record struct Drawing(string Name, int Width, int Height, Action<SKCanvas> Draw);

    internal sealed class Manifest
    {
        /// <summary>Left, top, width and height of each.</summary>
        public Dictionary<string, int[]> sprites = [];

        public ArtColors? colours;
    }
}

/// <summary>The colours of an event's place, as its art brings them.</summary>
public sealed class ArtColors
{
    public int seed = 6;
    public SKColor[] sky = [];
    public SKColor[] ridges = [];

    /// <summary>How high the land rises and falls: 1 for hills, less for water.</summary>
    public float swell = 1;

    /// <summary>How much the nearest land darkens towards the player.</summary>
    public float dusk = 0.25f;

    public SKColor tray;
    public SKColor place;
    public SKColor card = Palette.Paper;
    public SKColor[] button = [0xFFFFFDF8, 0xFFFAF3E6];
    public SKColor buttonSide = Palette.ClaySide;
    public SKColor barTrack = 0xFFDCE3DC;
    public SKColor accent = 0xFF1F6F78;

    /// <summary>The event's name on its sky, and the line above its play button.</summary>
    public SKColor title = Palette.Ink;
    public SKColor help = Palette.Ink;

    public Mode ToMode()
    {
        if (sky.Length != 3 || ridges.Length != 5 || button.Length != 2)
        {
            throw new InvalidDataException("The colours of the scenery are not whole");
        }

        return new(seed, sky, ridges, tray, place)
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
