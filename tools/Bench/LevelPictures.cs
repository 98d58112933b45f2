/*
 * Lets the solver play each requested level in a test game, and takes screenshots on the way. A
 * level with painted words gets its half-solved picture before the drags, others from within the
 * loop.
 */
using Lexora.Game.Tests;
using Lexora.LevelCompiler.Playing;

namespace Lexora.Bench;

/// <summary>
/// Saves pictures of levels while they are played: at the start, during a drag, half solved and just won.
/// </summary>
internal static class LevelPictures
{
    public static void Save(string folder, string language, (int Width, int Height) window, IEnumerable<int> levels)
    {
        foreach (var number in levels)
        {
            // Start each level as a new player, because the game starts in the lobby after the first win.
            using var files = new TestFiles();
            Locally.SaveDeviceLanguageCode(language);
            using var game = new TestGame(window.Width, window.Height);
            // Pads the number to three digits, so level 7 gives files such as "007-start.png" and
            // they sort by level.
            Save(game, number, Path.Combine(folder, $"{number:000}"));
        }
    }

    private static void Save(TestGame game, int number, string path)
    {
        game.Open(number);
        Save("start");

        var solution = Solver.Solve(LevelManager.Instance.CurrentLoadedLevel!, 0)!;
        if (solution.Painted.Count > 0)
        {
            game.Paint(solution.Painted[0], words: 3);
            ShowHint();
            Save("half");
        }

        var drags = solution.Drags;
        foreach (var (index, (word, target)) in drags.Index())
        {
            // The middle drag is held for its picture and then released. With 8 drags that is
            // index 4, and the half-solved picture follows at index 5 (8 * 2 / 3). With one or two
            // drags both indexes are equal, and this case wins.
            if (index == drags.Count / 2)
            {
                game.Hold(word, target);
                Save("drag");
                game.Release();
                continue;
            }

            game.Drag(word, target);
            if (index == drags.Count * 2 / 3)
            {
                game.Rest();
                ShowHint();
                Save("half");
            }
        }

        // Skipped when the drags didn't find all categories, since the wait below would have
        // nothing to wait for.
        if (CategoryManager.Instance.AllCategoriesFound)
        {
            game.WaitFor(
                () => CategoryManager.Instance.wordCategories.TrueForAll(static category => category.IsCompleted),
                "the last row"
            );
            game.Wait(0.3);
            Save("won");
        }

        void ShowHint()
        {
            WordManager.Instance.ShowHint();
            game.Wait(2.5);
        }

        void Save(string state) => game.Screen.SaveScreenshot($"{path}-{state}.png");
    }
}
