namespace Lexora.Popups;

/// <summary>Introduces the colour levels in the lobby, once.</summary>
public sealed class ColorLevelSplashPopup : NewsPopup
{
    private static readonly Glaze[] Paints = [Glazes.Coral, Glazes.Honey, Glazes.Sky];

    public static SceneObject Build() => new ColorLevelSplashPopup().WithNews(
        Mode.Colour, LocallyKeys.COLOR_LEVELS_HEADER, LocallyKeys.COLOR_LEVELS_BODY,
        [.. Paints.Index().Select(static paint => PaintedTile(paint.Index, paint.Item))]);

    public override void AppearSound() => AudioService.PlaySFX("daily_goal_splash");

    /// <summary>It doesn't come again, even if the game ends while it is open.</summary>
    protected override void OnEnabled()
    {
        base.OnEnabled();
        SaveManager.IsColorLevelSplashShown = true;
    }

    /// <summary>A painted tile with the sign of its marker.</summary>
    private static SceneObject PaintedTile(int place, Glaze glaze) => new("Tile")
    {
        Box.Sized(236, 200, x: 250 * (place - 1)),
        new Shape(Bodies.Tile(Coat.Glazed(glaze))),
        new SceneObject("Sign") { Box.Square(84, y: 5), new Picture(Stamps.Of(place + 1), glaze.Text) },
    };
}
