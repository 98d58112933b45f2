namespace Lexora.Services;

/// <summary>The clock that the game's offers, gifts and events follow.</summary>
public static class VexDateTime
{
    public static DateTime Now => Clock.UtcNow;

    public static DateTime LocalNow => Clock.UtcNow.ToLocalTime();
}
