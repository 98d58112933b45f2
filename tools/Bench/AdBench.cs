/*
 * Runs one game session through three measurements in a fixed order: slowest frame while ads load,
 * redraws with an idle banner, and average frame time under a full-screen ad. The later steps rely
 * on the state left by the earlier ones, since the level, the ad settings and the drawing switched
 * on for the banner all carry over.
 */
using Lexora.Game.Tests;

namespace Lexora.Bench;

/// <summary>
/// Measures the frame times while ads load and while a full-screen ad is shown. Also checks that a banner causes no
/// redraws.
/// </summary>
internal static class AdBench
{
    public static void Run()
    {
        using var files = new TestFiles();
        files.OverrideSettings(typeof(AdsSettings), """{ "bannerStartLevel": 1 }""");
        using var game = new TestGame();
        game.Open(21);
        game.Wait(2);

        var network = AdNetwork.Instance.Simulation;
        network.Scenario = network.Scenario with { FillRate = 1 };
        Halcyra.LoadFirstInterstitialAd();
        Halcyra.LoadFirstRewardedAd();
        Benchmark.Print(
            "slowest frame while ads load",
            Benchmark.MeasureFrames(game, 15, Benchmark.MeasureThreadCpuTime).Max(),
            "ms on the main thread",
            5
        );

        game.Screen.IsDrawn = true;
        // Each poll moves the pointer to the other side of x = 100, so 50 becomes 150 and 150
        // becomes 50, and no poll repeats the previous position.
        game.WaitFor(
            () =>
            {
                // Ads wait until the player moves the pointer.
                game.Screen.Move(new(game.Screen.Stage.Pointer.Position.X > 100 ? 50 : 150, 50));
                return BannerAdsManager.Instance.IsBannerShowing;
            },
            "a banner"
        );
        game.Wait(1);
        // The flag is cleared after the banner has had a second to settle, and the printed value
        // is 0 or 1, not a count of redraws.
        game.Screen.Stage.NeedsDrawing = false;
        game.Wait(5);
        Benchmark.Print("idle board with a banner, in 5 s", game.Screen.Stage.NeedsDrawing ? 1 : 0, "redraws", 0);

        AdsManager.Instance.HintButtonClicked(static _ => { });
        game.Wait(1);
        Benchmark.Print(
            "full-screen ad at 540 x 960",
            Benchmark.MeasureFrames(game, 5, Benchmark.MeasureThreadCpuTime).Average(),
            "ms on the main thread per frame",
            3
        );
    }
}
