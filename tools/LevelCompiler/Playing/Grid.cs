namespace Lexora.LevelCompiler.Playing;

/// <summary>A simplified copy of the visible board, on which simulated players can try out moves.</summary>
internal sealed class Grid
{
    private readonly int[] words;
    private readonly int[] categories;
    private readonly int[] groups;
    private readonly bool[] held;

    /// <param name="beliefs">
    /// For each word, the category to which the player thinks it belongs. Null if the player knows all categories.
    /// </param>
    public Grid(LevelPlay play, int[]? beliefs = null)
    {
        var board = play.Board;
        Rows = board.Rows;
        Columns = board.Columns;
        words = new int[Rows * Columns];
        categories = new int[words.Length];
        groups = new int[words.Length];
        held = new bool[words.Length];
        Array.Fill(words, -1);
        Array.Fill(categories, -1);
        Array.Fill(held, true);
        Array.Fill(groups, -1);
        foreach (ref readonly var cell in board.CellSpan)
        {
            if (!cell.IsHidden)
            {
                words[cell.GridIndex] = cell.SequenceIndex;
                categories[cell.GridIndex] = cell.IsRevealed
                    ? -1
                    : beliefs?[cell.SequenceIndex] ?? play.Categories[cell.SequenceIndex];
                held[cell.GridIndex] = cell.IsRevealed || play.IsSequenceIndexBoarded(cell.SequenceIndex);
            }
        }

        foreach (var (number, group) in play.Groups.Index())
        {
            foreach (var word in group.SequenceIndices)
            {
                groups[Array.IndexOf(words, word)] = number;
            }

            Groups++;
        }
    }

    private Grid(Grid other)
    {
        Rows = other.Rows;
        Columns = other.Columns;
        Groups = other.Groups;
        words = [.. other.words];
        categories = [.. other.categories];
        groups = [.. other.groups];
        held = other.held;
    }

    public int Rows { get; }

    public int Columns { get; }

    public int Cells => words.Length;

    public int Groups { get; }

    public int Word(int cell) => words[cell];

    /// <summary>The index of the word's category, or -1 if the cell is empty or in a completed row.</summary>
    public int Category(int cell) => categories[cell];

    /// <summary>
    /// Whether the cell is empty, or has a word that can't move because it has planks or is in a completed row.
    /// </summary>
    public bool IsHeld(int cell) => held[cell];

    public bool IsFree(int cell) => !held[cell] && groups[cell] < 0;

    /// <summary>The rows whose words can all be moved.</summary>
    public List<int> OpenRows()
    {
        var open = new List<int>(Rows);
        for (var row = 0; row < Rows; row++)
        {
            if (!held.AsSpan(row * Columns, Columns).Contains(true))
            {
                open.Add(row);
            }
        }

        return open;
    }

    /// <summary>
    /// Returns the number of visible words of each category. The number is negative if one of these words can't be
    /// moved.
    /// </summary>
    public int[] CountWords()
    {
        var count = new int[Cells];
        for (var cell = 0; cell < Cells; cell++)
        {
            if (categories[cell] >= 0)
            {
                count[categories[cell]] += held[cell] ? -Cells : 1;
            }
        }

        return count;
    }

    public int CountWords(int category, int row) => categories.AsSpan(row * Columns, Columns).Count(category);

    public List<int> CellsOf(int group)
    {
        var cells = new List<int>(Columns);
        for (var cell = 0; cell < Cells; cell++)
        {
            if (groups[cell] == group)
            {
                cells.Add(cell);
            }
        }

        return cells;
    }

    public void Swap(int cell, int other)
    {
        (words[cell], words[other]) = (words[other], words[cell]);
        (categories[cell], categories[other]) = (categories[other], categories[cell]);
        (groups[cell], groups[other]) = (groups[other], groups[cell]);
    }

    /// <summary>
    /// Returns the grid after moving a group by an offset, or null if the game doesn't allow that move.
    /// </summary>
    public Grid? Moved(int group, int offset)
    {
        var cells = CellsOf(group);
        if (cells.Exists(cell => cell + offset < 0 || cell + offset >= Cells || held[cell + offset]))
        {
            return null;
        }

        var covered = cells.ConvertAll(cell => groups[cell + offset]);
        foreach (var other in covered.Where(other => other >= 0 && other != group).Distinct())
        {
            if (covered.Count(touched => touched == other) != groups.Count(member => member == other))
            {
                return null;
            }
        }

        // Start with the word that is furthest in the direction of the move, so that no word displaces another one of
        // its group.
        var moved = new Grid(this);
        if (offset > 0)
        {
            cells.Reverse();
        }

        foreach (var cell in cells)
        {
            moved.Swap(cell, cell + offset);
        }

        return moved;
    }
}
