namespace Lexora.Domain.Tests;

/// <summary>
/// Creates words and boards from text. "A1" is a word of category A, "P1*" a word of picture category P, and "P:Q" the
/// word P of category Q.
/// </summary>
internal static class TestWords
{
    public static List<LevelCell> Words(string text) => [.. text.Split(' ').Select(Word)];

    public static List<int> Numbers(string text) =>
        [.. text.Split([' ', ','], StringSplitOptions.RemoveEmptyEntries).Select(int.Parse)];

    public static BoardModel Board(string words, string layout, int rows, int columns, IObstacles? obstacles = null) =>
        BoardModel.FromLevelCells(Words(words), Numbers(layout), (rows, columns), null, obstacles);

    /// <summary>The visible words, row by row from the bottom. "." is an empty cell.</summary>
    public static string Visible(this BoardModel board) =>
        string.Join(
            " / ",
            Enumerable
                .Range(0, board.Rows)
                .Select(row =>
                    string.Join(
                        ' ',
                        Enumerable
                            .Range(row * board.Columns, board.Columns)
                            .Select(cell => board.TryGetCellAtGridIndex(cell)?.WordText ?? ".")
                    )
                )
        );

    /// <summary>The completed categories with their rows, in order.</summary>
    public static string Completed(this BoardDelta delta) =>
        string.Join(
            ' ',
            delta.CategoryCompletions.Select(completion => $"{completion.Category}@{completion.CompletedRow}")
        );

    private static LevelCell Word(string text)
    {
        var parts = text.TrimEnd('*').Split(':');
        var category = parts.Length > 1 ? parts[1] : parts[0][..1];
        return new(parts[0], "", category, "", text.EndsWith('*'));
    }
}
