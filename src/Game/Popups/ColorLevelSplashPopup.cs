namespace Lexora.Popups;

/// <summary>Introduces the colour levels in the lobby, once.</summary>
public sealed class ColorLevelSplashPopup : PopUp
{
    private static readonly Glaze[] Paints = [Glazes.Coral, Glazes.Honey, Glazes.Sky];

    public static SceneObject Build()
    {
        var popUp = new ColorLevelSplashPopup();
        return popUp.With(Card.Build(
            1100,
            Card.Head(Mode.Colour, 470, [.. Paints.Index().Select(static paint => Tile(paint.Index, paint.Item))]),
            Pill.Tag(Box.Sized(0, 56, Anchor.Top, 0, -442), LexoraKeys.NEW),
            Card.Title(LocallyKeys.COLOR_LEVELS_HEADER, 590),
            Card.Text(LocallyKeys.COLOR_LEVELS_BODY, 710),
            Card.MainButton(LocallyKeys.CONTINUE, popUp.CloseClicked)));
    }

    public override void AppearSound() => AudioService.PlaySFX("daily_goal_splash");

    /// <summary>It doesn't come again, even if the game ends while it is open.</summary>
    protected override void OnEnabled()
    {
        base.OnEnabled();
        SaveManager.IsColorLevelSplashShown = true;
    }

    /// <summary>A painted tile with the sign of its marker.</summary>
    private static SceneObject Tile(int place, Glaze glaze) => new("Tile")
    {
        Box.Sized(236, 200, x: 250 * (place - 1), y: 20),
        new Shape(Bodies.Tile(Coat.Glazed(glaze))),
        new SceneObject("Sign") { Box.Square(84, y: 5), new Picture(Stamps.Of(place + 1), glaze.Text) },
    };
}
