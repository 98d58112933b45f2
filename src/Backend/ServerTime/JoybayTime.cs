/*
 * Keeps a backend time as exact seconds and nanoseconds, with UTC and local dates calculated once.
 */
using Google.Protobuf.WellKnownTypes;

namespace Skyloom.Joybay.System;

/// <summary>A time reported by the backend platform. Dates are rounded down to 100 nanoseconds.</summary>
public readonly record struct JoybayTime
{
    public JoybayTime(long seconds, int nanoseconds)
    {
        Seconds = seconds;
        Nanoseconds = nanoseconds;
        // The division drops the remainder: 250 nanoseconds become 2 ticks. Seconds too large for
        // a long of ticks throw instead of wrapping.
        UtcNow = DateTime.UnixEpoch.AddTicks(
            checked(seconds * TimeSpan.TicksPerSecond) + (nanoseconds / TimeSpan.NanosecondsPerTick)
        );
        Now = UtcNow.ToLocalTime();
    }

    /// <summary>
    /// A missing timestamp becomes the Unix epoch.
    /// </summary>
    internal JoybayTime(Timestamp? time)
        : this(time?.Seconds ?? 0, time?.Nanos ?? 0) { }

    public long Seconds { get; }

    public int Nanoseconds { get; }

    public DateTime UtcNow { get; }

    public DateTime Now { get; }

    public override string ToString() => $"{nameof(Seconds)}: {Seconds}, {nameof(Nanoseconds)}: {Nanoseconds}";
}
