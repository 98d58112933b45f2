namespace Vex.RemoteConfigs.Skyloom;

/// <summary>A player segment and the variants of settings records that it uses.</summary>
public sealed class SegmentDto
{
    public string? segmentName;

    /// <summary>Variants of settings records that the segment uses. Null if the document contains none.</summary>
    public LinkedConfigVariant[]? linkedConfigs;
}
