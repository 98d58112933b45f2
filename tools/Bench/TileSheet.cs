namespace Lexora.Bench;

/// <summary>Every state of a tile, on a sheet of 2000 x 1920.</summary>
internal static class TileSheet
{
    public static SceneObject Build() =>
        new("Sheet")
        {
            new Shape(Bodies.Flat((SKColor)0xFFF0ECDF, 0)),
            new SceneObject("Tray") { Box.At(60, 120, 1880, 1152), new Shape(Bodies.Flat(Mode.Normal.Tray, 52)) },
            Tile(0, 0, SurfaceStyle.Porcelain),
            Lifted(),
            Tile(0, 2, Bodies.Tile(SurfaceStyle.Target).Highlighted(Palette.Sun)),
            Tile(0, 3, Bodies.Tile(SurfaceStyle.Hinted(ShadePalette.Fern)).Highlighted(ShadePalette.Fern.Medium)),
            Tile(0, 4, SurfaceStyle.Colored(ShadePalette.Fern)),
            Tile(0, 5, SurfaceStyle.Porcelain, "ICE CREAM"),
            Tile(0, 6, SurfaceStyle.Porcelain, "GRASSHOPPER"),
            Tile(1, 0, Bodies.Tile(SurfaceStyle.Porcelain).Glued(), "RUBY"),
            Tile(1, 248 / 262f, Bodies.Tile(SurfaceStyle.Porcelain).Glued(), "OPAL"),
            new SceneObject("Seam") { Box.At(328, 460, 20, 144), new GlueSeam() },
            Screwdriver(),
            Boarded(3, (0, -9, ShadePalette.Lagoon)),
            Boarded(4, (-41, -8, ShadePalette.Lagoon), (41, 6, ShadePalette.Coral)),
            Picture(1, 5, "🍰", ShadePalette.Ruby, hasHelp: true),
            Emoji(1, 6, "🎻"),
            Tile(2, 0, Bodies.Refused),
            Tile(2, 1, SurfaceStyle.Porcelain, "हाथी"),
            new SceneObject("Place") { Cell(2, 2), new Shape(Bodies.Flat(Mode.Normal.Place, 34)) },
            Appearing(),
            Merging(2, 3),
            Tile(2, 4, SurfaceStyle.HardLevel),
            Picture(2, 5, "🧭", ShadePalette.Ocean, hasHelp: false),
        };

    private static Box Cell(float row, float column) => Box.At(96 + 262 * column, 156 + 278 * row, 236, 200);

    private static SceneObject Tile(int row, float column, SurfaceStyle style, string word = "WILLOW") =>
        Tile(row, column, Bodies.Tile(style), word);

    private static SceneObject Tile(int row, float column, Body body, string word = "WILLOW") =>
        new(word)
        {
            Cell(row, column),
            new Shape(body),
            new SceneObject("Word") { Box.Stretch(8, 26, 8, 26 + body.Depth), new Label(word, TextStyles.Word) },
        };

    private static SceneObject Lifted()
    {
        var tile = Tile(0, 1, Bodies.Tile(SurfaceStyle.Porcelain).Lift());
        (tile.Box.Scale, tile.Box.Rotation) = (new(1.08f), -3);
        return tile;
    }

    private static SceneObject Screwdriver()
    {
        var tile = Tile(1, 2, Bodies.Tile(SurfaceStyle.Porcelain), "OWL");
        tile.Children[0].Box.Position += new System.Numerics.Vector2(0, 16);
        var tool = new SceneObject("Screwdriver")
        {
            Box.At(30, 68, 180, 180),
            new Picture("screwdriver", ShadePalette.Lagoon.Medium),
        };
        tool.Box.Rotation = -6;
        tile.Add(tool);
        return tile;
    }

    private static SceneObject Boarded(int column, params (float Y, float Turn, ColorShades Glaze)[] planks)
    {
        var tile = new SceneObject("Boarded") { Cell(1, column), new Shape(Bodies.Tile(SurfaceStyle.Boarded)) };
        foreach (var (y, turn, shades) in planks)
        {
            var plank = new SceneObject("Plank")
            {
                Box.At(-4, 67 + y, 244, 56),
                new Shape(Bodies.Plank),
                new SceneObject("Grain") { Box.Stretch(bottom: 7), new Picture("grain") },
                Screw(9, shades),
                Screw(207, shades),
            };
            plank.Box.Rotation = turn;
            tile.Add(plank);
        }
        return tile;
    }

    private static SceneObject Screw(float x, ColorShades shades) =>
        new("Screw")
        {
            Box.At(x, 14, 28, 28),
            new Picture("screw", shades.Medium),
            new SceneObject("Slot") { new Picture("slot 0", shades.Text) },
        };

    private static SceneObject Picture(int row, int column, string emoji, ColorShades shades, bool hasHelp)
    {
        var tile = new SceneObject(emoji)
        {
            Cell(row, column),
            new Shape(Bodies.Tile(SurfaceStyle.Colored(shades))),
            new SceneObject("Window")
            {
                Box.Stretch(14, 14, 14, 24),
                new Shape(Bodies.Window(shades)),
                new SceneObject("Emoji") { Box.Square(100), new Picture(emoji) },
            },
        };
        if (hasHelp)
        {
            tile.Add(
                new SceneObject("Help")
                {
                    Box.At(183, 7, 46, 46),
                    new Shape(Bodies.Flat(Palette.Paper) with { Border = new(5, shades.Medium) }),
                    new SceneObject("Sign") { new Label("?", TextStyles.Badge with { Size = 32, Fill = shades.Text }) },
                }
            );
        }
        return tile;
    }

    private static SceneObject Emoji(int row, int column, string emoji) =>
        new(emoji)
        {
            Cell(row, column),
            new Shape(Bodies.Tile(SurfaceStyle.Porcelain)),
            new SceneObject("Emoji") { Box.Square(108, y: 5), new Picture(emoji) },
        };

    private static SceneObject Appearing()
    {
        var tile = Tile(2, 2, SurfaceStyle.Porcelain);
        tile.Box.Scale = new(0.8f);
        tile.Add(new Group { Alpha = 0.75f });
        return tile;
    }

    private static SceneObject Merging(int row, int column)
    {
        var stack = new SceneObject("Merging") { Cell(row, column) };
        foreach (var (turn, word) in ((float, string)[])[(-4, ""), (1, ""), (6, "CREAM")])
        {
            var card = new SceneObject("Card")
            {
                new Shape(Bodies.Tile(SurfaceStyle.Colored(ShadePalette.Ruby))),
                new SceneObject("Word")
                {
                    Box.Stretch(8, 26, 8, 36),
                    new Label(word, TextStyles.Word with { Fill = Palette.RevealedInk }),
                },
            };
            card.Box.Rotation = turn;
            stack.Add(card);
        }
        return stack;
    }
}
