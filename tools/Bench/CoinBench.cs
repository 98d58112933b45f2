using Lexora.Game.Tests;

namespace Lexora.Bench;

/// <summary>
/// Measures the frame times while coins fly to the wallet, and while the remaining moves turn into coins after a win.
/// </summary>
internal static class CoinBench
{
    private const int Coins = 100;
    private const int Frames = 60;

    /// <summary>A color level, because the automatic solver wins color levels with the most moves left.</summary>
    private const int ColorLevel = 8;
    private const int CountingSeconds = 3;

    public static void Run()
    {
        MeasureFlyingCoins();
        MeasureMoveConversion();
    }

    private static void MeasureFlyingCoins()
    {
        using var game = new HeadlessGame(1080, 1920);
        var wallet = new SceneObject("Wallet") { Box.At(840, 40, 208, 112), new Shape(Bodies.Card(Mode.Normal)) };
        var coins = new Particles
        {
            Picture = "coin",
            Lifetime = 2,
            Speed = new(600, 1200),
            Target = wallet.Box,
        };
        game.Stage.Root.Add(BoardSample.Scenery(Mode.Normal));
        game.Stage.Root.Add(wallet);
        game.Stage.Root.Add(new SceneObject("Coins") { Box.Square(100), coins });
        game.Wait();

        coins.Emit(Coins);
        game.Wait(0.2);
        var cpuTime = Benchmark.MeasureCpuTime(() => game.Wait(Frames / 60.0));
        Benchmark.Print($"{Coins} coins flying at 1080 x 1920", cpuTime / Frames, "ms of CPU time per frame", 2);
    }

    private static void MeasureMoveConversion()
    {
        using var files = new TestFiles();
        using var game = new TestGame();
        SaveManager.IsColorLevelCompleted = true;
        game.Open(ColorLevel);
        game.Solve();
        game.WaitForPopup();
        game.Screen.IsDrawn = true;
        game.Wait();
        Benchmark.Print(
            "remaining moves turning into coins at 540 x 960",
            Benchmark.MeasureFrames(game, CountingSeconds, Benchmark.MeasureThreadCpuTime).Average(),
            "ms on the main thread per frame",
            3
        );
    }
}
