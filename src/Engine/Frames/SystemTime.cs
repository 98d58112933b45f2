using System.Diagnostics;
using System.Runtime.InteropServices;

namespace Lexora.Engine;

/// <summary>The machine's own time. It goes on while the machine sleeps, so that a wait over the night ends in the morning.</summary>
public sealed partial class SystemTime : ITimeSource
{
    /// <summary>The system's clock that counts sleep. On Windows the stopwatch does so itself.</summary>
    private static readonly int SleeplessClock = OperatingSystem.IsLinux() ? 7 : OperatingSystem.IsMacOS() ? 6 : -1;

    public double Seconds => SleeplessClock >= 0 && ReadClock(SleeplessClock, out var time) == 0
        ? time.Seconds + time.Nanoseconds / 1e9
        : Stopwatch.GetTimestamp() / (double)Stopwatch.Frequency;

    public DateTime UtcNow => DateTime.UtcNow;

    [LibraryImport("libc", EntryPoint = "clock_gettime")]
    private static partial int ReadClock(int clock, out TimeSpec time);

    private readonly record struct TimeSpec(long Seconds, long Nanoseconds);
}
