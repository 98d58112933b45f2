namespace Lexora.Scenes;

/// <summary>
/// Shown by a second instance of the game if the first one doesn't respond. The second instance must not run, because
/// both would overwrite each other's progress.
/// </summary>
public static class AlreadyOpenScene
{
    public static Scene Build() =>
        new("AlreadyOpen")
        {
            new ConfigController(),
            new LocallyService(),
            new SceneObject("Background") { new Landscape(Mode.Normal, Horizon.Board) },
            new SceneObject("Notice")
            {
                Box.Sized(900, 430),
                new Shape(Bodies.Popup),
                new SceneObject("Text")
                {
                    Box.Stretch(60, 40, 60, 230),
                    new LocallyTmpText { locallyKey = LexoraKeys.ALREADY_OPEN, Style = TextStyles.Help },
                },
                Card.MainButton(LocallyKeys.OK, Desktop.Quit),
                new SystemBackHandler { OnSystemBack = Desktop.Quit },
            },
        };
}
