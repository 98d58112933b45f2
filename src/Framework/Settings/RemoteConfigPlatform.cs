namespace Vex.RemoteConfigs;

/// <summary>Where a settings record takes its remote values from; only Skyloom has any.</summary>
public enum RemoteConfigPlatform
{
    Firebase,
    Skyloom,
    GameAnalytics,
}
