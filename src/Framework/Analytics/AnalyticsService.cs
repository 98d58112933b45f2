namespace Vex.Numbers;

/// <summary>The analytics services. An event can be sent to several of them.</summary>
[Flags]
public enum AnalyticsService
{
    None = 0,
    Firebase = 2,
    Amplitude = 4,
    AppsFlyer = 8,
    Facebook = 16,
    GameAnalytics = 32,
    ByteBrew = 64,
}
