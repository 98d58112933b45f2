namespace Lexora.SeasonEvent;

/// <summary>
/// The landscape behind the event's boards. Wide windows show the landscape of the event's window next to the board.
/// Others only have room for small decorations below it.
/// </summary>
public sealed class SeasonBoardScenery : Component
{
    private const float DecorationHeight = 560;
    private const float DecorationScale = 0.42f;

    /// <summary>
    /// Distance of the decorations from the window's lower edge. It keeps boats on the water, above the beach.
    /// </summary>
    private const float DecorationRise = 48;

    private readonly SceneObject wide = SeasonEventScreen.BuildWideLandscape();
    private readonly SceneObject narrow = new("Narrow")
    {
        new Landscape(Mode.Season, Horizon.Board),
        new SceneObject("Decorations") { BuildCorner(Anchor.BottomLeft), BuildCorner(Anchor.BottomRight) },
    };

    public static SceneObject Build()
    {
        var scenery = new SeasonBoardScenery();
        return new("Scenery") { scenery, scenery.wide, scenery.narrow };
    }

    protected override void OnEnabled()
    {
        Subscribe(Arrange, on => Object.Stage!.Resized += on, off => Object.Stage!.Resized -= off);
        Arrange();
    }

    /// <summary>Builds one half of the event's foreground in a corner of the window.</summary>
    private static SceneObject BuildCorner(Anchor corner)
    {
        var half = new SceneObject("Corner")
        {
            Box.Sized(Stage.CanvasWidth / 2, DecorationHeight, corner, 0, DecorationRise),
            new Mask(),
            SeasonDlcSprite.Build(Box.Sized(Stage.CanvasWidth, DecorationHeight, corner), "SE_Near"),
        };
        half.Box.Scale = new(DecorationScale);
        return new("Side") { new BitmapCache(), half };
    }

    private void Arrange()
    {
        wide.Active = Object.Stage!.VisibleRect.Width >= Horizon.MinWideWidth;
        narrow.Active = !wide.Active;
    }
}
