namespace Lexora.Gameplay.Domain;

public sealed partial class BoardModel
{
    /// <summary>
    /// Merges a completed picture row. The category's hidden icon tile replaces the last swapped cell and the row's
    /// other words are removed. Then the words above fall, and hidden words fill the empty cells.
    /// </summary>
    private BoardMergeResult ApplyMerge(BoardMergeInfo info)
    {
        if (!info.IsPictureCategoryMerge)
        {
            return new(info, [], null, [], []);
        }

        var pictureNames = _cells
            .Where(cell => cell.IsPictureCategory)
            .Select(cell => cell.Category)
            .ToHashSet(StringComparer.OrdinalIgnoreCase);
        var substitute = PlaceIconTile(info);

        var removes = new List<RemoveOp>();
        for (var position = _cells.Count - 1; position >= 0; position--)
        {
            var cell = _cells[position];
            if (cell.IsHidden || !Same(cell.Category, info.MergedCategory))
            {
                continue;
            }

            removes.Add(new(cell.SequenceIndex, cell.GridIndex, cell.WordText, cell.Category));
            _cells.RemoveAt(position);
        }

        var promotes = new List<PromoteOp>();
        var gravities = ApplyGravityAndPromoteFill(ReserveHiddenWords(info, pictureNames), promotes, pictureNames);
        return new(info, removes, substitute, promotes, gravities);
    }

    private SubstituteOp? PlaceIconTile(BoardMergeInfo info)
    {
        var pictureWord = TryGetCellAtGridIndex(info.PictureTileGridIndex)?.SequenceIndex ?? -1;
        var swapped = FindCellListPos(info.LastSwappedGridIndex);
        var hidden = _cells.FindIndex(cell => cell.IsHidden && Same(cell.WordText, info.MergedCategory));
        if (swapped < 0 || hidden < 0)
        {
            return null;
        }

        var icon = _cells[hidden].WithGridIndex(info.LastSwappedGridIndex).WithHidden(false);
        _cells[swapped] = icon;
        if (hidden != swapped)
        {
            _cells.RemoveAt(hidden);
        }

        return new(pictureWord, icon.SequenceIndex, icon.GridIndex, icon.WordText, icon.Category);
    }

    /// <summary>
    /// Reserves the next hidden word for each column that lost a word, starting with the highest column index.
    /// </summary>
    private Dictionary<int, int> ReserveHiddenWords(BoardMergeInfo info, HashSet<string> pictureNames)
    {
        var anchor = info.LastSwappedGridIndex >= 0 ? info.LastSwappedGridIndex : info.PictureTileGridIndex;
        var reserved = new Dictionary<int, int>();
        var position = -1;
        for (var column = _columns - 1; column >= 0; column--)
        {
            if (column == anchor % _columns)
            {
                continue;
            }

            position = _cells.FindIndex(position + 1, cell => IsHiddenWord(cell, pictureNames));
            if (position < 0)
            {
                break;
            }

            reserved[column] = position;
        }

        return reserved;
    }

    private static bool IsHiddenWord(BoardCell cell, HashSet<string> pictureNames) =>
        cell.IsHidden && !pictureNames.Contains(cell.WordText);

    /// <summary>
    /// Fills all empty cells, starting at the bottom of each column. Each cell gets a word from above, or else a hidden
    /// word.
    /// </summary>
    private List<GravityMoveOp> ApplyGravityAndPromoteFill(
        Dictionary<int, int> columnAssignment,
        List<PromoteOp> promotes,
        HashSet<string> pictureCategoryNames
    )
    {
        var moves = new List<GravityMoveOp>();
        for (var column = 0; column < _columns; column++)
        {
            for (var target = column; target < _rows * _columns; target += _columns)
            {
                if (FindCellListPos(target) >= 0)
                {
                    continue;
                }

                if (FindFallingWord(target) is >= 0 and var falling)
                {
                    moves.Add(new(_cells[falling].SequenceIndex, _cells[falling].GridIndex, target));
                    _cells[falling] = _cells[falling].WithGridIndex(target);
                }
                else if (columnAssignment.Remove(column, out var reserved))
                {
                    promotes.Add(Promote(reserved, target));
                }
                else if (
                    TryPromoteAnyUnassignedHiddenCell(target, pictureCategoryNames, columnAssignment, out var promote)
                )
                {
                    promotes.Add(promote);
                }
            }
        }

        return moves;
    }

    /// <summary>
    /// Finds the nearest word above an empty cell that can fall into it. Skips revealed and blocked words.
    /// </summary>
    private int FindFallingWord(int target)
    {
        for (var above = target + _columns; above < _rows * _columns; above += _columns)
        {
            var position = FindCellListPos(above);
            if (
                position >= 0
                && _cells[position] is { IsRevealed: false, IsHidden: false } cell
                && !IsSequenceIndexGravityLocked(cell.SequenceIndex)
            )
            {
                return position;
            }
        }

        return -1;
    }

    private bool IsSequenceIndexGravityLocked(int sequenceIndex) =>
        _obstacles?.IsSequenceIndexGlued(sequenceIndex) == true || IsSequenceIndexBoardedAndLocked(sequenceIndex);

    private bool TryPromoteAnyUnassignedHiddenCell(
        int targetGridIndex,
        HashSet<string> pictureCategoryNames,
        Dictionary<int, int> columnAssignment,
        out PromoteOp promote
    )
    {
        for (var position = 0; position < _cells.Count; position++)
        {
            if (!IsHiddenWord(_cells[position], pictureCategoryNames) || columnAssignment.ContainsValue(position))
            {
                continue;
            }

            promote = Promote(position, targetGridIndex);
            return true;
        }

        promote = default;
        return false;
    }

    private PromoteOp Promote(int position, int target)
    {
        var word = _cells[position].WithGridIndex(target).WithHidden(false);
        _cells[position] = word;
        return new(word.SequenceIndex, target, word.WordText, word.Category);
    }

    /// <summary>
    /// Processes all complete rows, starting with the lowest. If a priority row is given, it comes first.
    /// </summary>
    private void ProcessCascadeCompletions(
        List<BoardCellChange> changes,
        List<BoardCategoryCompleteResult> completions,
        int priorityRow
    )
    {
        for (var pass = 0; pass < 2 * _rows; pass++)
        {
            var row = IsPendingRow(priorityRow) ? priorityRow : FindPendingRow();
            priorityRow = -1;
            if (row < 0)
            {
                return;
            }

            var completed = DescribeRow(row, row * _columns + _columns - 1);
            if (completed.Info.IsNormalCompletion)
            {
                RevealRowCells(row, changes);
            }

            RecordCompletion(completed, ApplyMerge(completed.Info), completions);
        }
    }

    /// <summary>
    /// Whether a complete row hasn't been processed yet. This can happen if the board was saved after a plank was
    /// removed or before a merge.
    /// </summary>
    public bool HasPendingRow => FindPendingRow() >= 0;

    private int FindPendingRow()
    {
        for (var row = 0; row < _rows; row++)
        {
            if (IsPendingRow(row))
            {
                return row;
            }
        }

        return -1;
    }

    private bool IsPendingRow(int row) => IsRowCompleted(row) && !IsRowFullyRevealed(row);
}
