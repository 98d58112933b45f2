namespace Lexora.LevelCompiler.Playing;

/// <summary>The visible board as bare numbers, on which a player can try moves out.</summary>
internal sealed class Grid
{
    private readonly int[] _words;
    private readonly int[] _categories;
    private readonly int[] _groups;
    private readonly bool[] _held;

    public Grid(LevelPlay play)
    {
        var board = play.Board;
        (Rows, Columns) = (board.Rows, board.Columns);
        _words = new int[Rows * Columns];
        _categories = new int[_words.Length];
        _groups = new int[_words.Length];
        _held = new bool[_words.Length];
        Array.Fill(_words, -1);
        Array.Fill(_categories, -1);
        Array.Fill(_held, true);
        Array.Fill(_groups, -1);
        var groups = play.Groups;
        foreach (var cell in board.Cells.Where(cell => !cell.IsHidden))
        {
            _words[cell.GridIndex] = cell.SequenceIndex;
            _categories[cell.GridIndex] = cell.IsRevealed ? -1 : board.GetCategoryIndex(cell.Category);
            _held[cell.GridIndex] = cell.IsRevealed || play.IsSequenceIndexBoarded(cell.SequenceIndex);
            for (var group = 0; group < groups.Count; group++)
            {
                if (groups[group].tiles.Exists(tile => tile.sequenceIndex == cell.SequenceIndex))
                {
                    _groups[cell.GridIndex] = group;
                }
            }
        }

        Groups = groups.Count;
    }

    private Grid(Grid other)
    {
        (Rows, Columns, Groups) = (other.Rows, other.Columns, other.Groups);
        (_words, _categories, _groups) = ([.. other._words], [.. other._categories], [.. other._groups]);
        _held = other._held;
    }

    public int Rows { get; }

    public int Columns { get; }

    public int Cells => _words.Length;

    public int Groups { get; }

    public int Word(int cell) => _words[cell];

    /// <summary>The word's category by its place in the board's list; -1 for a revealed word.</summary>
    public int Category(int cell) => _categories[cell];

    /// <summary>Whether the cell is empty, or its word revealed or boarded.</summary>
    public bool IsHeld(int cell) => _held[cell];

    public bool IsFree(int cell) => !_held[cell] && _groups[cell] < 0;

    public List<int> CellsOf(int group) => [.. Enumerable.Range(0, Cells).Where(cell => _groups[cell] == group)];

    /// <summary>The grid after a group has moved by an offset; null when it may not.</summary>
    public Grid? Moved(int group, int offset)
    {
        var cells = CellsOf(group);
        if (cells.Exists(cell => cell + offset < 0 || cell + offset >= Cells || _held[cell + offset]))
        {
            return null;
        }

        var covered = cells.ConvertAll(cell => _groups[cell + offset]);
        foreach (var other in covered.Where(other => other >= 0 && other != group).Distinct())
        {
            if (covered.Count(touched => touched == other) != _groups.Count(member => member == other))
            {
                return null;
            }
        }

        // The front goes first, so that the others never push a word of their own group.
        var moved = new Grid(this);
        if (offset > 0)
        {
            cells.Reverse();
        }

        foreach (var cell in cells)
        {
            moved.Exchange(cell, cell + offset);
        }

        return moved;
    }

    private void Exchange(int cell, int other)
    {
        (_words[cell], _words[other]) = (_words[other], _words[cell]);
        (_categories[cell], _categories[other]) = (_categories[other], _categories[cell]);
        (_groups[cell], _groups[other]) = (_groups[other], _groups[cell]);
    }
}
