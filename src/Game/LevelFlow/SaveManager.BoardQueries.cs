namespace Lexora.Gameplay;

/// <content>Queries about saved boards, without loading them.</content>
public partial class SaveManager
{
    /// <summary>
    /// Returns the words of a saved board with their grid positions. Invalid word indices are skipped.
    /// </summary>
    public static List<(int slot, LevelCell cell)> GetVisibleWordsFromPlayerSequence(
        Level? level,
        IReadOnlyList<int>? playerSequence
    )
    {
        var words = level?.GetWords() ?? [];
        return
        [
            .. (playerSequence ?? [])
                .Index()
                .Where(entry => entry.Item >= 0 && entry.Item < words.Count)
                .Select(entry => (entry.Index, words[entry.Item])),
        ];
    }

    public static List<LevelCell> GetWordsAtRowFromPlayerSequence(
        Level? level,
        IReadOnlyList<int>? playerSequence,
        int rowIndex,
        int columnsPerRow
    ) =>
        rowIndex < 0 || columnsPerRow < 1
            ? []
            :
            [
                .. GetVisibleWordsFromPlayerSequence(level, playerSequence)
                    .Where(entry => entry.slot / columnsPerRow == rowIndex)
                    .Select(entry => entry.cell),
            ];

    /// <summary>
    /// Returns the found categories: those that fill a row, and picture categories whose tiles were merged.
    /// </summary>
    public static List<string> FoundCategoriesFromBoardState(Level? level, BoardState? boardState)
    {
        var rows = GetRows(level, boardState);
        return rows.Count == 0
            ? []
            :
            [
                .. GetMergedPictures(level!, boardState!.playerSequence!)
                    .Concat(rows.Select(static row => row.FoundCategory))
                    .OfType<string>()
                    .Distinct(StringComparer.OrdinalIgnoreCase),
            ];
    }

    /// <summary>Returns the picture categories that have no word left on the board, not even a hidden one.</summary>
    public static IEnumerable<string> GetMergedPictures(Level level, IReadOnlyList<int> playerSequence) =>
        level
            .GetPictureCategories()
            .Except(
                GetVisibleWordsFromPlayerSequence(level, playerSequence)
                    .Select(static entry => entry.cell.GetCategoryText()),
                StringComparer.OrdinalIgnoreCase
            );

    /// <summary>
    /// Returns how many words the player has found: those in completed rows, plus those that are no longer on the
    /// board.
    /// </summary>
    public static int CompletedWordsFromBoardState(Level? level, BoardState? boardState)
    {
        var rows = GetRows(level, boardState);
        return rows.Count == 0
            ? 0
            : level!.GetWords().Count
                - boardState!.playerSequence!.Count
                + rows.Where(row => row.FoundCategory != null).Sum(row => row.Cells.Count);
    }

    [Unused]
    public static string? GetFirstWordFromBoardState(Level? level, BoardState? boardState) =>
        GetFirstCell(level, boardState)?.GetWordText();

    /// <summary>
    /// Returns the category of the first word on a saved board, in the player's language if possible. Null if there is
    /// no such word.
    /// </summary>
    public static string? GetFirstCategoryFromBoardState(Level? level, BoardState? boardState) =>
        GetFirstCell(level, boardState) switch
        {
            null => null,
            var cell when cell.GetLocalizedCategoryText() is { Length: > 0 } localized => localized.InCapitals(),
            var cell => cell.GetCategoryText(),
        };

    private static LevelCell? GetFirstCell(Level? level, BoardState? boardState) =>
        boardState == null
            ? null
            : level?.GetWords().ElementAtOrDefault(boardState.playerSequence?.FirstOrDefault() ?? 0);

    /// <summary>
    /// Returns the words of each row of a saved board, and the row's category if the row is complete.
    /// </summary>
    private static List<(List<LevelCell> Cells, string? FoundCategory)> GetRows(Level? level, BoardState? boardState)
    {
        if (level == null || level.GetWords().Count == 0 || boardState?.playerSequence is not { Count: > 0 } sequence)
        {
            return [];
        }

        var (rows, columns) = LevelManager.Instance.GetGridDimensions(level);
        return
        [
            .. Enumerable
                .Range(0, rows)
                .Select(row =>
                {
                    var cells = GetWordsAtRowFromPlayerSequence(level, sequence, row, columns);
                    var category = cells.FirstOrDefault()?.GetCategoryText();
                    var isFound =
                        cells.Count == columns
                        && !string.IsNullOrEmpty(category)
                        && cells.TrueForAll(cell =>
                            cell.GetCategoryText().Equals(category, StringComparison.OrdinalIgnoreCase)
                        );
                    return (cells, isFound ? category : null);
                }),
        ];
    }
}
