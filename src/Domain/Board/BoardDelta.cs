namespace Lexora.Gameplay.Domain;

/// <summary>The changes that an operation made to the board; empty if it was refused.</summary>
public readonly record struct BoardDelta(
    IReadOnlyList<BoardCellChange> ChangedCells,
    IReadOnlyList<BoardCategoryCompleteResult> CategoryCompletions,
    BoardColorCompleteResult? PaintCompletion
)
{
    public static readonly BoardDelta Empty;

    public IReadOnlyList<BoardCellChange> ChangedCells
    {
        get => field ?? [];
    } = ChangedCells;

    public IReadOnlyList<BoardCategoryCompleteResult> CategoryCompletions
    {
        get => field ?? [];
    } = CategoryCompletions;

    public bool IsEmpty => ChangedCells.Count == 0 && CategoryCompletions.Count == 0 && PaintCompletion == null;
}
