namespace Vex.RemoteConfigs.Skyloom;

/// <summary>What the cached settings were written for.</summary>
public sealed class SkyloomCacheMeta
{
    public string? environment;
    public string? segmentName;
    public bool isSkipCDN;
    public long maxTimeStamp;
    public int configCount;

    /// <summary>Of all cached variants together.</summary>
    public string? hash;
}
