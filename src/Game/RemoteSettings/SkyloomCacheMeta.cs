namespace Vex.RemoteConfigs.Skyloom;

/// <summary>Describes the cached settings.</summary>
public sealed class SkyloomCacheMeta
{
    public string? environment;
    public string? segmentName;
    public bool isSkipCDN;
    public long maxTimeStamp;
    public int configCount;

    /// <summary>Hash of all cached variants.</summary>
    public string? hash;
}
