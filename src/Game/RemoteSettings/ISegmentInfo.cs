namespace Vex.RemoteConfigs.Skyloom;

/// <summary>Knows what the backend has decided for the player, and which settings go with it.</summary>
public interface ISegmentInfo
{
    /// <summary>A flag has another value; told with its name and the new value.</summary>
    event Action<string, string?>? FeatureFlagChanged;

    string? SegmentName { get; }

    string? CreativeSegmentName { get; }

    /// <summary>None until the backend has told them.</summary>
    LinkedConfigVariant[]? LinkedConfigs { get; }
}
