namespace Lexora.Gameplay.Domain;

public sealed partial class BoardModel
{
    /// <summary>
    /// Swaps the words of two cells and processes the rows that the swap has completed. Returns an empty result if the
    /// swap is refused.
    /// </summary>
    public BoardDelta TrySwap(int gridIndexA, int gridIndexB) =>
        SwapEntries([(FindCellListPos(gridIndexA), FindCellListPos(gridIndexB))]);

    /// <summary>
    /// Moves a glued group by swapping pairs of words (given by sequence index) in the given order. Completed rows are
    /// only processed afterwards. If any pair is refused, nothing changes and the result is empty.
    /// </summary>
    public BoardDelta TrySwapPairs(IReadOnlyList<(int Word, int Other)> pairs)
    {
        var entryOf = new Dictionary<int, int>();
        var entries = new (int, int)[pairs.Count];
        for (var i = 0; i < entries.Length; i++)
        {
            var (word, other) = pairs[i];
            entryOf.TryAdd(word, FindWordListPos(word));
            entryOf.TryAdd(other, FindWordListPos(other));
            entries[i] = (entryOf[word], entryOf[other]);
            (entryOf[word], entryOf[other]) = (entryOf[other], entryOf[word]);
        }

        return SwapEntries(entries);
    }

    /// <summary>Processes the rows that became complete when a plank was removed.</summary>
    public BoardDelta DetectCompletionsAfterUnlock()
    {
        var changes = new List<BoardCellChange>();
        var completions = new List<BoardCategoryCompleteResult>();
        ProcessCascadeCompletions(changes, completions, priorityRow: -1);
        return new(changes, completions, null);
    }

    /// <summary>Whether the word still has a plank, which prevents it from moving.</summary>
    public bool IsSequenceIndexBoardedAndLocked(int sequenceIndex) =>
        _obstacles?.IsSequenceIndexBoarded(sequenceIndex) == true;

    /// <summary>Marks a single word as revealed.</summary>
    public BoardDelta Reveal(int gridIndex)
    {
        var changes = new List<BoardCellChange>(1);
        RevealCell(gridIndex, changes);
        return new(changes, [], null);
    }

    private BoardDelta SwapEntries(ReadOnlySpan<(int A, int B)> entries)
    {
        foreach (var (a, b) in entries)
        {
            if (a < 0 || b < 0 || a == b || _cells[a].IsRevealed || _cells[b].IsRevealed || _columns == 0)
            {
                return BoardDelta.Empty;
            }
        }

        // For each row that wasn't complete before, remember the cell that was swapped last. If the swap completes a
        // picture category in that row, its icon tile appears in this cell.
        var touched = new List<int>(2 * entries.Length);
        for (var i = entries.Length - 1; i >= 0; i--)
        {
            Touch(_cells[entries[i].B].GridIndex, touched);
            Touch(_cells[entries[i].A].GridIndex, touched);
        }

        var changes = new List<BoardCellChange>(2 * entries.Length);
        foreach (var (a, b) in entries)
        {
            ExchangeWords(a, b, changes);
        }

        var completions = new List<BoardCategoryCompleteResult>();
        CompleteRows(touched, changes, completions);
        ProcessCascadeCompletions(changes, completions, priorityRow: -1);
        return new(changes, completions, null);
    }

    private void Touch(int gridIndex, List<int> touched)
    {
        foreach (var other in touched)
        {
            if (other / _columns == gridIndex / _columns)
            {
                return;
            }
        }

        if (!IsRowCompleted(gridIndex / _columns))
        {
            touched.Add(gridIndex);
        }
    }

    private void ExchangeWords(int entryA, int entryB, List<BoardCellChange> changes)
    {
        var a = _cells[entryA];
        var b = _cells[entryB];
        _cells[entryA] = b.WithGridIndex(a.GridIndex);
        _cells[entryB] = a.WithGridIndex(b.GridIndex);
        changes.Add(new(a.GridIndex, b.SequenceIndex, BoardChangeKind.Swapped));
        changes.Add(new(b.GridIndex, a.SequenceIndex, BoardChangeKind.Swapped));
    }

    /// <summary>
    /// Processes the rows that a move has completed, from the highest to the lowest. All rows are revealed before any
    /// is merged.
    /// </summary>
    private void CompleteRows(
        List<int> lastSwapped,
        List<BoardCellChange> changes,
        List<BoardCategoryCompleteResult> completions
    )
    {
        lastSwapped.RemoveAll(cell => !IsRowCompleted(cell / _columns));
        if (lastSwapped.Count == 0)
        {
            return;
        }

        var rows = lastSwapped.OrderDescending().Select(cell => DescribeRow(cell / _columns, cell)).ToList();
        foreach (var row in rows.Where(row => row.Info.IsNormalCompletion))
        {
            RevealRowCells(row.Info.CompletedRow, changes);
        }

        var merges = rows.ConvertAll(row => ApplyMerge(row.Info));
        foreach (var (row, merge) in rows.Zip(merges))
        {
            RecordCompletion(row, merge, completions);
        }
    }

