namespace Vex.RemoteConfigs;

/// <summary>Source of a record's remote values. Only Skyloom provides any.</summary>
public enum RemoteConfigPlatform
{
    Firebase,
    Skyloom,
    GameAnalytics,
}
