using Lexora.Game.Tests;
using Lexora.LevelCompiler.Playing;

namespace Lexora.Bench;

/// <summary>Saves levels as a player sees them: at the start, with a tile in the hand, and half solved.</summary>
internal static class LevelPictures
{
    public static void Save(string folder, string language, IEnumerable<int> levels)
    {
        using var data = new OwnData();
        Locally.SaveDeviceLanguageCode(language);
        using var game = new PlayedGame();
        foreach (var number in levels)
        {
            game.Open(number);
            Save($"{number:000}-start");

            var drags = Solver.Solve(LevelManager.Instance.CurrentLoadedLevel!, 0)!.Drags;
            foreach (var (index, (word, target)) in drags.Index())
            {
                if (index == drags.Count / 2)
                {
                    game.Hold(word, target);
                    Save($"{number:000}-drag");
                    game.Release();
                    continue;
                }

                game.Drag(word, target);
                if (index == drags.Count * 2 / 3)
                {
                    game.Rest();
                    Save($"{number:000}-half");
                }
            }
        }

        void Save(string name) => game.Screen.SavePicture(Path.Combine(folder, name + ".png"));
    }
}
