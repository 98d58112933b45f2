using System.Runtime.InteropServices;

namespace Lexora.Gameplay.Domain;

/// <summary>
/// The board of a level, independent of any view: the word in each cell, its state, and the completed categories. The
/// order of the cell list is part of the rules, because every search returns the first match. Row 0 is at the bottom
/// and column 0 on the right. Words fall towards row 0.
/// </summary>
public sealed partial class BoardModel
{
    private readonly List<BoardCell> _cells;
    private readonly int _rows;
    private readonly int _columns;
    private readonly List<string> _allCategories;
    private readonly List<string> _allPictureCategories;
    private readonly List<string> _completedCategories = [];
    private readonly HashSet<string> _categoriesAvailableOnStart;
    private readonly IObstacles? _obstacles;

    /// <summary>
    /// Creates a board without completed categories. Keeps references to the given lists instead of copying them.
    /// </summary>
    public BoardModel(
        List<BoardCell> cells,
        int rows,
        int columns,
        List<string> allCategories,
        List<string> allPictureCategories,
        HashSet<string>? categoriesAvailableOnStart,
        IObstacles? obstacles = null
    )
    {
        _cells = cells;
        _rows = rows;
        _columns = columns;
        _allCategories = allCategories;
        _allPictureCategories = allPictureCategories;
        _categoriesAvailableOnStart = categoriesAvailableOnStart ?? new(StringComparer.OrdinalIgnoreCase);
        _obstacles = obstacles;
    }

    public int Rows => _rows;

    public int Columns => _columns;

    public int WordsToPromoteAfterMerge => _columns - 1;

    public IReadOnlyList<BoardCell> Cells => _cells;

    /// <summary>
    /// The board's cells as a span, for code that reads them thousands of times. Invalid after the next change of the
    /// board.
    /// </summary>
    public ReadOnlySpan<BoardCell> CellSpan => CollectionsMarshal.AsSpan(_cells);

    public IReadOnlyList<string> AllCategories => _allCategories;

    public IReadOnlyList<string> AllPictureCategories => _allPictureCategories;

    public IReadOnlyList<string> CompletedCategories => _completedCategories;

    public IReadOnlyList<string> UncompletedCategories => _allCategories.FindAll(category => !IsCompleted(category));

    /// <summary>Categories whose words were all visible in the level's starting layout.</summary>
    public IReadOnlySet<string> CategoriesAvailableOnStart => _categoriesAvailableOnStart;

    public int CompletedWordsCount => _completedCategories.Count * _columns;

    /// <summary>
    /// Creates the board of a level. <paramref name="playerSequence"/> contains the index of the word in each cell,
    /// followed by those of the hidden words. If it is empty or null, the words have the same order as in the level.
    /// <paramref name="initSequence"/> only determines which categories were visible at the start.
    /// </summary>
    public static BoardModel FromLevelCells(
        IReadOnlyList<LevelCell> levelCells,
        IReadOnlyList<int>? playerSequence,
        (int rows, int columns) gridDims,
        IReadOnlyList<int>? initSequence,
        IObstacles? obstacles = null
    )
    {
        ArgumentNullException.ThrowIfNull(levelCells);
        if (gridDims.rows < 0 || gridDims.columns < 0)
        {
            throw new ArgumentOutOfRangeException(nameof(gridDims), "Grid dimensions must be non-negative.");
        }

        var words = levelCells.Where(cell => cell != null && cell.GetWordText() != "").ToList();
        var visibleCells = gridDims.rows * gridDims.columns;
        var cells = new List<BoardCell>(words.Count);
        var order = playerSequence is { Count: > 0 } ? playerSequence : Enumerable.Range(0, words.Count);
        foreach (var index in order.Where(index => index >= 0 && index < words.Count))
        {
            var word = words[index];
            cells.Add(
                new(
                    cells.Count,
                    word.GetWordText(),
                    word.GetLocalizedWordText(),
                    word.GetCategoryText(),
                    word.GetLocalizedCategoryText(),
                    IsRevealed: false,
                    IsHidden: cells.Count >= visibleCells,
                    word.IsPictureCategory,
                    word.IsExtraCategory,
                    index,
                    PaintColorIndex: -1
                )
            );
        }

        return new(
            cells,
            gridDims.rows,
            gridDims.columns,
            Categories(words),
            Categories(words.Where(word => word.IsPictureCategory)),
            ComputeCategoriesAvailableOnStart(words, initSequence ?? playerSequence, visibleCells, gridDims.columns),
            obstacles
        );
    }

