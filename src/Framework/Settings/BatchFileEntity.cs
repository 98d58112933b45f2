namespace Vex.RemoteConfigs.Skyloom;

/// <summary>A remote variant of a settings record: its new values as JSON, and their version.</summary>
public sealed class BatchFileEntity
{
    public string? config;
    public long v;
    public string? variantName;
    public string? variantContent;
}
