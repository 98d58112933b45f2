using Lexora.Game.Tests;

namespace Lexora.Bench;

/// <summary>What the calendar with its months and the window of an event cost over the lobby.</summary>
internal static class EventBench
{
    public static void Run()
    {
        using var files = new TestFiles();
        files.OverrideSettings(
            typeof(GameplaySettings),
            """{ "dailyGoals": 0, "progressBarGift": 0, "holidayOffer": 0 }"""
        );
        TestGame.SetBackend("""{ "isDeveloper": true, "faults": { "*": { "delay": 0 } } }""");
        using var game = new TestGame();
        game.Open(20);
        game.WaitFor(static () => SeasonEventManager.Instance.IsThemeArtReady, "the art of the event");
        SaveManager.SeasonEvent!.unlockShown = true;
        SaveManager.SeasonEvent.tutorialDone = true;
        DailyChallengeManager.Instance.IsFtueCompleted = true;
        DailyChallengeManager.Instance.IsSplashShown = SaveManager.IsColorLevelSplashShown = true;
        game.GoTo(ScreenType.MainMenu);
        game.Wait(3);
        game.Screen.IsDrawn = true;
        game.Wait(0.1);
        Benchmark.Print(
            "the art of an event is loaded in the lobby, the slowest frame",
            LoadArt(game),
            "ms of the game's own thread",
            5
        );

        var first = Benchmark.MeasureCpuTime(() =>
        {
            PopUpsManager.ShowPopUp<DailyChallengePopUpView>();
            game.Wait(0.03);
        });
        Benchmark.Print(
            "the calendar opens for the first time",
            first,
            "ms of processor time to its first picture",
            20
        );
        game.Wait(1);
        var calendar = (DailyChallengePopUpView)PopUpsManager.CurrentPopUp!;
        calendar.PreviousMonth();
        Benchmark.Print(
            "a month slides in at 540 x 960",
            Benchmark.MeasureFrames(game, 0.4, Benchmark.MeasureCpuTime).Average(),
            "ms of processor time a frame",
            3
        );
        calendar.Close();
        game.Wait(1);

        first = Benchmark.MeasureCpuTime(() =>
        {
            SeasonEventManager.Instance.OpenEventWindow();
            game.Wait(0.03);
        });
        Benchmark.Print(
            "the window of an event opens for the first time",
            first,
            "ms of processor time to its first picture",
            20
        );
        Benchmark.Print(
            "it comes at 540 x 960",
            Benchmark.MeasureFrames(game, 0.4, Benchmark.MeasureCpuTime).Average(),
            "ms of processor time a frame",
            8
        );
    }

    /// <summary>Lets the art go and asks for it again, while the clock is in no hurry.</summary>
    private static double LoadArt(TestGame game)
    {
        var slowest = 0.0;
        var others = game.Screen.BeforeFrame;
        DLCArtService.Instance.Unregister(SeasonEventManager.Instance.EventId);
        game.Screen.BeforeFrame = null;
        SeasonEventManager.Instance.RefreshLobby();
        for (var after = 0; after < 30; after += SeasonEventManager.Instance.IsThemeArtReady ? 1 : 0)
        {
            slowest = Math.Max(slowest, Benchmark.MeasureThreadCpuTime(() => game.Wait()));
            Thread.Sleep(5);
        }

        game.Screen.BeforeFrame = others;
        return slowest;
    }
}
