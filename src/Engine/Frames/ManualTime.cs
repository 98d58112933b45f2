namespace Lexora.Engine;

/// <summary>A manual clock: time only passes when <see cref="Advance"/> is called.</summary>
public sealed class ManualTime : ITimeSource
{
    public double Seconds { get; private set; }

    public DateTime UtcNow { get; set; } = new(2026, 1, 5, 12, 0, 0, DateTimeKind.Utc);

    public void Advance(double seconds)
    {
        Seconds += seconds;
        UtcNow += TimeSpan.FromSeconds(seconds);
    }
}
