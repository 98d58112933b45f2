using Lexora.Game.Tests;
using Lexora.LevelCompiler.Playing;

namespace Lexora.Bench;

/// <summary>Saves the pictures of the documentation: a board, the lobby and a season event.</summary>
internal static class DocumentationPictures
{
    private const string Folder = "docs/images";
    private const int BoardLevel = 12;

    /// <summary>A level at which the season event and the daily challenge are unlocked.</summary>
    private const int LobbyLevel = 24;

    public static void Save()
    {
        using var files = new TestFiles();
        Locally.SaveDeviceLanguageCode("en");
        using var game = new TestGame(450, 800);
        PlayHalf(game);
        SavePicture("board");

        game.Release();
        game.Open(LobbyLevel);
        game.WaitFor(static () => SeasonEventManager.Instance.IsThemeArtReady, "the art of the event");
        game.GoTo(ScreenType.MainMenu);
        game.CloseLobbyPopups();
        game.Wait(2);
        SavePicture("lobby");

        var save = SaveManager.SeasonEvent!;
        save.completedLevels = 3;
        save.currentLevelIndex = 3;
        save.tutorialDone = true;
        save.unlockShown = true;
        SeasonEventManager.Instance.OpenEventWindow();
        game.Wait(2);
        SavePicture("event");

        void SavePicture(string name) => game.Screen.SaveScreenshot(Path.Combine(Folder, $"{name}.png"));
    }

    /// <summary>Completes some rows, and then holds a tile over its target.</summary>
    private static void PlayHalf(TestGame game)
    {
        game.Open(BoardLevel);
        var drags = Solver.Solve(LevelManager.Instance.CurrentLoadedLevel!, 0)!.Drags;
        foreach (var (word, target) in drags.Take(drags.Count * 2 / 3))
        {
            game.Drag(word, target);
        }

        game.Rest();
        var (held, below) = drags[drags.Count * 2 / 3];
        game.Hold(held, below);
        game.Wait(0.3);
    }
}
