/*
 * Builds a fixed scene from hard-coded words and positions, without loading a level or running
 * game logic. Build puts a board of six rows and four columns over Scenery, which can also be used
 * alone as a backdrop, while Tiles gives a full grid of plain tiles with no scenery. Board cells
 * get their position from Cell, so tiles, hints, the target, the empty place and the found rows
 * line up with each other. The tray, the buttons and the dragged tile use literal coordinates that
 * must be kept in step with that grid by hand.
 */
namespace Lexora.Bench;

/// <summary>
/// A board in the middle of a level, built directly from tiles and widgets, for measurements and pictures.
/// </summary>
internal static class BoardSample
{
    /// <summary>
    /// These four sizes fix the grid, but the tray in Scenery repeats their result as 1016 x 1296.
    /// Four columns take 4 * 236 + 3 * 12 = 980, and 18 on either side gives 1016; six rows take 6
    /// * 200 + 5 * 12 = 1260, and 18 above and below gives 1296. Change the tray together with
    /// them.
    /// </summary>
    private const float Margin = 32;
    private const float Gap = 12;
    private const float TileWidth = 236;
    private const float TileHeight = 200;

    /// <summary>The style of words on a board that also has long words.</summary>
    private static readonly TextStyle Word = TextStyles.Word with { Size = 46 };

    /// <summary>Creates the whole screen, with a tile that is being dragged.</summary>
    public static SceneObject Build(Mode mode)
    {
        // Only the plain tiles and the dragged one follow this style. Hinted tiles, the target and
        // the found rows bring their own colors in both modes.
        var style = mode == Mode.Hard ? SurfaceStyle.HardLevel : SurfaceStyle.Porcelain;
        return new SceneObject("Screen")
        {
            Scenery(mode),
            new SceneObject("Board")
            {
                Box.Canvas(),
                Tile(0, 0, "TIRAMISU", style),
                Hinted(0, 1, "OPAL", ShadePalette.Fern),
                Tile(0, 2, "BIRCH", style),
                Tile(0, 3, "WALTZ", style),
                Tile(1, 0, "MAPLE", style),
                Hinted(1, 1, "EMERALD", ShadePalette.Fern),
                Tile(1, 2, "APPLE PIE", style),
                Tile(1, 3, "FLAMENCO", style),
                Found(2, "INSTRUMENTS", ShadePalette.Coral, "VIOLIN", "HARP", "TRUMPET", "PIANO"),
                Tile(3, 0, "RUBY", style),
                Tile(3, 1, "WILLOW", style),
                EmptyCell(3, 2, mode),
                Tile(3, 3, "ICE CREAM", style),
                Tile(4, 0, "SAPPHIRE", style),
                Tile(4, 1, "OAK", style),
                Target(4, 2, "TANGO"),
                Tile(4, 3, "CHEESECAKE", style),
                Found(5, "PLANETS", ShadePalette.Sky, "SATURN", "MARS", "VENUS", "JUPITER"),
                Dragged("SAMBA", style),
            },
        };
    }

    /// <summary>Returns a tile for every cell of the board.</summary>
    public static IEnumerable<SceneObject> Tiles()
    {
        // The 24 cells are numbered row by row, so cell 13 lands in row 3, column 1 as "WORD 13".
        // Tiles are created as the sequence is enumerated, and a second enumeration builds new
        // ones.
        for (var cell = 0; cell < 24; cell++)
        {
            yield return Tile(cell / 4, cell % 4, "WORD " + cell, SurfaceStyle.Porcelain);
        }
    }

    /// <summary>Creates the static parts of the screen: landscape, counters, buttons and tray.</summary>
    public static SceneObject Scenery(Mode mode) =>
        new("Scenery")
        {
            new BitmapCache(),
            new SceneObject("Landscape") { new Landscape(mode, Horizon.Board) },
            new SceneObject("Canvas")
            {
                Box.Canvas(),
                new SceneObject("Pause")
                {
                    Box.At(Margin, 40, 112, 112),
                    new Shape(Bodies.Button(SurfaceStyle.Of(mode), 112, corner: 36)),
                    Icon("pause", 62, mode.Text, depth: 9),
                },
                Moves(mode),
                new SceneObject("Found")
                {
                    Box.At(840, 40, 208, 112),
                    new Shape(Bodies.Card(mode)),
                    new SceneObject("Icon") { Box.At(26, 28, 56, 56), new Picture("categories", mode.Accent) },
                    new SceneObject("Count")
                    {
                        Box.At(90, 0, 100, 112),
                        new Label("2/6", TextStyles.Title with { Size = 54, Fill = mode.Text }),
                    },
                },
                new SceneObject("Tray") { Box.At(Margin, 180, 1016, 1296), new Shape(Bodies.Tray(mode)) },
                new SceneObject("Hint")
                {
                    Box.At(360, 1506, 360, 136),
                    new Shape(Bodies.Button(SurfaceStyle.Sun, 136)),
                    new SceneObject("Icon") { Box.At(82, 24, 77, 77), new Picture("bulb", Palette.SunText) },
                    new SceneObject("Text")
                    {
                        Box.At(150, 0, 140, 125),
                        new Label("Hint", TextStyles.Button(SurfaceStyle.Sun, 125)),
                    },
                    new SceneObject("Badge")
                    {
                        Box.At(320, -18, 52, 52),
                        new Shape(Bodies.Badge(Palette.Berry)),
                        new SceneObject("Count") { new Label("3", TextStyles.Badge) },
                    },
                },
                new SceneObject("Shop")
                {
                    Box.At(912, 1506, 136, 136),
                    new Shape(Bodies.Button(SurfaceStyle.Of(mode), 136)),
                    Icon("bag", 76, mode.Text, depth: 11),
                },
            },
        };

