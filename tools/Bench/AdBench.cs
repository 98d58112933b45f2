using Lexora.Game.Tests;

namespace Lexora.Bench;

/// <summary>
/// What adverts cost: while they are loaded, while one fills the screen, and while a banner lies at its foot.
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
            "adverts are loaded, the slowest frame",
            Benchmark.MeasureFrames(game, 15, Benchmark.MeasureThreadCpuTime).Max(),
            "ms of the main thread",
            5
        );

        game.Screen.IsDrawn = true;
        game.WaitFor(static () => BannerAdsManager.Instance.IsBannerShowing, "a banner");
        game.Wait(1);
        game.Screen.Stage.NeedsDrawing = false;
        game.Wait(5);
        Benchmark.Print(
            "a board at rest with a banner draws anew in five seconds",
            game.Screen.Stage.NeedsDrawing ? 1 : 0,
            "times",
            0
        );

        AdsManager.Instance.HintButtonClicked(static _ => { });
        game.Wait(1);
        Benchmark.Print(
            "an advert fills the screen at 540 x 960",
            Benchmark.MeasureFrames(game, 5, Benchmark.MeasureThreadCpuTime).Average(),
            "ms of the main thread a frame",
            3
        );
    }
}
