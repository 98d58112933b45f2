namespace Vex.RemoteConfigs;

/// <summary>Source of a record's remote values. Only <see cref="RemoteConfigPlatform.Skyloom"/> is in use.</summary>
public enum RemoteConfigPlatform
{
    Firebase,
    Skyloom,
    GameAnalytics,
}
