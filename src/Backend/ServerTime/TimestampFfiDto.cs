namespace Skyloom.Joybay.System;

/// <summary>A time as exchanged with native callers: seconds and nanoseconds, or nanoseconds only.</summary>
public readonly record struct TimestampFfiDto(long Seconds, int Nanos)
{
    public override string ToString() => $"seconds: {Seconds}, nanos: {Nanos}";
}

public static class TimestampFfiDtoExtensions
{
    private const long Ticks = 1_000_000_000;

    public static long AsLong(this TimestampFfiDto time) => checked((time.Seconds * Ticks) + time.Nanos);

    public static TimestampFfiDto AsTimestampFfiDto(this long nanoseconds) =>
        new(nanoseconds / Ticks, (int)(nanoseconds % Ticks));
}
