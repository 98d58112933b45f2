using Lexora.Game.Tests;
using Lexora.LevelCompiler.Playing;

namespace Lexora.Bench;

/// <summary>Measures how long levels take to load, and the frame times while completed rows light up.</summary>
internal static class PlayBench
{
    public static void Run()
    {
        using var files = new TestFiles();
        var loads = new List<double>();
        var frames = new List<double>();
        using var game = new TestGame();
        game.Screen.IsDrawn = true;
        foreach (var level in (int[])[11, 21, 25, 31])
        {
            loads.Add(
                Benchmark.MeasureCpuTime(() =>
                {
                    SaveManager.CurrentLevel = level;
                    EventManager.Instance.Notify(new LevelSelectedEvent(level, GameType.MainGame));
                    game.Wait();
                })
            );
            game.Wait(2);
            Play(game, frames);
        }

        Benchmark.Print("loading a level, slowest of four", loads.Max(), "ms of CPU time until it is visible", 150);
        Benchmark.Print(
            "row lighting up on a full board at 540 x 960",
            frames.Average(),
            "ms of CPU time per frame",
            6
        );
    }

    /// <summary>
    /// Wins the current level, and records the CPU time of each frame in which completed rows light up.
    /// </summary>
    private static void Play(TestGame game, List<double> frames)
    {
        foreach (var (word, target) in Solver.Solve(LevelManager.Instance.CurrentLoadedLevel!, 0)!.Drags)
        {
            game.Drag(word, target);
            while (!GameManager.AcceptInput && !GameManager.Instance.IsCompleted)
            {
                frames.Add(Benchmark.MeasureCpuTime(() => game.Wait()));
            }
        }
    }
}
