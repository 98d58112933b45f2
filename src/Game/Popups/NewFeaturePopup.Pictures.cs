namespace Lexora.Popups;

/// <content>Illustrations of new features, in the same size as on the board.</content>
public abstract partial class NewFeaturePopup
{
    private static readonly ColorShades[] Paints = [ShadePalette.Coral, ShadePalette.Honey, ShadePalette.Sky];

    /// <summary>Tiles in three colors, each with the symbol of its color.</summary>
    protected static SceneObject[] PaintedTiles() =>
        [
            .. Paints
                .Index()
                .Select(static paint => new SceneObject("Tile")
                {
                    Box.Sized(TileSize.X, TileSize.Y, x: 250 * (paint.Index - 1)),
                    new Shape(Bodies.Tile(SurfaceStyle.Colored(paint.Item))),
                    new SceneObject("Sign")
                    {
                        Box.Square(84, y: 5),
                        new Picture(ColorSymbols.Of(paint.Index + 1), paint.Item.Text),
                    },
                }),
        ];

    protected SceneObject[] GluedTiles()
    {
        var glued = Bodies.Tile(SurfaceStyle.Porcelain).Glued();
        return [Tile(-124, glued), Tile(124, glued), new("Seam") { Box.Sized(20, 144, y: 4), new GlueSeam() }];
    }

    /// <summary>A boarded-up tile, and a tile with the matching screwdriver.</summary>
    protected SceneObject[] BoardedTiles()
    {
        var color = ShadePalette.Lagoon;
        var tool = new SceneObject("Screwdriver") { Box.Square(180, y: -58), new Picture("screwdriver", color.Medium) };
        tool.Box.Rotation = -6;
        var carrier = Tile(-160, up: 16);
        carrier.Add(tool);

        var plank = new SceneObject("Plank")
        {
            Box.Sized(244, 56, y: 5),
            new Shape(Bodies.Plank),
            new SceneObject("Grain") { Box.Stretch(bottom: 7), new Picture("grain") },
            Screw(9),
            Screw(207),
        };
        plank.Box.Rotation = -9;
        return
        [
            carrier,
            new("Boarded")
            {
                Box.Sized(TileSize.X, TileSize.Y, x: 160),
                new Shape(Bodies.Tile(SurfaceStyle.Boarded)),
                plank,
            },
        ];

        SceneObject Screw(float x) =>
            new("Screw")
            {
                Box.At(x, 14, 28, 28),
                new Picture("screw", color.Medium),
                new SceneObject("Slot") { new Picture("slot 0", color.Text) },
            };
    }

    /// <summary>Tiles of hard levels.</summary>
    protected SceneObject[] NightTiles() =>
        [Tile(-124, Bodies.Tile(SurfaceStyle.HardLevel)), Tile(124, Bodies.Tile(SurfaceStyle.HardLevel))];
}
