using System.Runtime.InteropServices;
using Lexora.Gameplay.Models;

namespace Lexora.Gameplay.Domain;

/// <summary>
/// The board of one level without any view: which word is in which cell, what is hidden, revealed or painted, and which
/// categories are complete. The cells are a list whose order is part of the rules: every search takes the first match.
/// Row 0 is the bottom row, column 0 the right-most one, and words fall towards row 0.
/// </summary>
public sealed partial class BoardModel
{
    private readonly List<BoardCell> cells;
    private readonly List<string> allCategories;
    private readonly List<string> allPictureCategories;
    private readonly List<string> completedCategories = [];
    private readonly IObstacles? obstacles;

    /// <summary>A board over the given lists themselves, with nothing completed.</summary>
    public BoardModel(
        List<BoardCell> cells,
        int rows,
        int columns,
        List<string> allCategories,
        List<string> allPictureCategories,
        HashSet<string>? categoriesAvailableOnStart,
        IObstacles? obstacles = null)
    {
        this.cells = cells;
        Rows = rows;
        Columns = columns;
        this.allCategories = allCategories;
        this.allPictureCategories = allPictureCategories;
        CategoriesAvailableOnStart = categoriesAvailableOnStart ?? new(StringComparer.OrdinalIgnoreCase);
        this.obstacles = obstacles;
    }

    public int Rows { get; }

    public int Columns { get; }

    public int WordsToPromoteAfterMerge => Columns - 1;

    public IReadOnlyList<BoardCell> Cells => cells;

    public IReadOnlyList<string> AllCategories => allCategories;

    public IReadOnlyList<string> AllPictureCategories => allPictureCategories;

    public IReadOnlyList<string> CompletedCategories => completedCategories;

    public IReadOnlyList<string> UncompletedCategories => allCategories.FindAll(category => !IsCompleted(category));

    /// <summary>The categories that lay wholly on the visible grid in the level's starting arrangement.</summary>
    public IReadOnlySet<string> CategoriesAvailableOnStart { get; }

    public int CompletedWordsCount => completedCategories.Count * Columns;

    /// <summary>
    /// The board of a level. The player's sequence gives the word of each cell; entries past the grid wait hidden, and
    /// without one the words lie in the level's order. The starting sequence only tells what was visible at the start.
    /// </summary>
    public static BoardModel FromLevelCells(
        IReadOnlyList<LevelCell> levelCells,
        IReadOnlyList<int>? playerSequence,
        (int rows, int columns) gridDims,
        IReadOnlyList<int>? initSequence,
        IObstacles? obstacles = null)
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
            cells.Add(new(
                cells.Count, word.GetWordText(), word.GetLocalizedWordText(),
                word.GetCategoryText(), word.GetLocalizedCategoryText(),
                IsRevealed: false, IsHidden: cells.Count >= visibleCells,
                word.IsPictureCategory, word.IsExtraCategory, index, PaintColorIndex: -1));
        }

        return new(
            cells, gridDims.rows, gridDims.columns, Categories(words), Categories(words.Where(word => word.IsPictureCategory)),
            ComputeCategoriesAvailableOnStart(words, initSequence ?? playerSequence, visibleCells, gridDims.columns), obstacles);
    }

    public static BoardModel FromLevel(
        Level level,
        IReadOnlyList<int>? playerSequence,
        (int rows, int columns) gridDims,
        IReadOnlyList<int>? initSequence,
        IObstacles? obstacles = null)
    {
        ArgumentNullException.ThrowIfNull(level);
        return FromLevelCells(level.GetWords(), playerSequence, gridDims, initSequence, obstacles);
    }

    public bool IsCategoryAvailableOnStart(string? category) =>
        !string.IsNullOrEmpty(category) && CategoriesAvailableOnStart.Contains(category);

    public int GetCategoryIndex(string category) => allCategories.IndexOf(category);

    public int GetPictureCategoryIndex(string category) => allPictureCategories.IndexOf(category);

    public BoardCell? TryGetCellAtGridIndex(int gridIndex) =>
        FindCellListPos(gridIndex) is >= 0 and var position ? cells[position] : null;

    public bool TryGetCellBySequenceIndex(int sequenceIndex, out BoardCell cell)
    {
        var position = FindWordListPos(sequenceIndex);
        cell = position < 0 ? default : cells[position];
        return position >= 0;
    }

    /// <summary>A copy of this board on which nothing is completed.</summary>
    public BoardModel Snapshot() =>
        new([.. cells], Rows, Columns, [.. allCategories], [.. allPictureCategories],
            new(CategoriesAvailableOnStart, StringComparer.OrdinalIgnoreCase), obstacles);

    public void DebugMarkAllCategoriesCompleted() => completedCategories.AddRange(UncompletedCategories);

    internal int FindCellListPos(int gridIndex)
    {
        var list = CollectionsMarshal.AsSpan(cells);

        // Until words fall, each is in the list where it is on the grid; and no two share a cell.
        if ((uint)gridIndex < (uint)list.Length && list[gridIndex].GridIndex == gridIndex)
        {
            return gridIndex;
        }

        for (var position = 0; position < list.Length; position++)
        {
            if (list[position].GridIndex == gridIndex)
            {
                return position;
            }
        }

        return -1;
    }

    private int FindWordListPos(int sequenceIndex)
    {
        var list = CollectionsMarshal.AsSpan(cells);
        for (var position = 0; position < list.Length; position++)
        {
            if (list[position].SequenceIndex == sequenceIndex)
            {
                return position;
            }
        }

        return -1;
    }

    private ref readonly BoardCell CellAt(int position) => ref CollectionsMarshal.AsSpan(cells)[position];

    private bool IsCompleted(string category) => completedCategories.Exists(completed => Same(completed, category));

    private static bool Same(string one, string other) => one.Equals(other, StringComparison.OrdinalIgnoreCase);

    private static List<string> Categories(IEnumerable<LevelCell> words) =>
        [.. words.Select(word => word.GetCategoryText()).Where(category => category != "")
            .Distinct(StringComparer.OrdinalIgnoreCase)];

    private static HashSet<string> ComputeCategoriesAvailableOnStart(
        List<LevelCell> words, IReadOnlyList<int>? sequence, int visibleCells, int columns)
    {
        var visible = columns < 1 ? [] : (sequence ?? []).Take(visibleCells);
        return visible.Where(index => index >= 0 && index < words.Count)
            .Select(index => words[index].GetCategoryText())
            .Where(category => category != "")
            .GroupBy(category => category, StringComparer.OrdinalIgnoreCase)
            .Where(category => category.Count() == columns)
            .Select(category => category.Key)
            .ToHashSet(StringComparer.OrdinalIgnoreCase);
    }
}
