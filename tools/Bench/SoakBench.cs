using System.Diagnostics;
using Lexora.Game.Tests;
using Lexora.WindowPlayer;

namespace Lexora.Bench;

/// <summary>Measures how much memory an hour of play adds, with one level after another.</summary>
internal static class SoakBench
{
    private const int FirstLevel = 21;

    /// <summary>
    /// Number of different levels. They are played repeatedly: new levels would add words and pictures to the caches,
    /// which would look like a memory leak.
    /// </summary>
    private const int Levels = 20;
    private const double Minute = 60;

    /// <summary>Measures all render backends at the same time, each in its own process.</summary>
    public static void Run()
    {
        using var screen = new VirtualScreen();
        foreach (var game in Enum.GetNames<RenderBackend>().Select(Start).ToList())
        {
            game.WaitForExit();
        }

        Process Start(string backend) =>
            Process.Start(
                new ProcessStartInfo(Environment.ProcessPath!, ["hour", backend])
                {
                    Environment = { ["DISPLAY"] = screen.Name, ["SDL_AUDIODRIVER"] = "dummy" },
                }
            )!;
    }

    public static void Play(RenderBackend backend)
    {
        using var files = new TestFiles();
        using var window = new Window("Lexora", drawnBy: backend);
        using var game = new TestGame();
        game.Screen.IsDrawn = true;
        game.Screen.ShowFrame = window.Surface.Show;
        game.Open(FirstLevel);

        // Compare with the state after 10 minutes, when most caches are filled.
        var before = Play(10 * Minute);
        var after = Play(60 * Minute);
        Benchmark.Print(
            $"memory added by an hour of play, drawn by {backend}",
            (after.Total - before.Total) / 1e6,
            "MB",
            10
        );
        Benchmark.Print(
            $"managed objects in that, drawn by {backend}",
            (after.Managed - before.Managed) / 1e6,
            "MB",
            1
        );

        (long Total, long Managed) Play(double seconds)
        {
            var samples = new float[20 * Mixer.Rate];
            for (var end = Clock.Real + seconds; Clock.Real < end; )
            {
                game.Win();
                if (TestGame.Level == FirstLevel + Levels)
                {
                    game.Open(FirstLevel);
                }

                // Without an audio device, sounds only end if their samples are read here.
                Mixer.Main.Mix(samples);
            }

            var managed = GC.GetTotalMemory(forceFullCollection: true);
            window.Surface.PurgeCache();
            MemoryCleanup.ReleaseUnused();
            return (Environment.WorkingSet, managed);
        }
    }
}
