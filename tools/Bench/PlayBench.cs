using Lexora.Game.Tests;
using Lexora.LevelCompiler.Playing;

namespace Lexora.Bench;

/// <summary>
/// What the game costs in memory while it is played: levels that come, and rows that light up on them.
/// </summary>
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

        Benchmark.Print(
            "from the request for a level to its first picture, the slowest of four",
            loads.Max(),
            "ms of processor time",
            150
        );
        Benchmark.Print(
            "a row lights up on a full board at 540 x 960",
            frames.Average(),
            "ms of processor time a frame",
            6
        );
    }

    /// <summary>Plays the level at hand until only its last row is open.</summary>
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
