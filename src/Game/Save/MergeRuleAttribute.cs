namespace Lexora.Configs;

/// <summary>
/// Changes how a part of the save records is merged. By default, the copies are merged into one object. On the device,
/// the local and the cloud record share this object, so that a change affects both.
/// </summary>
[AttributeUsage(AttributeTargets.Field)]
public sealed class MergeRuleAttribute : Attribute
{
    /// <summary>Name of the field in the other type of record, if it differs.</summary>
    public string? With { get; init; }

    /// <summary>Whether the local record has its own object, into which the cloud record's object is merged.</summary>
    public bool HasOwnCopy { get; init; }

    /// <summary>Whether the part is left unchanged when two local records are merged.</summary>
    public bool SkipsLocalMerge { get; init; }
}
