namespace Lexora.Configs;

/// <summary>
/// Changes how a nested record of the save is merged. By default, merging the cloud save into the local save makes both
/// refer to the same nested record, so later changes apply to both.
/// </summary>
[AttributeUsage(AttributeTargets.Field)]
public sealed class MergeRuleAttribute : Attribute
{
    /// <summary>Name of the corresponding field in the other type of save record, if it differs.</summary>
    public string? With { get; init; }

    /// <summary>
    /// Whether the cloud record's values are merged into the local record's own object. Otherwise, both records share
    /// the cloud record's object.
    /// </summary>
    public bool HasOwnCopy { get; init; }

    /// <summary>Whether the field is left unchanged when two local records are merged.</summary>
    public bool SkipsLocalMerge { get; init; }
}
