namespace Lexora.Configs;

/// <summary>
/// Changes how a field of the save records is merged. By default, the local record uses the same object as the cloud
/// record after a merge, so that a change affects both.
/// </summary>
[AttributeUsage(AttributeTargets.Field)]
public sealed class MergeRuleAttribute : Attribute
{
    /// <summary>Name of the corresponding field in the other save record, if it differs.</summary>
    public string? With { get; init; }

    /// <summary>
    /// Whether the local record keeps its own object, into which the cloud record's object is merged.
    /// </summary>
    public bool HasOwnCopy { get; init; }

    /// <summary>Whether the field is left unchanged when two local records are merged.</summary>
    public bool SkipsLocalMerge { get; init; }
}
