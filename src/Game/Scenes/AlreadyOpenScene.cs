namespace Lexora.Scenes;

/// <summary>What a second copy of the game shows: it would overwrite the progress that the first one makes.</summary>
public static class AlreadyOpenScene
{
    public static Scene Build() => new("AlreadyOpen")
    {
        new ConfigController(),
        new LocallyService(),
        new SceneObject("Background") { new Landscape(Mode.Normal, Horizon.Board) },
        new SceneObject("Notice")
        {
            Box.Sized(900, 240),
            new Shape(Bodies.Popup),
            new SceneObject("Text")
            {
                Box.Stretch(60, 40, 60, 40),
                new LocallyTmpText { locallyKey = LexoraKeys.ALREADY_OPEN, Style = TextStyles.Help },
            },
        },
    };
}
