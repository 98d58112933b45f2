namespace Lexora.Bench;

/// <summary>Every state of a tile, on a sheet of 2000 x 1920.</summary>
internal static class TileSheet
{
    public static SceneObject Build() =>
        new("Sheet")
        {
            new Shape(Bodies.Flat((SKColor)0xFFF0ECDF, 0)),
            new SceneObject("Tray") { Box.At(60, 120, 1880, 1152), new Shape(Bodies.Flat(Mode.Normal.Tray, 52)) },
            Tile(0, 0, Coat.Porcelain),
            Lifted(),
            Tile(0, 2, Bodies.Tile(Coat.Target).Ringed(Palette.Sun)),
            Tile(0, 3, Bodies.Tile(Coat.Hinted(Glazes.Fern)).Ringed(Glazes.Fern.Medium)),
            Tile(0, 4, Coat.Glazed(Glazes.Fern)),
            Tile(0, 5, Coat.Porcelain, "ICE CREAM"),
            Tile(0, 6, Coat.Porcelain, "GRASSHOPPER"),
            Tile(1, 0, Bodies.Tile(Coat.Porcelain).Glued(), "RUBY"),
            Tile(1, 248 / 262f, Bodies.Tile(Coat.Porcelain).Glued(), "OPAL"),
            new SceneObject("Seam") { Box.At(328, 460, 20, 144), new GlueSeam() },
            Screwdriver(),
            Boarded(3, (0, -9, Glazes.Lagoon)),
            Boarded(4, (-41, -8, Glazes.Lagoon), (41, 6, Glazes.Coral)),
            Picture(1, 5, "🍰", Glazes.Ruby, hasHelp: true),
            Emoji(1, 6, "🎻"),
            Tile(2, 0, Bodies.Refused),
            Tile(2, 1, Coat.Porcelain, "हाथी"),
            new SceneObject("Place") { Cell(2, 2), new Shape(Bodies.Flat(Mode.Normal.Place, 34)) },
            Appearing(),
            Merging(2, 3),
            Tile(2, 4, Coat.Moonlit),
            Picture(2, 5, "🧭", Glazes.Ocean, hasHelp: false),
        };

    private static Box Cell(float row, float column) => Box.At(96 + 262 * column, 156 + 278 * row, 236, 200);

    private static SceneObject Tile(int row, float column, Coat coat, string word = "WILLOW") =>
        Tile(row, column, Bodies.Tile(coat), word);

    private static SceneObject Tile(int row, float column, Body body, string word = "WILLOW") =>
        new(word)
        {
            Cell(row, column),
            new Shape(body),
            new SceneObject("Word") { Box.Stretch(8, 26, 8, 26 + body.Depth), new Label(word, TextStyles.Word) },
        };

    private static SceneObject Lifted()
    {
        var tile = Tile(0, 1, Bodies.Tile(Coat.Porcelain).Lift());
        (tile.Box.Scale, tile.Box.Turn) = (new(1.08f), -3);
        return tile;
    }

    private static SceneObject Screwdriver()
    {
        var tile = Tile(1, 2, Bodies.Tile(Coat.Porcelain), "OWL");
        tile.Children[0].Box.Position += new System.Numerics.Vector2(0, 16);
        var tool = new SceneObject("Screwdriver")
        {
            Box.At(30, 68, 180, 180),
            new Picture("screwdriver", Glazes.Lagoon.Medium),
        };
        tool.Box.Turn = -6;
        tile.Add(tool);
        return tile;
    }

    private static SceneObject Boarded(int column, params (float Y, float Turn, Glaze Glaze)[] planks)
    {
        var tile = new SceneObject("Boarded") { Cell(1, column), new Shape(Bodies.Tile(Coat.Boarded)) };
        foreach (var (y, turn, glaze) in planks)
        {
            var plank = new SceneObject("Plank")
            {
                Box.At(-4, 67 + y, 244, 56),
                new Shape(Bodies.Plank),
                new SceneObject("Grain") { Box.Stretch(bottom: 7), new Picture("grain") },
                Screw(9, glaze),
                Screw(207, glaze),
            };
            plank.Box.Turn = turn;
            tile.Add(plank);
        }
        return tile;
    }

    private static SceneObject Screw(float x, Glaze glaze) =>
        new("Screw")
        {
            Box.At(x, 14, 28, 28),
            new Picture("screw", glaze.Medium),
            new SceneObject("Slot") { new Picture("slot 0", glaze.Text) },
        };

    private static SceneObject Picture(int row, int column, string emoji, Glaze glaze, bool hasHelp)
    {
        var tile = new SceneObject(emoji)
        {
            Cell(row, column),
            new Shape(Bodies.Tile(Coat.Glazed(glaze))),
            new SceneObject("Window")
            {
                Box.Stretch(14, 14, 14, 24),
                new Shape(Bodies.Window(glaze)),
                new SceneObject("Emoji") { Box.Square(100), new Picture(emoji) },
            },
        };
        if (hasHelp)
        {
            tile.Add(
                new SceneObject("Help")
                {
                    Box.At(183, 7, 46, 46),
                    new Shape(Bodies.Flat(Palette.Paper) with { Ring = new(5, glaze.Medium) }),
                    new SceneObject("Sign") { new Label("?", TextStyles.Badge with { Size = 32, Fill = glaze.Text }) },
                }
            );
        }
        return tile;
    }

    private static SceneObject Emoji(int row, int column, string emoji) =>
        new(emoji)
        {
            Cell(row, column),
            new Shape(Bodies.Tile(Coat.Porcelain)),
            new SceneObject("Emoji") { Box.Square(108, y: 5), new Picture(emoji) },
        };

    private static SceneObject Appearing()
    {
        var tile = Tile(2, 2, Coat.Porcelain);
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
                new Shape(Bodies.Tile(Coat.Glazed(Glazes.Ruby))),
                new SceneObject("Word")
                {
                    Box.Stretch(8, 26, 8, 36),
                    new Label(word, TextStyles.Word with { Fill = Palette.RevealedInk }),
                },
            };
            card.Box.Turn = turn;
            stack.Add(card);
        }
        return stack;
    }
}
