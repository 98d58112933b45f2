using System.Diagnostics;
using Lexora.Game.Tests;
using Lexora.WindowPlayer;

namespace Lexora.Bench;

/// <summary>Measures how much the memory grows in an hour of play with all popups between the levels.</summary>
internal static class SoakBench
{
    private const int FirstLevel = 21;

    /// <summary>
    /// Number of different levels. They are repeated, because new ones add words and pictures that are cached on
    /// purpose.
    /// </summary>
    private const int Levels = 20;
    private const double Minute = 60;

    /// <summary>
    /// Runs one game that draws in memory and one that uses the graphics card (or its emulation), in parallel.
    /// </summary>
    public static void Run()
    {
        using var screen = new VirtualScreen();
        foreach (var game in Enum.GetNames<RenderBackend>().Select(Start).ToList())
        {
            game.WaitForExit();
        }

        Process Start(string way) =>
            Process.Start(
                new ProcessStartInfo(Environment.ProcessPath!, ["hour", way])
                {
                    Environment = { ["DISPLAY"] = screen.Name, ["SDL_AUDIODRIVER"] = "dummy" },
                }
            )!;
    }

    public static void Play(RenderBackend drawnBy)
    {
        using var files = new TestFiles();
        using var window = new Window("Lexora", drawnBy: drawnBy);
        using var game = new TestGame();
        game.Screen.IsDrawn = true;
        game.Screen.ShowFrame = window.Surface.Show;
        game.Open(FirstLevel);

        // By then, most caches are filled.
        var before = Play(10 * Minute);
        var after = Play(60 * Minute);
        Benchmark.Print(
            $"memory that an hour of play adds, drawn by {drawnBy}",
            (after.All - before.All) / 1e6,
            "MB",
            10
        );
        Benchmark.Print(
            $"of that, objects of the game, drawn by {drawnBy}",
            (after.Objects - before.Objects) / 1e6,
            "MB",
            1
        );

        (long All, long Objects) Play(double seconds)
        {
            var heard = new float[20 * Mixer.Rate];
            for (var end = Clock.Real + seconds; Clock.Real < end; )
            {
                game.Win();
                if (TestGame.Level == FirstLevel + Levels)
                {
                    game.Open(FirstLevel);
                }

                // There is no sound device. Sounds only end when they are played, so read them here.
                Mixer.Main.Mix(heard);
            }

            var objects = GC.GetTotalMemory(forceFullCollection: true);
            window.Surface.PurgeCache();
            MemoryCleanup.ReleaseUnused();
            return (Environment.WorkingSet, objects);
        }
    }
}
