using Lexora.Engine;

namespace Lexora.Bench;

/// <summary>Saves the look as pictures, to be compared by eye.</summary>
internal static class LookPictures
{
    public static void Save(string folder)
    {
        using var game = new HeadlessGame(1080, 1920);
        game.Stage.Root.Add(BoardSample.Build());
        game.SavePicture(Path.Combine(folder, "board.png"));
    }
}
