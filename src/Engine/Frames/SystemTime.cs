using System.Diagnostics;

namespace Lexora.Engine;

/// <summary>The machine's own time.</summary>
public sealed class SystemTime : ITimeSource
{
    public double Seconds => Stopwatch.GetTimestamp() / (double)Stopwatch.Frequency;

    public DateTime UtcNow => DateTime.UtcNow;
}
