/*
 * Saves one PNG per mode of the board and one per sheet. The public Save chooses names, widths and
 * build functions, and the private one gives each picture a headless game of its own.
 */
namespace Lexora.Bench;

/// <summary>Saves pictures of a board in all modes, and sheets of all icons, tiles and widgets.</summary>
internal static class LookPictures
{
    public static void Save(string folder)
    {
        foreach (
            var (name, mode) in ((string, Mode)[])
                [
                    ("normal", Mode.Normal),
                    ("hard", Mode.Hard),
                    ("emoji", Mode.Emoji),
                    ("color", Mode.Color),
                    ("daily", Mode.Daily),
                    ("season", Mode.Season),
                ]
        )
        {
            Save(folder, "board-" + name, 1080, () => BoardSample.Build(mode));
        }
        Save(folder, "icons", 2000, IconSheet.Build);
        Save(folder, "tiles", 2000, TileSheet.Build);
        Save(folder, "widgets", 2000, WidgetSheet.Build);
    }

    /// <summary>
    /// Takes a function so that the scene is built only once its game exists. The second of waiting
    /// lets components start and set their states before the screenshot.
    /// </summary>
    private static void Save(string folder, string name, int width, Func<SceneObject> build)
    {
        using var game = new HeadlessGame(width, 1920);
        game.Stage.Root.Add(build());
        game.Wait(1);
        game.SaveScreenshot(Path.Combine(folder, name + ".png"));
    }
}
