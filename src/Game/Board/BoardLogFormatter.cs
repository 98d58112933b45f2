/*
 * Turns the board model and the results of a swap into log text. Start and Progress summarize the
 * categories, and Start also appends the grid from Dump. Applied gives one line for a whole swap,
 * while Describe explains a single completion and, for a picture merge, lists its operations
 * through Steps. Nothing here changes the board or writes to the log: callers get a string, which
 * may span several lines.
 */
namespace Lexora.Managers;

/// <summary>Formats the state of the board for the log.</summary>
public static class BoardLogFormatter
{
    /// <summary>
    /// The hidden count is what remains after the visible grid, so 17 cells on a 4x4 board give 1
    /// hidden. It stops at 0 if there are fewer cells than grid places. Unlike Dump, this needs a
    /// board that isn't null.
    /// </summary>
    public static string Start(BoardModel board) =>
        $"[BoardModel] Initialized: {board.Cells.Count} cells ({board.Rows}x{board.Columns} visible, "
        + $"{Math.Max(0, board.Cells.Count - board.Rows * board.Columns)} hidden). "
        + $"Categories: total={board.AllCategories.Count}, picture={board.AllPictureCategories.Count}, "
        + $"completed={board.CompletedCategories.Count}, uncompleted={board.UncompletedCategories.Count}. "
        + $"AllCategories=[{List(board.AllCategories)}]. AllPictureCategories=[{List(board.AllPictureCategories)}]. "
        + $"CategoriesAvailableOnStart=[{List(board.CategoriesAvailableOnStart)}].{Dump(board)}";

    /// <summary>
    /// The text in when opens the message and tells the moment of the snapshot. The grid is left
    /// out, so add Dump where the tiles matter.
    /// </summary>
    public static string Progress(BoardModel board, string when) =>
        $"[BoardModel] {when}: completed={board.CompletedCategories.Count}/{board.AllCategories.Count}, "
        + $"uncompleted={board.UncompletedCategories.Count}. CompletedCategories=[{List(board.CompletedCategories)}]. "
        + $"UncompletedCategories=[{List(board.UncompletedCategories)}].";

    /// <summary>Lists the visible rows from top to bottom, then the hidden cells.</summary>
    public static string Dump(BoardModel? board)
    {
        if (board == null)
        {
            return "\n  <null>";
        }

        // Row r starts at grid index r * Columns, so with 4 columns row 2 shows the indices 8 to
        // 11. Row 0 is the bottom row, hence the Reverse. A place without a cell still gets an
        // entry, which keeps its neighbors in position.
        var rows = Enumerable
            .Range(0, board.Rows)
            .Reverse()
            .Select(row =>
                $"\n  r{row}: [ {string.Join(" | ", Enumerable.Range(row * board.Columns, board.Columns).Select(place => Cell(board.TryGetCellAtGridIndex(place))))} ]"
            );
        // Hidden cells are found by their flag, not by their index. The index is printed after the
        // @ because no row shows their place.
        var hidden = board
            .Cells.Where(cell => cell.IsHidden)
            .Select(cell => $"{cell.WordText}/{cell.Category}{Picture(cell)} @{cell.GridIndex}")
            .ToList();
        return string.Concat(rows) + (hidden.Count == 0 ? "" : $"\n  hidden ({hidden.Count}): [ {List(hidden)} ]");
    }

    /// <summary>Lists the rows completed by a swap, with M for a picture merge and N for a normal category.</summary>
    public static string Applied(IReadOnlyList<BoardCategoryCompleteResult> completions)
    {
        // A completion with a Merge counts as a picture merge, any other as normal. A merge in row
        // 2 and a normal completion in row 0 give [row2:M, row0:N] with one of each.
        var merges = completions.Count(static completion => completion.Merge != null);
        var rows = completions.Select(static completion =>
            $"row{completion.CompletedRow}:{(completion.Merge == null ? 'N' : 'M')}"
        );
        return $"[BoardModel] Swap applied. Category completions: {(completions.Count == 0 ? "none" : $"[{List(rows)}]")} "
            + $"(picture merges={merges}, normal completions={completions.Count - merges}).";
    }

    /// <summary>
    /// The total is the sum of completed and remaining categories, so 2 and 2 give completed=2/4.
    /// It comes from the result itself, so the text doesn't depend on the current board.
    /// </summary>
    public static string Describe(BoardCategoryCompleteResult completion)
    {
        var progress =
            $"completed={completion.CompletedCategories.Count}/{completion.CompletedCategories.Count + completion.RemainingCategories.Count}, "
            + $"remaining={completion.RemainingCategories.Count}";
        return completion.Merge is { } merge
            ? $"picture merge: category='{completion.Category}', row={completion.CompletedRow}, {progress}, "
                + $"pictureGridIndex={merge.Info.PictureTileGridIndex}, lastSwappedGridIndex={completion.LastSwappedGridIndex}, "
                + $"wasAllWordsAvailableOnStart={completion.WasAllWordsAvailableOnStart}. Removes={merge.Removes.Count}, "
                + $"Substitute={(merge.Substitute == null ? 0 : 1)}, Promotes={merge.Promotes.Count}, Gravities={merge.Gravities.Count}.{Steps(merge)}"
            : $"normal reveal: category='{completion.Category}', row={completion.CompletedRow}, {progress}, "
                + $"wasAllWordsAvailableOnStart={completion.WasAllWordsAvailableOnStart}, cells=[{string.Join(",", completion.CompletedCellGridIndices)}].";
    }

    public static string List(IEnumerable<string> names) => string.Join(", ", names);

    /// <summary>
    /// The text starts with a line break, so Describe can append it directly to its summary.
    /// </summary>
    private static string Steps(BoardMergeResult merge)
    {
        var steps = new List<string>();
        if (merge.Substitute is { } icon)
        {
            steps.Add(
                $"  Substitute: picture(seq={icon.PictureSequenceIndex}) -> replacement(seq={icon.ReplacementSequenceIndex} "
                    + $"'{icon.ReplacementWordText}'/{icon.ReplacementCategory}) @gridIndex={icon.GridIndex}"
            );
        }

        Add("Removes", merge.Removes, step =>
            $"seq={step.SequenceIndex} from gridIndex={step.FromGridIndex} '{step.WordText}'/{step.Category}"
        );
        Add("Promotes", merge.Promotes, step =>
            $"seq={step.SequenceIndex} to gridIndex={step.ToGridIndex} '{step.WordText}'/{step.Category}"
        );
        Add("Gravities", merge.Gravities, step =>
            $"seq={step.SequenceIndex} from gridIndex={step.FromGridIndex} -> {step.ToGridIndex}"
        );
        // The list is empty only if there is no substitute and the three step lists are empty,
        // because Add writes no heading for an empty list.
        return steps.Count == 0 ? "\n  (no ops)" : "\n" + string.Join("\n", steps);

        void Add<T>(string name, IReadOnlyList<T> all, Func<T, string> text)
        {
            if (all.Count > 0)
            {
                steps.Add($"  {name} ({all.Count}):");
                steps.AddRange(all.Select(step => "    " + text(step)));
            }
        }
    }

    private static string Cell(BoardCell? cell) =>
        cell is { } found
            ? $"{found.WordText}/{found.Category}{(found.IsRevealed ? " [R]" : "")}{Picture(found)}"
            : "<empty>";

    /// <summary>
    /// The leading space lets callers append the mark without checking whether there is one.
    /// </summary>
    private static string Picture(BoardCell cell) => cell.IsPictureCategory ? " [Pic]" : "";
}
