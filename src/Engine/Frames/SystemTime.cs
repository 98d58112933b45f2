using System.Diagnostics;
using System.Runtime.InteropServices;

namespace Lexora.Engine;

/// <summary>Time since the start of the game. It goes on while the machine sleeps, so that a wait over the night ends in the morning.</summary>
public sealed partial class SystemTime : ITimeSource
{
    /// <summary>The system's clock that counts sleep. On Windows the stopwatch does so itself.</summary>
    private static readonly int SleepInclusiveClock =
        OperatingSystem.IsLinux() ? 7
        : OperatingSystem.IsMacOS() ? 6
        : -1;

    private static readonly double Start =
        SecondsSinceBoot - (DateTime.Now - Process.GetCurrentProcess().StartTime).TotalSeconds;

    public double Seconds => SecondsSinceBoot - Start;

    public DateTime UtcNow => DateTime.UtcNow;

    private static double SecondsSinceBoot =>
        SleepInclusiveClock >= 0 && ReadClock(SleepInclusiveClock, out var time) == 0
            ? time.Seconds + time.Nanoseconds / 1e9
            : Stopwatch.GetTimestamp() / (double)Stopwatch.Frequency;

    [LibraryImport("libc", EntryPoint = "clock_gettime")]
    private static partial int ReadClock(int clock, out TimeSpec time);

    private readonly record struct TimeSpec(long Seconds, long Nanoseconds);
}
