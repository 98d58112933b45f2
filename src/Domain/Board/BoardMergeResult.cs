/*
 * Collects the steps of one merge by type, with null lists read as empty, so a default value
 * counts as empty.
 */
namespace Lexora.Gameplay.Domain;

/// <summary>All changes made by a picture merge, in order.</summary>
public readonly record struct BoardMergeResult(
    BoardMergeInfo Info,
    IReadOnlyList<RemoveOp> Removes,
    SubstituteOp? Substitute,
    IReadOnlyList<PromoteOp> Promotes,
    IReadOnlyList<GravityMoveOp> Gravities
)
{
    public IReadOnlyList<RemoveOp> Removes
    {
        get => field ?? [];
    } = Removes;
    public IReadOnlyList<PromoteOp> Promotes
    {
        get => field ?? [];
    } = Promotes;
    public IReadOnlyList<GravityMoveOp> Gravities
    {
        get => field ?? [];
    } = Gravities;

    /// <summary>
    /// Info is left out: a result that only describes a row, without any step, is still empty.
    /// </summary>
    public bool IsEmpty => Removes.Count == 0 && Substitute == null && Promotes.Count == 0 && Gravities.Count == 0;
}
