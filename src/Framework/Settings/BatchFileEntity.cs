namespace Vex.RemoteConfigs.Skyloom;

/// <summary>One remote variant of a settings record: the record's new values as text, and their version.</summary>
public sealed class BatchFileEntity
{
    public string? config;
    public long v;
    public string? variantName;
    public string? variantContent;
}
