using System.Runtime.InteropServices;
using Lexora.Game.Tests;

namespace Lexora.Bench;

/// <summary>Measures CPU time, and prints results next to their targets.</summary>
internal static class Benchmark
{
    public static void Print(string name, double value, string unit, double target) =>
        Console.WriteLine(FormattableString.Invariant($"{name}: {value:G3} {unit} (target: {target})"));

    /// <summary>Returns the CPU time that all threads use during the work, in milliseconds.</summary>
    public static double MeasureCpuTime(Action work)
    {
        var before = Environment.CpuUsage.TotalTime;
        work();
        return (Environment.CpuUsage.TotalTime - before).TotalMilliseconds;
    }

    /// <summary>
    /// Returns the CPU time that the work takes on the current thread, in milliseconds. On systems other than Linux, it
    /// includes all threads.
    /// </summary>
    public static double MeasureThreadCpuTime(Action work)
    {
        var before = ReadThreadClock();
        work();
        return ReadThreadClock() - before;
    }

    /// <summary>Lets the game run for some seconds, and returns the CPU time of each frame.</summary>
    /// <param name="measure"><see cref="MeasureCpuTime"/> or <see cref="MeasureThreadCpuTime"/>.</param>
    public static List<double> MeasureFrames(TestGame game, double seconds, Func<Action, double> measure)
    {
        var frames = new List<double>();
        for (var end = Clock.Real + seconds; Clock.Real < end; )
        {
            frames.Add(measure(() => game.Wait()));
        }

        return frames;
    }

    private static double ReadThreadClock()
    {
        const int ThreadCpuTimeClock = 3;
        if (!OperatingSystem.IsLinux())
        {
            return Environment.CpuUsage.TotalTime.TotalMilliseconds;
        }

        _ = GetTime(ThreadCpuTimeClock, out var time);
        return time.Seconds * 1e3 + time.Nanoseconds / 1e6;
    }

    [DllImport("libc", EntryPoint = "clock_gettime")]
    private static extern int GetTime(int clock, out TimeSpec time);

    private readonly record struct TimeSpec(long Seconds, long Nanoseconds);
}
