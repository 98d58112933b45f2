/*
 * Builds a tree of scene objects that shows the game's tiles side by side, for use as a picture.
 * Build lists the tiles by row and column, Cell turns these into pixels, and the small factory
 * methods each start from a Tile and then change its face, box or children to get one state.
 * Nothing here runs over time: lifts, joints, scales and angles are set directly to the values
 * that should be seen. Later entries are meant to lie over earlier ones, so the order of the list
 * matters.
 */
namespace Lexora.Bench;

/// <summary>
/// A sheet of 2000 x 1920 pixels with tiles in all their states, drawn by the same code as in the game.
/// </summary>
internal static class TileSheet
{
    private const string Word = "WILLOW";

    /// <summary>
    /// The grid has seven columns and four rows, inside a tray that spans 60 to 1940 and 120 to
    /// 1272. The glue seam spans x 328 to 348: the glued tiles end at 332 and begin at 344, so it
    /// covers the gap of 12 and overlaps each tile by 4. The empty place at row 2, column 2 comes
    /// before the appearing tile, which is smaller and leaves its edge visible.
    /// </summary>
    public static SceneObject Build() =>
        new("Sheet")
        {
            new Shape(Bodies.Flat((SKColor)0xFFF0ECDF, 0)),
            new SceneObject("Tray") { Box.At(60, 120, 1880, 1152), new Shape(Bodies.Flat(Mode.Normal.Tray, 52)) },
            Tile(0, 0, TileLook.Normal),
            Lifted(),
            Tile(0, 2, TileLook.Target),
            Tile(0, 3, TileLook.Hinted(ShadePalette.Fern, 0)),
            Tile(0, 4, TileLook.Hinted(ShadePalette.Sky, 1)),
            Tile(0, 5, TileLook.Normal, "ICE\nCREAM"),
            Tile(0, 6, TileLook.Normal, "GRASSHOPPER"),
            Glued(0, "RUBY", GluedDirection.Right),
            Glued(248 / 262f, "OPAL", GluedDirection.Left),
            new SceneObject("Seam") { Box.At(328, 460, 20, 144), new GlueSeam() },
            Screwdriver(0),
            Boarded(3, (0, -9, 0)),
            Boarded(4, (-41, -8, 0), (41, 6, 1)),
            Picture(1, 5, "🍰", ShadePalette.Ruby, hasHelp: true),
            Emoji(1, 6, "🎻"),
            Tile(2, 0, TileLook.Refused),
            Tile(2, 1, TileLook.Normal, "हाथी"),
            new SceneObject("Place") { Cell(2, 2), new Shape(Bodies.Flat(Mode.Normal.Place, 34)) },
            Appearing(),
            Merging(2, 3),
            Tile(2, 4, TileLook.Hard),
            Picture(2, 5, "🧭", ShadePalette.Ocean, hasHelp: false),
            Tile(2, 6, TileLook.Colored(ShadePalette.Fern)),
            Painted(0, ShadePalette.Coral),
            Painted(1, ShadePalette.Honey),
            Painted(2, ShadePalette.Fern),
            Painted(3, ShadePalette.Sky),
            Tile(3, 4, TileLook.PaintedByHint(ShadePalette.Orchid, ColorSymbols.Of(4))),
        };

    /// <summary>Creates a tile of the board.</summary>
    internal static SceneObject Tile(Box box, TileLook look, string word, TextStyle? style = null)
    {
        // The word is a child object of the tile and is also handed to the face as its contents.
        // It must stay the first child, because Screwdriver moves it through Children[0].
        var text = new SceneObject("Word") { Box.Stretch(12, 26, 12, 36), new Label(word, style ?? TextStyles.Word) };
        var face = new TileFace { Contents = [text] };
        face.SetLook(look);
        return new(word) { box, new BitmapCache(), face, text };
    }

    private static SceneObject Tile(int row, float column, TileLook look, string word = Word) =>
        Tile(Cell(row, column), look, word);

    /// <summary>
    /// Columns are 262 apart and rows 278, which leaves gaps of 26 and 78 around tiles of 236 x
    /// 200. Column 6 starts at 96 + 6 * 262 = 1668 and ends at 1904, as far from the tray's edge as
    /// column 0. Fractions are allowed: column 248 / 262 gives x = 344, closer than the normal 358.
    /// </summary>
    private static Box Cell(float row, float column) => Box.At(96 + 262 * column, 156 + 278 * row, 236, 200);

    /// <summary>
    /// The marker is both the column in row 3 and the number of the color symbol, so the painted
    /// tiles show symbols 0 to 3 in order.
    /// </summary>
    private static SceneObject Painted(int marker, ColorShades shades) =>
        Tile(3, marker, TileLook.Colored(shades, ColorSymbols.Of(marker)));

