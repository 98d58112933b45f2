namespace Lexora.LevelCompiler.Playing;

/// <summary>
/// Plays with few moves: completes pictures first, because they reveal the hidden words, then puts every word into its
/// row.
/// </summary>
internal sealed class StrongPlayer : Player
{
    protected override IEnumerable<Goal> Goals(LevelPlay play, Grid grid)
    {
        var pictures = play.Board.AllPictureCategories.Select(play.Board.GetCategoryIndex).ToHashSet();
        var open = OpenRows(grid)
            .OrderBy(place => !pictures.Contains(place.Category))
            .ThenBy(place => place.Missing)
            .ThenByDescending(place => place.Row)
            .ToList();
        var everyRow = open.Exists(place => pictures.Contains(place.Category)) ? null : AllRows(grid);
        if (everyRow != null)
        {
            yield return everyRow;
        }

        foreach (var (category, row, _) in open)
        {
            yield return new(grid.Rows, (category, row));
        }
    }

    /// <summary>
    /// Assigns a row to every category so that most words can stay where they are. Returns null if there is no such
    /// assignment.
    /// </summary>
    private static Goal? AllRows(Grid grid)
    {
        var cells = Enumerable.Range(0, grid.Cells).Where(cell => grid.Category(cell) >= 0).ToList();
        var rows = cells.Select(cell => cell / grid.Columns).Distinct().ToList();
        var categories = cells.Select(grid.Category).Distinct().ToList();
        if (rows.Count != categories.Count)
        {
            return null;
        }

        // For each row and category, the number of the category's words that are already in the row. -1 if a word that
        // can't move rules out this combination.
        var words = new int[rows.Count, categories.Count];
        foreach (var cell in cells)
        {
            words[rows.IndexOf(cell / grid.Columns), categories.IndexOf(grid.Category(cell))]++;
        }

        foreach (var cell in cells.Where(grid.IsHeld))
        {
            for (var i = 0; i < rows.Count; i++)
            {
                for (var j = 0; j < rows.Count; j++)
                {
                    if ((rows[i] == cell / grid.Columns) != (categories[j] == grid.Category(cell)))
                    {
                        words[i, j] = -1;
                    }
                }
            }
        }

        var glued = Enumerable.Range(0, grid.Groups).Select(grid.CellsOf).ToList();
        // For each row, an upper limit for the number of words that can stay in place in this row and all later ones.
        // It allows the search to skip combinations that can't be the best.
        var max = new int[rows.Count + 1];
        for (var row = rows.Count - 1; row >= 0; row--)
        {
            max[row] = max[row + 1] + Enumerable.Range(0, rows.Count).Max(category => words[row, category]);
        }

        var rowOf = new int[categories.Count];
        Array.Fill(rowOf, -1);
        var best = (Words: -1, RowOf: rowOf);
        Place(0, 0);
        return best.Words < 0 ? null : new(grid.Rows, [.. categories.Zip(best.RowOf)]);

        void Place(int row, int placed)
        {
            if (placed + max[row] <= best.Words)
            {
                return;
            }

            if (row == rows.Count)
            {
                if (glued.TrueForAll(KeepsTogether))
                {
                    best = (placed, [.. rowOf]);
                }

                return;
            }

            for (var category = 0; category < rowOf.Length; category++)
            {
                if (rowOf[category] >= 0 || words[row, category] < 0)
                {
                    continue;
                }

                rowOf[category] = rows[row];
                Place(row + 1, placed + words[row, category]);
                rowOf[category] = -1;
            }
        }

        // Whether a glued group can keep its shape: the rows assigned to its words must be as far apart as the words
        // are now.
        bool KeepsTogether(List<int> group) =>
            group.TrueForAll(cell =>
                RowOf(cell) - RowOf(group[0]) == (cell / grid.Columns) - (group[0] / grid.Columns)
            );

        int RowOf(int cell) => rowOf[categories.IndexOf(grid.Category(cell))];
    }
}
