namespace Lexora.Bench;

/// <summary>Saves the look as pictures, to be compared by eye.</summary>
internal static class LookPictures
{
    public static void Save(string folder)
    {
        foreach (var (name, mode) in ((string, Mode)[])[
            ("normal", Mode.Normal), ("hard", Mode.Hard), ("emoji", Mode.Emoji), ("colour", Mode.Colour), ("daily", Mode.Daily), ("season", Mode.Season)])
        {
            Save(folder, "board-" + name, 1080, BoardSample.Build(mode));
        }
        Save(folder, "icons", 1080, PartsSample.AllIcons());
        Save(folder, "tiles", 2000, PartsSample.Tiles());
        Save(folder, "controls", 2000, PartsSample.Controls());
    }

    private static void Save(string folder, string name, int width, SceneObject screen)
    {
        using var game = new HeadlessGame(width, 1920);
        game.Stage.Root.Add(screen);
        game.SavePicture(Path.Combine(folder, name + ".png"));
    }
}
