namespace Vex.RemoteConfigs.Skyloom;

/// <summary>Metadata of the cached remote settings.</summary>
public sealed class SkyloomCacheMeta
{
    public string? environment;
    public string? segmentName;
    public bool isSkipCDN;
    public long maxTimeStamp;
    public int configCount;

    /// <summary>Hash of all cached settings files.</summary>
    public string? hash;
}
