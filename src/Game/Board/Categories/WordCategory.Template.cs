namespace Lexora.Categories;

/// <content>Scene objects of the category strip.</content>
public sealed partial class WordCategory
{
    /// <summary>On emoji levels, names with more characters than this are broken into two lines if possible.</summary>
    private const int LineLength = 9;

    private const float Depth = 10;
    private const string Shadow = "Shadow";
    private const string Slab = "Tray/Slab";
    private const string Name = Slab + "/Name";
    private const string Emoji = "Tray/Emoji";
    private const string Light = Slab + "/Light";

    public required WordItemColoredText categoryNameText { get; init; }

    /// <summary>The colored strip with the name of the found category.</summary>
    public required Shape topImage { get; init; }

    /// <summary>The shadow of the strip. It is outside of the mask, and doesn't move.</summary>
    public required Shape shadowImage { get; init; }

    public required IReadOnlyList<WordItemColoredImage> tintedImages { get; init; }

    /// <summary>One picture for each word, from left to right. Empty except on emoji levels.</summary>
    public required IReadOnlyList<Picture> emojiImages { get; init; }

    /// <summary>Builds the strip that names a found category.</summary>
    public static SceneObject Build(LevelType levelType, int columns, Vector2 size)
    {
        // Make the mask slightly larger than the strip, so that it doesn't clip the strip's smooth edges.
        const float MaskMargin = 1;
        var corner = Bodies.Tile(SurfaceStyle.Porcelain, WordManager.Instance.Grid.MinCellSide).CornerRadius.TopLeft;
        var surface = new Shape();
        var shadow = new Shape();
        var text = new WordItemColoredText { ColorType = ColorType.TextGradient1 };
        var discs = levelType == LevelType.Emoji ? Discs(columns, size) : [];
        var emoji = new SceneObject("Emoji")
        {
            Box.Stretch(MaskMargin, MaskMargin, MaskMargin, MaskMargin),
            new Group { Alpha = 0 },
            new BitmapCache(),
        };
        discs.ForEach(emoji.Add);
        return new("Category")
        {
            Box.Sized(size.X, size.Y),
            new Animator(discs.Count > 0 ? AboveTiles : BelowTiles),
            new WordCategory
            {
                categoryNameText = text,
                topImage = surface,
                shadowImage = shadow,
                tintedImages = [.. discs.Select(static disc => disc.Find<WordItemColoredImage>()!)],
                emojiImages = [.. discs.Select(static disc => disc.Find<Picture>()!)],
            },
            new SceneObject(Shadow)
            {
                new Group { Alpha = 0 },
                new BitmapCache(),
                shadow,
            },
            new SceneObject("Tray")
            {
                // Hides the parts of the strip that are outside the row while it slides in.
                Box.Stretch(-MaskMargin, -MaskMargin, -MaskMargin, -MaskMargin),
                new Mask { CornerRadius = corner + MaskMargin },
                new SceneObject("Slab")
                {
                    Box.Stretch(MaskMargin, MaskMargin, MaskMargin, MaskMargin),
                    new Group { Alpha = 0 },
                    new SceneObject("Face") { new BitmapCache(), surface },
                    new SceneObject("Light")
                    {
                        Box.Stretch(bottom: Depth),
                        new ShineEffect { Corner = corner },
                    },
                    discs.Count > 0 ? NameBetween(discs, size, text) : NameOnTop(size, text),
                },
                emoji,
            },
        };
    }

    /// <summary>Places the name above the shrunken tiles.</summary>
    private static SceneObject NameOnTop(Vector2 size, WordItemColoredText text)
    {
        var label = new Label("", TextStyles.Category);
        return new("Name")
        {
            Box.At(24, 0, size.X - 48, Math.Min(82, 0.41f * size.Y)),
            new Group(),
            new BitmapCache(),
            new NameLines(label),
            label,
            text,
        };
    }

    private static SceneObject NameBetween(List<SceneObject> discs, Vector2 size, WordItemColoredText text)
    {
        const float Gap = 14;
        var left = discs.FindLast(disc => disc.Box.Position.X < size.X / 2)!.Box;
        var right = discs.Find(disc => disc.Box.Position.X > size.X / 2)!.Box;
        var start = left.Position.X + left.Size.X / 2 + Gap;
        var end = right.Position.X - right.Size.X / 2 - Gap;
        return new("Name")
        {
            Box.At(start, 0, end - start, size.Y - Depth),
            new Group(),
            new BitmapCache(),
            new Label("", TextStyles.Word with { Size = 46 }),
            text,
        };
    }

    /// <summary>
    /// Builds a disc for the emoji of each word. Half of the discs are on each side of the category's name.
    /// </summary>
    private static List<SceneObject> Discs(int count, Vector2 size)
    {
        const float Margin = 18;
        const float Gap = 10;
        var face = size.Y - Depth;
        var side = Math.Min(face - 58, 0.62f * size.X / count - Gap);
        var step = side + Gap;
        return
        [
            .. Enumerable
                .Range(0, count)
                .Select(place => new SceneObject("Disc")
                {
                    Box.At(
                        2 * place < count ? Margin + place * step : size.X - Margin + Gap - (count - place) * step,
                        (face - side) / 2,
                        side,
                        side
                    ),
                    new SceneObject("Ground")
                    {
                        new Shape(Bodies.Flat(Palette.Paper)),
                        new WordItemColoredImage { ColorType = ColorType.Light },
                    },
                    new SceneObject("Emoji") { Box.Square(0.64f * side), new Picture() },
                }),
        ];
    }
}
