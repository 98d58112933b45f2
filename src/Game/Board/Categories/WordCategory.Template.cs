namespace Lexora.Categories;

/// <content>What the strip is made of.</content>
public sealed partial class WordCategory
{
    /// <summary>Between two emoji pairs, a name longer than this takes two lines where it can be parted.</summary>
    private const int LineLength = 9;

    private const float Depth = 10;
    private const string Slab = "Tray/Slab";
    private const string Name = Slab + "/Name";
    private const string Emoji = "Tray/Emoji";
    private const string Light = Slab + "/Light";

    public required WordItemColoredText categoryNameText { get; init; }

    /// <summary>The glazed clay of the strip.</summary>
    public required Shape topImage { get; init; }

    public required IReadOnlyList<WordItemColoredImage> tintedImages { get; init; }

    /// <summary>One for each word, from the left; only on emoji levels.</summary>
    public required IReadOnlyList<Picture> emojiImages { get; init; }

    /// <summary>A strip for levels of one kind, on rows of this size and number of words.</summary>
    public static SceneObject Build(LevelType levelType, int columns, Vector2 size)
    {
        // The mask hides the slab outside of the row while it slides in. Shadows above and below it are visible.
        const float Beyond = 30;
        var (clay, text) = (new Shape(), new WordItemColoredText { ColorType = ColorType.TextGradient1 });
        var discs = levelType == LevelType.Emoji ? Discs(columns, size) : [];
        var emoji = new SceneObject("Emoji")
        {
            Box.Stretch(top: Beyond, bottom: Beyond),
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
                topImage = clay,
                tintedImages = [.. discs.Select(static disc => disc.Find<WordItemColoredImage>()!)],
                emojiImages = [.. discs.Select(static disc => disc.Find<Picture>()!)],
            },
            new SceneObject("Tray")
            {
                Box.Stretch(top: -Beyond, bottom: -Beyond),
                new Mask(),
                new SceneObject("Slab")
                {
                    Box.Stretch(top: Beyond, bottom: Beyond),
                    new Group { Alpha = 0 },
                    new SceneObject("Face") { new BitmapCache(), clay },
                    new SceneObject("Light")
                    {
                        Box.Stretch(bottom: Depth),
                        new ShineEffect
                        {
                            Corner = Bodies
                                .Tile(SurfaceStyle.Porcelain, WordManager.Instance.Grid.MinCellSide)
                                .CornerRadius,
                        },
                    },
                    discs.Count > 0 ? NameBetween(discs, size, text) : NameOnTop(size, text),
                },
                emoji,
            },
        };
    }

    /// <summary>Above the chips, whose upper edge this leaves free.</summary>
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
        var (start, end) = (left.Position.X + left.Size.X / 2 + Gap, right.Position.X - right.Size.X / 2 - Gap);
        return new("Name")
        {
            Box.At(start, 0, end - start, size.Y - Depth),
            new Group(),
            new BitmapCache(),
            new Label("", TextStyles.Word with { Size = 46 }),
            text,
        };
    }

    /// <summary>Half of the emoji on each side of the name.</summary>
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
