using System.Runtime.InteropServices;
using Lexora.Game.Tests;

namespace Lexora.Bench;

/// <summary>What was measured, told in one line beside what it must stay under.</summary>
internal static class Benchmark
{
    public static void Print(string what, double value, string unit, double aim) =>
        Console.WriteLine(FormattableString.Invariant($"{what}: {value:G3} {unit} (aim: {aim})"));

    /// <summary>Milliseconds of processor time, on all threads.</summary>
    public static double MeasureCpuTime(Action work)
    {
        var before = Environment.CpuUsage.TotalTime;
        work();
        return (Environment.CpuUsage.TotalTime - before).TotalMilliseconds;
    }

    /// <summary>
    /// Milliseconds for which this thread alone was busy, however many others want the machine. Only Linux can tell;
    /// elsewhere all threads count.
    /// </summary>
    public static double MeasureThreadCpuTime(Action work)
    {
        var before = ReadThreadClock();
        work();
        return ReadThreadClock() - before;
    }

    /// <summary>What each frame costs for so many seconds.</summary>
    /// <param name="cost"><see cref="MeasureCpuTime"/> or <see cref="MeasureThreadCpuTime"/>.</param>
    public static List<double> MeasureFrames(TestGame game, double seconds, Func<Action, double> cost)
    {
        var frames = new List<double>();
        for (var end = Clock.Real + seconds; Clock.Real < end; )
        {
            frames.Add(cost(() => game.Wait()));
        }

        return frames;
    }

    private static double ReadThreadClock()
    {
        const int OfThisThread = 3;
        if (!OperatingSystem.IsLinux())
        {
            return Environment.CpuUsage.TotalTime.TotalMilliseconds;
        }

        _ = Read(OfThisThread, out var time);
        return time.Seconds * 1e3 + time.Nanoseconds / 1e6;
    }

    [DllImport("libc", EntryPoint = "clock_gettime")]
    private static extern int Read(int clock, out TimeSpec time);

    private readonly record struct TimeSpec(long Seconds, long Nanoseconds);
}
