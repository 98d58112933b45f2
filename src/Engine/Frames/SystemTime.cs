using System.Diagnostics;
using System.Runtime.InteropServices;

namespace Lexora.Engine;

/// <summary>
/// Time since the start of the game. It also passes while the machine sleeps, so that timers are correct afterwards.
/// </summary>
public sealed partial class SystemTime : ITimeSource
{
    /// <summary>ID of the system clock that includes sleep. On Windows, <see cref="Stopwatch"/> includes it.</summary>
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
