namespace Lexora.SeasonEvent;

/// <summary>Provides the device's time.</summary>
public sealed class SystemDateTimeProvider : IDateTimeProvider
{
    public DateTime UtcNow => Clock.UtcNow;
}
