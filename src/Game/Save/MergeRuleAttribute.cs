namespace Lexora.Configs;

/// <summary>
/// How a saved record behaves when two copies of the player's progress meet, where that isn't the usual way: to merge, and
/// on the device to be the cloud record's very object, so that a change is in both at once.
/// </summary>
[AttributeUsage(AttributeTargets.Field)]
public sealed class MergeRuleAttribute : Attribute
{
    /// <summary>Its name in the record of the other kind, if that is another one.</summary>
    public string? With { get; init; }

    /// <summary>The device has an object of its own and merges the cloud's into it.</summary>
    public bool HasOwnCopy { get; init; }

    /// <summary>The device takes nothing from another copy of its own record.</summary>
    public bool SkipsLocalMerge { get; init; }
}
