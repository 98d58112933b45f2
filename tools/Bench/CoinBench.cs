using Lexora.Game.Tests;

namespace Lexora.Bench;

/// <summary>
/// What a frame costs while a hundred coins fly to their counter, and while the moves of a rich win turn into coins.
/// </summary>
internal static class CoinBench
{
    private const int Coins = 100;
    private const int Frames = 60;

    /// <summary>A colour level, which leaves the most moves to who knows it.</summary>
    private const int RichLevel = 8;
    private const int RichSeconds = 3;

    public static void Run()
    {
        Fly();
        Turn();
    }

    private static void Fly()
    {
        using var game = new HeadlessGame(1080, 1920);
        var counter = new SceneObject("Counter") { Box.At(840, 40, 208, 112), new Shape(Bodies.Card(Mode.Normal)) };
        var coins = new Particles
        {
            Picture = "coin",
            Lifetime = 2,
            Speed = new(600, 1200),
            Target = counter.Box,
        };
        game.Stage.Root.Add(BoardSample.Scenery(Mode.Normal));
        game.Stage.Root.Add(counter);
        game.Stage.Root.Add(new SceneObject("Coins") { Box.Square(100), coins });
        game.Wait();

        coins.Emit(Coins);
        game.Wait(0.2);
        var spent = Benchmark.MeasureCpuTime(() => game.Wait(Frames / 60.0));
        Benchmark.Print($"{Coins} coins flying at 1080 x 1920", spent / Frames, "ms of processor time a frame", 2);
    }

    private static void Turn()
    {
        using var files = new TestFiles();
        using var game = new TestGame();
        SaveManager.IsColorLevelCompleted = true;
        game.Open(RichLevel);
        game.Solve();
        game.WaitForPopup();
        game.Screen.IsDrawn = true;
        game.Wait();
        Benchmark.Print(
            "the moves of a rich win turn into coins at 540 x 960",
            Benchmark.MeasureFrames(game, RichSeconds, Benchmark.MeasureThreadCpuTime).Average(),
            "ms a frame",
            3
        );
    }
}
