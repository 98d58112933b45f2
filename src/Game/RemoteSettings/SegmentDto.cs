namespace Vex.RemoteConfigs.Skyloom;

/// <summary>A segment of players and the variants of settings records that it has.</summary>
public sealed class SegmentDto
{
    public string? segmentName;

    /// <summary>None while the backend hasn't told them.</summary>
    public LinkedConfigVariant[]? linkedConfigs;
}
