namespace Vex.RemoteConfigs;

/// <summary>A reward for the player in a settings record.</summary>
public interface IGift
{
    /// <summary>Whether the player would receive nothing.</summary>
    bool IsEmpty { get; }
}
