namespace Lexora.Kit;

/// <summary>The game's logo: its name on six colored tiles.</summary>
public static class WordMark
{
    /// <summary>Distance from the top of the canvas to the logo's center on the splash screen.</summary>
    public const float SplashHeight = 560;

    private const float Side = 140;
    private const float Pitch = 152;

    private static readonly (string Letter, ColorShades Color, float Rotation, float Y)[] Tiles =
    [
        ("L", ShadePalette.Coral, -4, -8),
        ("E", ShadePalette.Honey, 2, 8),
        ("X", ShadePalette.Fern, -1, -2),
        ("O", ShadePalette.Sky, 2, 6),
        ("R", ShadePalette.Iris, -2, -6),
        ("A", ShadePalette.Rose, 4, 4),
    ];

    /// <param name="height">Distance from the top of the canvas to the logo's center.</param>
    public static SceneObject Build(float height)
    {
        var logo = new SceneObject("Word mark")
        {
            Box.Sized(Stage.CanvasWidth, 200, y: Stage.CanvasHeight / 2 - height),
            new BitmapCache(),
        };
        foreach (var (index, (letter, color, rotation, y)) in Tiles.Index())
        {
            var tile = new SceneObject(letter)
            {
                Box.Sized(Side, 162, x: (index - (Tiles.Length - 1) / 2f) * Pitch, y: y),
                new Shape(
                    Bodies.Slab(SurfaceStyle.Colored(color), 36, 16) with
                    {
                        Shadow = new(10, 9, Palette.Shadow.Fade(0.3f)),
                    }
                ),
                new SceneObject("Letter")
                {
                    Box.Stretch(bottom: 16),
                    new Label(letter, TextStyles.Result with { Size = 124, SmallerSizes = null, Fill = color.Text }),
                },
            };
            tile.Box.Rotation = rotation;
            logo.Add(tile);
        }

        return logo;
    }
}
