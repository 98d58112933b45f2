namespace Lexora.Gameplay.Domain;

public sealed partial class BoardModel
{
    /// <summary>Paints a visible, unrevealed word with a marker color.</summary>
    public BoardDelta TryPaint(int gridIndex, int markerColorIndex)
    {
        var position = FindCellListPos(gridIndex);
        var refused =
            markerColorIndex < 0
            || position < 0
            || _cells[position].IsRevealed
            || _cells[position].IsHidden
            || _cells[position].PaintColorIndex == markerColorIndex;
        return refused ? BoardDelta.Empty : new([Paint(position, markerColorIndex)], [], null);
    }

    /// <summary>Removes the paint from a word.</summary>
    public BoardDelta TryUnpaint(int gridIndex) =>
        GetPaintColor(gridIndex) < 0 ? BoardDelta.Empty : new([Paint(FindCellListPos(gridIndex), -1)], [], null);

    /// <summary>Returns the index of the color painted on the word in a cell, or -1.</summary>
    public int GetPaintColor(int gridIndex) => TryGetCellAtGridIndex(gridIndex)?.PaintColorIndex ?? -1;

    /// <summary>
    /// Checks whether enough words for a full row are painted with a color. If all of them belong to one category, they
    /// are gathered in one row. Otherwise their paint is cleared, except for the preserved words.
    /// <see cref="BoardDelta.PaintCompletion"/> contains what happened.
    /// </summary>
    public BoardDelta TryCompletePaintedCategory(
        int markerColorIndex,
        IReadOnlyCollection<int>? preservedSequenceIndices
    )
    {
        var painted = CollectPaintedCells(markerColorIndex);
        if (markerColorIndex < 0 || painted.Count == 0 || painted.Count < _columns)
        {
            return BoardDelta.Empty;
        }

        return painted.TrueForAll(cell => Same(cell.Category, painted[0].Category))
            ? BuildGatherResult(markerColorIndex, painted)
            : BuildResetResult(markerColorIndex, painted, preservedSequenceIndices ?? []);
    }

    private BoardCellChange Paint(int position, int color)
    {
        _cells[position] = _cells[position].WithPaint(color);
        return new(_cells[position].GridIndex, _cells[position].SequenceIndex, BoardChangeKind.Painted);
    }

    private List<BoardCell> CollectPaintedCells(int markerColorIndex) =>
        _cells.FindAll(cell => cell.PaintColorIndex == markerColorIndex && !cell.IsHidden && !cell.IsRevealed);

    private BoardDelta BuildGatherResult(int markerColorIndex, List<BoardCell> painted)
    {
        var category = painted[0].Category;
        var targetRow = SelectTargetRowForGather(painted);
        var swaps = ComputeGatherSwaps(targetRow, category, painted);

        var changes = new List<BoardCellChange>();
        foreach (var swap in swaps)
        {
            ExchangeWords(FindCellListPos(swap.GathererGridIndex), FindCellListPos(swap.VacatorGridIndex), changes);
        }

        var completions = new List<BoardCategoryCompleteResult>();
        ProcessCascadeCompletions(changes, completions, targetRow);

        return new(
            changes,
            completions,
            BoardColorCompleteResult.Gather(
                markerColorIndex,
                category,
                painted[0].LocalizedCategory,
                targetRow,
                painted.ConvertAll(cell => cell.GridIndex),
                painted.ConvertAll(cell => cell.SequenceIndex),
                swaps,
                _allPictureCategories.Exists(picture => Same(picture, category))
            )
        );
    }

    /// <summary>
    /// Returns the row that already contains most of the painted words. If several rows have equally many, returns the
    /// highest one.
    /// </summary>
    private int SelectTargetRowForGather(List<BoardCell> painted) =>
        painted.CountBy(cell => cell.GridIndex / _columns).OrderBy(row => (row.Value, row.Key)).Last().Key;

    /// <summary>
    /// Pairs each painted word outside of the target row with a word in that row that belongs to another category.
    /// </summary>
    private List<BoardPaintGatherSwap> ComputeGatherSwaps(int targetRow, string category, List<BoardCell> painted)
    {
        var outsiders = painted.Where(cell => cell.GridIndex / _columns != targetRow);
        var strangers = RowCells(targetRow).Where(cell => !Same(cell.Category, category));
        return
        [
            .. outsiders.Zip(strangers, (gatherer, vacator) =>
                new BoardPaintGatherSwap(
                    gatherer.GridIndex,
                    gatherer.SequenceIndex,
                    vacator.GridIndex,
                    vacator.SequenceIndex
                )
            ),
        ];
    }

    private BoardDelta BuildResetResult(
        int markerColorIndex,
        List<BoardCell> painted,
        IReadOnlyCollection<int> preservedSequenceIndices
    )
    {
        painted.RemoveAll(cell => preservedSequenceIndices.Contains(cell.SequenceIndex));
        if (painted.Count == 0)
        {
            return BoardDelta.Empty;
        }

        return new(
            painted.ConvertAll(cell => Paint(FindCellListPos(cell.GridIndex), -1)),
            [],
            BoardColorCompleteResult.Reset(
                markerColorIndex,
                painted.ConvertAll(cell => cell.GridIndex),
                painted.ConvertAll(cell => cell.SequenceIndex)
            )
        );
    }
}
