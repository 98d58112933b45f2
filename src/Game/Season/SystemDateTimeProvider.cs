namespace Lexora.SeasonEvent;

/// <summary>The device's own clock.</summary>
public sealed class SystemDateTimeProvider : IDateTimeProvider
{
    public DateTime UtcNow => Clock.UtcNow;
}
