namespace Lexora.Kit;

/// <summary>The name of the game, laid in glazed tiles by a playful hand.</summary>
public static class WordMark
{
    /// <summary>How far below the top of the canvas its middle lies.</summary>
    public const float SplashHeight = 642;

    private const float Side = 140;
    private const float Pitch = 152;

    private static readonly (string Letter, Glaze Glaze, float Turn, float Rise)[] Tiles =
    [
        ("L", Glazes.Coral, -4, -8),
        ("E", Glazes.Honey, 2, 8),
        ("X", Glazes.Fern, -1, -2),
        ("O", Glazes.Sky, 2, 6),
        ("R", Glazes.Iris, -2, -6),
        ("A", Glazes.Rose, 4, 4),
    ];

    /// <summary>For the canvas, or for a window of any shape around it.</summary>
    public static SceneObject Build(float height)
    {
        var mark = new SceneObject("Word mark")
        {
            Box.Sized(Stage.CanvasWidth, 200, y: Stage.CanvasHeight / 2 - height),
            new KeptPicture(),
        };
        foreach (var (place, (letter, glaze, turn, rise)) in Tiles.Index())
        {
            var tile = new SceneObject(letter)
            {
                Box.Sized(Side, 162, x: (place - (Tiles.Length - 1) / 2f) * Pitch, y: rise),
                new Shape(
                    Bodies.Slab(Coat.Glazed(glaze), 36, 16) with
                    {
                        Shadow = new(10, 9, Palette.Shadow.Fade(0.3f)),
                    }
                ),
                new SceneObject("Letter")
                {
                    Box.Stretch(bottom: 16),
                    new Label(letter, TextStyles.Result with { Size = 124, Steps = null, Fill = glaze.Text }),
                },
            };
            tile.Box.Turn = turn;
            mark.Add(tile);
        }

        return mark;
    }
}
