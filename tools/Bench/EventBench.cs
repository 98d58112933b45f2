/*
 * Runs one test game through the lobby, the calendar and the event window, and prints a cost for
 * each. The steps build on each other: the art must be ready and the introductions marked as seen
 * before the lobby is opened, and the calendar is closed before the event window is measured.
 * LoadArt times single frames on the main thread, while the openings are measured as CPU time
 * including a short wait.
 */
using Lexora.Game.Tests;

namespace Lexora.Bench;

/// <summary>
/// Measures how long the lobby takes to load event art, and to open the calendar and the event window.
/// </summary>
internal static class EventBench
{
    public static void Run()
    {
        using var files = new TestFiles();
        files.OverrideSettings(
            typeof(GameplaySettings),
            """{ "dailyGoals": 0, "progressBarGift": 0, "dailyChallenges": 12, "holidayOffer": 0 }"""
        );
        TestGame.SetBackend("""{ "isDeveloper": true, "faults": { "*": { "delay": 0 } } }""");
        using var game = new TestGame();
        game.Open(20);
        game.WaitFor(static () => SeasonEventManager.Instance.IsThemeArtReady, "the art of the event");
        // Marks the introductions as already seen before the lobby opens, so that they don't get
        // into the measurements.
        SaveManager.SeasonEvent!.unlockShown = true;
        SaveManager.SeasonEvent.tutorialDone = true;
        DailyChallengeManager.Instance.IsFtueCompleted = true;
        DailyChallengeManager.Instance.IsSplashShown = true;
        SaveManager.IsColorLevelSplashShown = true;
        game.GoTo(ScreenType.MainMenu);
        game.Wait(3);
        game.Screen.IsDrawn = true;
        game.Wait(0.1);
        Benchmark.Print("slowest frame while event art loads in the lobby", LoadArt(game), "ms on the main thread", 5);

        // The wait is part of the measured work, because the frames that follow the call belong to
        // the cost of opening.
        var opening = Benchmark.MeasureCpuTime(() =>
        {
            PopUpsManager.ShowPopUp<DailyChallengePopUpView>();
            game.Wait(0.03);
        });
        Benchmark.Print("calendar, first opening", opening, "ms of CPU time until it is visible", 20);
        game.Wait(1);
        // The cast relies on the calendar being the current pop-up, so nothing else may open
        // during the wait above.
        var calendar = (DailyChallengePopUpView)PopUpsManager.CurrentPopUp!;
        calendar.PreviousMonth();
        Benchmark.Print(
            "calendar, changing the month at 540 x 960",
            Benchmark.MeasureFrames(game, 0.4, Benchmark.MeasureCpuTime).Average(),
            "ms of CPU time per frame",
            3
        );
        calendar.Close();
        game.Wait(1);

        opening = Benchmark.MeasureCpuTime(() =>
        {
            SeasonEventManager.Instance.OpenEventWindow();
            game.Wait(0.03);
        });
        Benchmark.Print("event window, first opening", opening, "ms of CPU time until it is visible", 20);
        Benchmark.Print(
            "event window, opening animation at 540 x 960",
            Benchmark.MeasureFrames(game, 0.4, Benchmark.MeasureCpuTime).Average(),
            "ms of CPU time per frame",
            8
        );
    }

    /// <summary>
    /// Reloads the event's art, and returns the duration of the slowest frame in milliseconds. As in a real window,
    /// frames don't wait for background work.
    /// </summary>
    private static double LoadArt(TestGame game)
    {
        var slowest = 0.0;
        var beforeFrame = game.Screen.BeforeFrame;
        // Without this the art from the start of the run would still be registered, and there
        // would be nothing to load.
        DLCArtService.Instance.Unregister(SeasonEventManager.Instance.EventId);
        game.Screen.BeforeFrame = null;
        SeasonEventManager.Instance.RefreshLobby();
        // Frames count only once the art is ready, so the loop covers the whole loading time plus
        // 30 frames in which the art is first shown. If loading takes 12 frames, about 42 are
        // measured.
        for (
            var framesWithArt = 0;
            framesWithArt < 30;
            framesWithArt += SeasonEventManager.Instance.IsThemeArtReady ? 1 : 0
        )
        {
            slowest = Math.Max(slowest, Benchmark.MeasureThreadCpuTime(() => game.Wait()));
            // Leaves background work time to advance between frames. The pause lies outside the
            // measured call.
            Thread.Sleep(5);
        }

        // Puts back the hook removed above, so that the later measurements run with it again.
        game.Screen.BeforeFrame = beforeFrame;
        return slowest;
    }
}
