/*
 * Plays the game through TestGame and writes PNG files to a folder, in two separate runs. Save
 * covers the splash screen, lobbies after solved levels, the level list, the debug panel and two
 * sheets of lobby parts, while SaveGifts follows the pop-ups and daily goals of the lobby over
 * time. Both hold one TestFiles for the whole run and save the language code before they create
 * the TestGame that should use it. File names are put together from scene, language, step or
 * window width, and these must stay distinct within a folder.
 */
using Lexora.Game.Tests;

namespace Lexora.Bench;

/// <summary>
/// Saves pictures of the splash screen, the lobby and the level list in several languages and window sizes.
/// </summary>
internal static class ScreenPictures
{
    /// <summary>
    /// Only the width goes into the file names, so two entries of equal width would share one path.
    /// </summary>
    private static readonly (int Width, int Height)[] Windows = [(400, 700), (1280, 720), (2560, 1440), (1080, 1920)];

    /// <summary>Saves pictures of the lobby while the player receives gifts and opens the daily goals.</summary>
    public static void SaveGifts(string folder)
    {
        using var files = new TestFiles();
        files.OverrideSettings(typeof(GameplaySettings), """{ "dailyGoals": 3 }""");
        foreach (var language in (string[])["en", "ar", "hi"])
        {
            Locally.SaveDeviceLanguageCode(language);
            using var game = new TestGame();
            game.Open(11);
            WelcomeBackManager.Instance.RunDebugTestLongInactivity();
            game.Solve();
            // Answer returns false whatever it does, so only reaching the lobby ends this wait. It
            // is called for its side effect, which is to tap pop-ups that appear on the way.
            game.WaitFor(
                () => ScreenTransitionManager.CurrentScreen == TransitionScreenType.Lobby || Answer(game),
                "the lobby"
            );
            // Takes 40 pictures 0.25 s apart, which covers 10 s of game time. Pop-ups are answered
            // only after pictures 3, 7, 11 and so on up to 39, so that they can be seen in the
            // pictures between.
            for (var number = 0; number < 40; number++)
            {
                game.Wait(0.25);
                SavePicture($"{number:00}");
                if (PopUpsManager.CurrentPopUp is { InputEnabled: true } && number % 4 == 3)
                {
                    Answer(game);
                }
            }

            var goals = game.Screen.Stage.FindAll<DailyGoalsUIController>().Single();
            goals.ToggleUI();
            game.Wait(0.5);
            SavePicture("goals");
            game.Screen.Tap(TestGame.PositionOf(game.Screen.Stage.FindAll<DailyGoalsGiftBox>().Single()));
            game.Wait(0.5);
            SavePicture("goals-tooltip");
            goals.ToggleUI();
            game.Wait(0.5);
            SavePicture("closed");

            void SavePicture(string name)
            {
                game.Screen.SaveScreenshot(Path.Combine(folder, $"gifts-{language}-{name}.png"));
            }
        }

        static bool Answer(TestGame game)
        {
            if (PopUpsManager.CurrentPopUp is { InputEnabled: true } popup)
            {
                // Taps the last button in the Sun style, or the pop-up itself if it has no such
                // button.
                game.Screen.Tap(
                    TestGame.PositionOf(
                        popup.Object.FindAll<Button>().LastOrDefault(static button => button.Style == SurfaceStyle.Sun)
                            ?? (Component)popup
                    )
                );
            }

            return false;
        }
    }

    public static void Save(string folder)
    {
        using var files = new TestFiles();
        Locally.SaveDeviceLanguageCode("en");
        using (var splash = new TestGame(BootScene.Build()))
        {
            // Sets a fixed progress, so that the picture doesn't depend on how long the splash has
            // been running.
            splash.Screen.Stage.FindAll<SplashAnimation>().Single().SetProgress(0.46f);
            SaveAll(splash, "splash");
        }

        foreach (var language in (string[])["en", "ar", "hi"])
        {
            Locally.SaveDeviceLanguageCode(language);
            using var game = new TestGame();
            SaveLobby(game, 3, $"lobby-{language}-first");
            SaveLobby(game, 12, $"lobby-{language}");
            SaveLobby(game, 21, $"lobby-{language}-hard");
            SaveLobby(game, 31, $"lobby-{language}-color");
        }

        Locally.SaveDeviceLanguageCode("en");
        using (var game = new TestGame())
        {
            DebugService.Instance.Initialize();
            game.GoTo(ScreenType.MainMenu);
            game.Screen.Stage.FindAll<MainMenuManager>().Single().LoadLevelSelectScreen();
            game.Wait(0.5);
            SaveAll(game, "levels");
            game.Screen.Stage.FindAll<DebugPanel>().Single().Show();
            game.Wait(0.5);
            SaveAll(game, "debug");
            DebugService.HidePanel();
            // SaveAll has left the screen at 540 x 960, so it is enlarged here for both sheets.
            // Both are built before the first pass of the loop, and the first stays on the stage
            // when the second is added.
            game.Screen.Resize(2000, 1920);
            foreach (
                var (name, sheet) in ((string, SceneObject)[])
                    [("lobby-parts", LobbySheet.Build()), ("lobby-buttons", LobbyButtonSheet.Build())]
            )
            {
                game.Screen.Stage.Root.Add(sheet);
                game.Wait(1.5);
                game.Screen.SaveScreenshot(Path.Combine(folder, name + ".png"));
            }
        }

        void SaveLobby(TestGame game, int level, string name)
        {
            // Plays the level before the requested one: for level 12, it opens 11, solves it and
            // then enters the lobby.
            game.Open(level - 1);
            game.Solve();
            game.GoToLobby();
            // These pictures, 0.3 to 1.2 s after GoToLobby returns, show the lobby while it
            // changes. After 2 more seconds, SaveAll adds one picture per window size, so each
            // call writes eight files.
            for (var step = 1; step <= 4; step++)
            {
                game.Wait(0.3);
                game.Screen.SaveScreenshot(Path.Combine(folder, $"{name}-{step}.png"));
            }

            game.Wait(2);
            SaveAll(game, name);
            game.GoToBoard();
        }

        void SaveAll(TestGame game, string name)
        {
            foreach (var (width, height) in Windows)
            {
                game.Screen.Resize(width, height);
                game.Screen.SaveScreenshot(Path.Combine(folder, $"{name}-{width}.png"));
            }

            // Later steps of the same game should not run in the last window size of the list.
            game.Screen.Resize(540, 960);
        }
    }
}
