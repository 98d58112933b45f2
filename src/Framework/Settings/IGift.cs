namespace Vex.RemoteConfigs;

/// <summary>A part of a settings record that promises the player something.</summary>
public interface IGift
{
    /// <summary>Whether nothing would come of it.</summary>
    bool IsEmpty { get; }
}