    /// <summary>
    /// The bar is 312 wide on a track of 416, so it shows 75 percent. Both widths and the count of
    /// 24 are literals, and nothing links them.
    /// </summary>
    private static SceneObject Moves(Mode mode) =>
        new("Moves")
        {
            Box.At(160, 40, 664, 112),
            new Shape(Bodies.Card(mode)),
            new SceneObject("Disc")
            {
                Box.At(18, 18, 76, 76),
                new Shape(Bodies.Flat(Palette.Sun)),
                Icon("bolt", 50, Palette.SunText),
            },
            new SceneObject("Count")
            {
                Box.At(94, 0, 106, 112),
                new Label("24", TextStyles.Moves with { Fill = mode.Text }),
            },
            new SceneObject("Track") { Box.At(214, 42, 416, 28), new Shape(Bodies.Flat(mode.BarTrack)) },
            new SceneObject("Bar") { Box.At(214, 42, 312, 28), new Shape(Bodies.Flat(Palette.Moves)) },
        };

    /// <summary>
    /// Half of the depth shifts the icon vertically, to match the face of a raised button and not
    /// its whole body: a depth of 9 gives an offset of 4.5. Flat shapes keep the default of 0.
    /// </summary>
    private static SceneObject Icon(string name, float size, SKColor tint, float depth = 0) =>
        new("Icon") { Box.Square(size, y: depth / 2), new Picture(name, tint) };

    /// <summary>
    /// Each step is a tile plus a gap, starting 18 inside the tray's corner at (32, 180). Row 4,
    /// column 2 gives x = 50 + 2 * 248 = 546 and y = 198 + 4 * 212 = 1046. A span of several
    /// columns includes the gaps between them but not the one after the last, so four columns are 4
    /// * 248 - 12 = 980 wide.
    /// </summary>
    private static Box Cell(int row, int column, int columns = 1) =>
        Box.At(
            Margin + 18 + column * (TileWidth + Gap),
            198 + row * (TileHeight + Gap),
            columns * (TileWidth + Gap) - Gap,
            TileHeight
        );

    private static SceneObject Tile(int row, int column, string word, SurfaceStyle style) =>
        Tile(word, Cell(row, column), Bodies.Tile(style));

    private static SceneObject Hinted(int row, int column, string word, ColorShades shades) =>
        TileSheet.Tile(Cell(row, column), TileLook.Hinted(shades, 0), word, Word);

    private static SceneObject Target(int row, int column, string word) =>
        TileSheet.Tile(Cell(row, column), TileLook.Target, word, Word);

    /// <summary>
    /// The last inset of the word grows with the body's depth, which keeps the text on the face of
    /// the tile and off its lower edge.
    /// </summary>
    private static SceneObject Tile(string word, Box box, Body body) =>
        new(word)
        {
            box,
            new BitmapCache(),
            new Shape(body),
            new SceneObject("Word") { Box.Stretch(17, 26, 17, 26 + body.Depth), new Label(word, Word) },
        };

    /// <summary>
    /// The tile is placed freely instead of through Cell. At (570, 899) it covers much of the empty
    /// place in row 3, column 2, and its lower edge at 1099, before scaling and rotation, reaches
    /// into the target below, which starts at 1046. Moving either of those cells in Build means
    /// moving this position too.
    /// </summary>
    private static SceneObject Dragged(string word, SurfaceStyle style)
    {
        var tile = Tile(word, Box.At(570, 899, TileWidth, TileHeight), Bodies.Tile(style).Lift());
        tile.Box.Scale = new(1.08f);
        tile.Box.Rotation = -3;
        return tile;
    }

    private static SceneObject EmptyCell(int row, int column, Mode mode) =>
        new("Place") { Cell(row, column), new Shape(Bodies.Flat(mode.Place, 34)) };

    /// <summary>
    /// A found row replaces all four tiles of its row, so Build must place no tiles there. The
    /// "2/6" in Scenery is a literal that matches the two found rows in Build.
    /// </summary>
    private static SceneObject Found(int row, string category, ColorShades shades, params string[] words) =>
        FoundRow.Build(Cell(row, 0, columns: 4), category, shades, words);
}
