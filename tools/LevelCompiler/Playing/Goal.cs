namespace Lexora.LevelCompiler.Playing;

/// <summary>
/// The rows that a simulated player has reserved for one category each. Words of all other categories belong in the
/// remaining rows.
/// </summary>
internal sealed class Goal
{
    private readonly int[] categoryOfRow;

    public Goal(int rows, params ReadOnlySpan<(int Category, int Row)> places)
    {
        categoryOfRow = new int[rows];
        Array.Fill(categoryOfRow, -1);
        foreach (var (category, row) in places)
        {
            categoryOfRow[row] = category;
        }
    }

    /// <summary>The row reserved for a category, or -1.</summary>
    public int RowOf(int category) => Array.IndexOf(categoryOfRow, category);

    public bool IsRight(int category, int row) => (RightRows(category) >> row & 1) != 0;

    /// <summary>The rows in which words of a category may be, as a bit mask.</summary>
    public int RightRows(int category)
    {
        var own = 0;
        var free = 0;
        for (var row = 0; row < categoryOfRow.Length; row++)
        {
            own |= categoryOfRow[row] == category ? 1 << row : 0;
            free |= categoryOfRow[row] < 0 ? 1 << row : 0;
        }

        return own == 0 ? free : own;
    }
}