    private void RecordCompletion(
        CompletedRow row,
        BoardMergeResult merge,
        List<BoardCategoryCompleteResult> completions
    )
    {
        var info = row.Info;
        if (info.IsPictureCategoryMerge && merge.IsEmpty)
        {
            return;
        }

        _completedCategories.Add(info.MergedCategory);
        var (completed, remaining) = SnapshotCategoryProgress();
        var availableOnStart = IsCategoryAvailableOnStart(info.MergedCategory);
        completions.Add(
            info.IsPictureCategoryMerge
                ? BoardCategoryCompleteResult.Picture(
                    info.CompletedRow,
                    info.MergedCategory,
                    row.LocalizedCategory,
                    info.LastSwappedGridIndex,
                    row.Cells,
                    merge,
                    completed,
                    remaining,
                    availableOnStart,
                    CompletedWordsCount
                )
                : BoardCategoryCompleteResult.Normal(
                    info.CompletedRow,
                    info.MergedCategory,
                    row.LocalizedCategory,
                    info.LastSwappedGridIndex,
                    row.Cells,
                    completed,
                    remaining,
                    availableOnStart,
                    CompletedWordsCount
                )
        );
    }

    private (List<string> Completed, IReadOnlyList<string> Remaining) SnapshotCategoryProgress() =>
        ([.. _completedCategories], UncompletedCategories);

    /// <summary>Whether every cell of the row contains a word of the same category, and none has a plank.</summary>
    private bool IsRowCompleted(int row)
    {
        if (row < 0 || row >= _rows)
        {
            return false;
        }

        var category = "";
        for (var column = 0; column < _columns; column++)
        {
            var position = FindCellListPos(row * _columns + column);
            if (position < 0)
            {
                return false;
            }

            ref readonly var cell = ref CellAt(position);
            if (column == 0)
            {
                category = cell.Category;
            }

            if (category == "" || !Same(category, cell.Category) || IsSequenceIndexBoardedAndLocked(cell.SequenceIndex))
            {
                return false;
            }
        }

        return true;
    }

    private bool IsRowFullyRevealed(int row)
    {
        for (var column = 0; column < _columns; column++)
        {
            if (TryGetCellAtGridIndex(row * _columns + column) is not { IsRevealed: true })
            {
                return false;
            }
        }

        return true;
    }

    private BoardMergeInfo DetectMergeInfoForRow(int row, int lastSwappedGridIndex)
    {
        var cells = RowCells(row);
        var pictureTile = cells.FindLastIndex(cell => cell.IsPictureCategory);
        return new(
            pictureTile >= 0,
            pictureTile < 0,
            cells[0].Category,
            row,
            pictureTile < 0 ? -1 : cells[pictureTile].GridIndex,
            lastSwappedGridIndex
        );
    }

    /// <summary>Describes a completed row as it is before a merge moves any words.</summary>
    private CompletedRow DescribeRow(int row, int lastSwappedGridIndex) =>
        new(
            DetectMergeInfoForRow(row, lastSwappedGridIndex),
            RowCells(row).ConvertAll(cell => cell.GridIndex),
            RowCells(row)[0].LocalizedCategory
        );

    private List<BoardCell> RowCells(int row)
    {
        var cells = new List<BoardCell>(_columns);
        for (var column = 0; column < _columns; column++)
        {
            if (FindCellListPos(row * _columns + column) is >= 0 and var position)
            {
                cells.Add(_cells[position]);
            }
        }

        return cells;
    }

    private void RevealRowCells(int row, List<BoardCellChange> changes)
    {
        for (var column = 0; column < _columns; column++)
        {
            RevealCell(row * _columns + column, changes);
        }
    }

    private void RevealCell(int gridIndex, List<BoardCellChange> changes)
    {
        var position = FindCellListPos(gridIndex);
        if (position < 0 || _cells[position].IsRevealed)
        {
            return;
        }

        _cells[position] = _cells[position].WithRevealed(true);
        changes.Add(new(gridIndex, _cells[position].SequenceIndex, BoardChangeKind.Revealed));
    }

    private readonly record struct CompletedRow(BoardMergeInfo Info, List<int> Cells, string LocalizedCategory);
}
