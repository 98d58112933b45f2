/*
 * Keeps 10,000 tweens running in a game that isn't drawn, and reports the CPU time per frame.
 */
namespace Lexora.Bench;

/// <summary>Measures a large number of tweens, each of which restarts when it ends.</summary>
internal static class TweenBench
{
    private const int Tweens = 10_000;
    private const int Frames = 300;

    public static void Run()
    {
        using var game = new HeadlessGame { IsDrawn = false };
        for (var i = 0; i < Tweens; i++)
        {
            // Durations are spread from 0.2 to nearly 0.5 s, so that the restarts don't all fall
            // into the same frame.
            Move(0.2f + 0.3f * i / Tweens);
        }

        game.Wait(1);
        // Waits 5 s, which is 300 frames at 60 per second; the division below relies on this rate.
        var cpuTime = Benchmark.MeasureCpuTime(() => game.Wait(Frames / 60.0));
        Benchmark.Print($"{Tweens} tweens", cpuTime / Frames, "ms of CPU time per frame", 2);
    }

    private static void Move(float duration) =>
        Tween.Run(null, duration, static _ => { }, completed: () => Move(duration));
}