    public static BoardModel FromLevel(
        Level level,
        IReadOnlyList<int>? playerSequence,
        (int rows, int columns) gridDims,
        IReadOnlyList<int>? initSequence,
        IObstacles? obstacles = null
    )
    {
        ArgumentNullException.ThrowIfNull(level);
        return FromLevelCells(level.GetWords(), playerSequence, gridDims, initSequence, obstacles);
    }

    public bool IsCategoryAvailableOnStart(string? category) =>
        !string.IsNullOrEmpty(category) && _categoriesAvailableOnStart.Contains(category);

    public int GetCategoryIndex(string category) => _allCategories.IndexOf(category);

    public int GetPictureCategoryIndex(string category) => _allPictureCategories.IndexOf(category);

    public BoardCell? TryGetCellAtGridIndex(int gridIndex) =>
        FindCellListPos(gridIndex) is >= 0 and var position ? _cells[position] : null;

    public bool TryGetCellBySequenceIndex(int sequenceIndex, out BoardCell cell)
    {
        var position = FindWordListPos(sequenceIndex);
        cell = position < 0 ? default : _cells[position];
        return position >= 0;
    }

    /// <summary>Copies this board without its completed categories. The copy can use other obstacles.</summary>
    public BoardModel Snapshot(IObstacles? obstacles = null) =>
        new(
            [.. _cells],
            _rows,
            _columns,
            _allCategories,
            _allPictureCategories,
            _categoriesAvailableOnStart,
            obstacles ?? _obstacles
        );

    public void DebugMarkAllCategoriesCompleted() => _completedCategories.AddRange(UncompletedCategories);

    internal int FindCellListPos(int gridIndex)
    {
        var cells = CollectionsMarshal.AsSpan(_cells);

        // Check the most likely position first: until words fall, each cell has the same index in the list as in the
        // grid.
        if ((uint)gridIndex < (uint)cells.Length && cells[gridIndex].GridIndex == gridIndex)
        {
            return gridIndex;
        }

        for (var position = 0; position < cells.Length; position++)
        {
            if (cells[position].GridIndex == gridIndex)
            {
                return position;
            }
        }

        return -1;
    }

    private int FindWordListPos(int sequenceIndex)
    {
        var cells = CollectionsMarshal.AsSpan(_cells);
        for (var position = 0; position < cells.Length; position++)
        {
            if (cells[position].SequenceIndex == sequenceIndex)
            {
                return position;
            }
        }

        return -1;
    }

    private ref readonly BoardCell CellAt(int position) => ref CollectionsMarshal.AsSpan(_cells)[position];

    private bool IsCompleted(string category) => _completedCategories.Exists(completed => Same(completed, category));

    private static bool Same(string one, string other) => one.Equals(other, StringComparison.OrdinalIgnoreCase);

    private static List<string> Categories(IEnumerable<LevelCell> words) =>
        [
            .. words
                .Select(word => word.GetCategoryText())
                .Where(category => category != "")
                .Distinct(StringComparer.OrdinalIgnoreCase),
        ];

    private static HashSet<string> ComputeCategoriesAvailableOnStart(
        List<LevelCell> words,
        IReadOnlyList<int>? sequence,
        int visibleCells,
        int columns
    )
    {
        var visible = columns < 1 ? [] : (sequence ?? []).Take(visibleCells);
        return visible
            .Where(index => index >= 0 && index < words.Count)
            .Select(index => words[index].GetCategoryText())
            .Where(category => category != "")
            .GroupBy(category => category, StringComparer.OrdinalIgnoreCase)
            .Where(category => category.Count() == columns)
            .Select(category => category.Key)
            .ToHashSet(StringComparer.OrdinalIgnoreCase);
    }
}
