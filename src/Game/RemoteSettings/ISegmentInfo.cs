namespace Vex.RemoteConfigs.Skyloom;

/// <summary>The player's segment, and the remote settings that belong to it.</summary>
public interface ISegmentInfo
{
    /// <summary>Raised when a feature flag changes, with its name and new value.</summary>
    event Action<string, string?>? FeatureFlagChanged;

    string? SegmentName { get; }

    string? CreativeSegmentName { get; }

    /// <summary>Variants of settings records that the segment uses. Null until the backend has responded.</summary>
    LinkedConfigVariant[]? LinkedConfigs { get; }
}
