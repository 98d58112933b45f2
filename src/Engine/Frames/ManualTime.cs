namespace Lexora.Engine;

/// <summary>Time that stands still until somebody moves it.</summary>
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
