namespace Lexora.Kit;

/// <summary>The name of the game, laid in glazed tiles by a playful hand.</summary>
public static class WordMark
{
    /// <summary>How far below the top of the canvas its middle lies.</summary>
    public const float SplashHeight = 642;

    private const float Side = 140;
    private const float Pitch = 152;

    private static readonly (string Letter, ColorShades Glaze, float Turn, float Rise)[] Tiles =
    [
        ("L", ShadePalette.Coral, -4, -8),
        ("E", ShadePalette.Honey, 2, 8),
        ("X", ShadePalette.Fern, -1, -2),
        ("O", ShadePalette.Sky, 2, 6),
        ("R", ShadePalette.Iris, -2, -6),
        ("A", ShadePalette.Rose, 4, 4),
    ];

    /// <summary>For the canvas, or for a window of any shape around it.</summary>
    public static SceneObject Build(float height)
    {
        var mark = new SceneObject("Word mark")
        {
            Box.Sized(Stage.CanvasWidth, 200, y: Stage.CanvasHeight / 2 - height),
            new BitmapCache(),
        };
        foreach (var (place, (letter, shades, turn, rise)) in Tiles.Index())
        {
            var tile = new SceneObject(letter)
            {
                Box.Sized(Side, 162, x: (place - (Tiles.Length - 1) / 2f) * Pitch, y: rise),
                new Shape(
                    Bodies.Slab(SurfaceStyle.Colored(shades), 36, 16) with
                    {
                        Shadow = new(10, 9, Palette.Shadow.Fade(0.3f)),
                    }
                ),
                new SceneObject("Letter")
                {
                    Box.Stretch(bottom: 16),
                    new Label(letter, TextStyles.Result with { Size = 124, Steps = null, Fill = shades.Text }),
                },
            };
            tile.Box.Rotation = turn;
            mark.Add(tile);
        }

        return mark;
    }
}