    private static SceneObject Lifted()
    {
        var tile = Tile(0, 1, TileLook.Normal);
        tile.Get<TileFace>()!.Lift = 1;
        return tile;
    }

    private static SceneObject Glued(float column, string word, GluedDirection side)
    {
        var tile = Tile(1, column, TileLook.Normal, word);
        // Joins without an animation, because the tile should look glued from the start.
        tile.Get<TileFace>()!.Join([side], instant: true);
        return tile;
    }

    private static SceneObject Screwdriver(int number)
    {
        var tile = Tile(1, 2, TileLook.Normal, "OWL");
        // Shifts the word by 16 to make room for the tool, which is placed relative to the tile.
        // The tool spans y 68 to 248 before its rotation, so it reaches 48 beyond the tile's
        // height of 200.
        tile.Children[0].Box.Position += new System.Numerics.Vector2(0, 16);
        var shades = ScrewdriverView.GetShades(number);
        var tool = new SceneObject("Screwdriver")
        {
            Box.At(30, 68, 180, 180),
            new Picture("screwdriver", shades.Medium),
            new SceneObject("Slot")
            {
                Box.Square(28, x: -0.36f * 180),
                new Picture(ScrewdriverView.SlotOf(number), shades.Text),
            },
        };
        tool.Box.Rotation = -6;
        tile.Add(tool);
        return tile;
    }

    /// <param name="planks">The vertical offset, the angle and the screwdriver number of each plank.</param>
    private static SceneObject Boarded(int column, params (float Y, float Angle, int Screwdriver)[] planks)
    {
        var tile = Tile(1, column, TileLook.Boarded, "");
        foreach (var (y, angle, screwdriver) in planks)
        {
            // A plank is 244 wide and starts at -4, so it sticks out by 4 on both sides of the
            // tile. With offsets -41 and 41, two planks start at y 26 and 108, which leaves 26
            // between them before they are rotated.
            var plank = new SceneObject("Plank")
            {
                Box.At(-4, 67 + y, 244, 56),
                new Shape(Bodies.Plank),
                new SceneObject("Grain") { Box.Stretch(bottom: 7), new Picture("grain") },
                Screw(9, screwdriver),
                Screw(207, screwdriver),
            };
            plank.Box.Rotation = angle;
            tile.Add(plank);
        }

        return tile;
    }

    /// <summary>
    /// The position is relative to the plank. Screws at x 9 and 207 are 28 wide, so each is 9 away
    /// from its end of the 244 wide plank, and y 14 centers them in its height of 56. The shades
    /// and the slot come from the same screwdriver number as for the tool, so that both match.
    /// </summary>
    private static SceneObject Screw(float x, int screwdriver)
    {
        var shades = ScrewdriverView.GetShades(screwdriver);
        return new("Screw")
        {
            Box.At(x, 14, 28, 28),
            new Picture("screw", shades.Medium),
            new SceneObject("Slot") { new Picture(ScrewdriverView.SlotOf(screwdriver), shades.Text) },
        };
    }

    private static SceneObject Picture(int row, int column, string emoji, ColorShades shades, bool hasHelp)
    {
        // The word is empty, because the emoji added below takes its place. The shades are used
        // for the tile, its frame and the help sign.
        var tile = Tile(row, column, TileLook.Colored(shades) with { Frame = shades }, "");
        tile.Add(new SceneObject("Emoji") { Box.Square(100, y: 5), new Picture(emoji) });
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

    private static SceneObject Emoji(int row, int column, string emoji)
    {
        var tile = Tile(row, column, TileLook.Normal, "");
        tile.Add(new SceneObject("Emoji") { Box.Square(108, y: 5), new Picture(emoji) });
        return tile;
    }

    private static SceneObject Appearing()
    {
        var tile = Tile(2, 2, TileLook.Normal);
        // Shows a moment in the middle of the animation: at 0.8 of its size and partly
        // transparent, the tile reveals the empty place behind it.
        tile.Box.Scale = new(0.8f);
        tile.Add(new Group { Alpha = 0.75f });
        return tile;
    }

    private static SceneObject Merging(int row, int column)
    {
        var stack = new SceneObject("Merging") { Cell(row, column) };
        // The three cards fill the same cell and differ in their angle, so the corners of the
        // lower ones stick out. Only the last card, which lies on top, has a word.
        foreach (var (angle, word) in ((float, string)[])[(-4, ""), (1, ""), (6, "CREAM")])
        {
            var card = Tile(Box.Stretch(), TileLook.Colored(ShadePalette.Ruby), word);
            card.Box.Rotation = angle;
            stack.Add(card);
        }

        return stack;
    }
}
