namespace Lexora.Engine;

/// <summary>Particles that start together, once or in several cycles.</summary>
/// <param name="Time">Seconds after the start of the effect.</param>
/// <param name="Interval">Seconds from one cycle to the next.</param>
public readonly record struct Burst(int Count, float Time = 0, int Cycles = 1, float Interval = 0.01f)
{
    internal int Total => Count * Cycles;

    /// <summary>Creates a burst whose particles start one after the other.</summary>
    public static Burst Chain(int count, float interval) => new(1, Cycles: count, Interval: interval);

    /// <summary>Start time of one of the particles, in seconds.</summary>
    internal float StartOf(int number) => Time + number / Count * Interval;
}
