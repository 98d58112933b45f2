using System.Diagnostics;
using Lexora.Game.Tests;
using Lexora.WindowPlayer;

namespace Lexora.Bench;

/// <summary>
/// What an hour of play adds to the memory, one level after another, with all that comes between them.
/// </summary>
internal static class SoakBench
{
    private const int FirstLevel = 21;

    /// <summary>
    /// As many as the first minutes bring. They come again and again, since a new one adds words and pictures that are
    /// kept on purpose.
    /// </summary>
    private const int Levels = 20;
    private const double Minute = 60;

    /// <summary>In memory and with the graphics card, or a driver that imitates one, side by side.</summary>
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

        // Until then most of what is kept on purpose has been seen once.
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

                // Nobody listens here, and a sound ends only when it was heard.
                Mixer.Main.Mix(heard);
            }

            var objects = GC.GetTotalMemory(forceFullCollection: true);
            window.Surface.PurgeCache();
            MemoryCleanup.ReleaseUnused();
            return (Environment.WorkingSet, objects);
        }
    }
}
