/*
 * Turns the board size, the padding and the row and column counts into cell sizes and slot
 * positions, and answers queries about them. CalculateSizes must run before CalculatePositions,
 * because the positions are built from CellSize and CategorySize. One position list is indexed by
 * grid index, the other by row, and Y grows upward from the bottom row. Lookups through
 * GetEntryOrDefault log an error for a bad index and return a default instead of throwing.
 */
namespace Lexora.Gameplay.Grid;

/// <content>Sizes and positions on the board, relative to the center of the grid.</content>
public sealed partial class GridController
{
    private readonly List<Vector2> gridSlotPositions = [];
    private readonly List<Vector2> categorySlotPositions = [];
    private readonly List<WordItemEmpty> placeholderCells = [];

    public Vector2 spacing { get; init; } = new(10);

    public GridPadding gridPadding { get; init; } = 10;

    public float categorySpacing { get; init; } = 10;

    public GridPadding categoryPadding { get; init; } = 10;

    public Vector2 GetCellPosition(int gridIndex) => GetEntryOrDefault(gridSlotPositions, gridIndex, "grid index");

    [Unused]
    public Vector2 GetRowPosition(int row) => new(0, GetCellPosition(GetGridIndexFromRowAndColumn(row, 0)).Y);

    public Vector2 GetCategoryPosition(int row) =>
        GetEntryOrDefault(categorySlotPositions, row, "row index for category position");

    [Unused]
    public Vector2 GetSlotPosition(int slotIndex)
    {
        if (IsConfigured && slotIndex >= 0 && slotIndex < gridSlotPositions.Count)
        {
            return gridSlotPositions[slotIndex];
        }

        Log.Warning($"[GridController] Invalid slot index request: {slotIndex}");
        return default;
    }

    /// <summary>The grid index of the nearest slot, or -1 if there are no slots.</summary>
    [Unused]
    public int GetClosestSlotToPosition(Vector2 localPosition)
    {
        if (!IsConfigured)
        {
            Log.Warning("[GridController] Grid not configured for position queries");
        }

        // Comparing squared distances gives the same order without a square root. The sort is
        // stable, so of two equally near slots the lower index wins. Slots of the hidden row take
        // part too.
        return gridSlotPositions
            .Index()
            .OrderBy(place => Vector2.DistanceSquared(place.Item, localPosition))
            .Select(static place => place.Index)
            .DefaultIfEmpty(-1)
            .First();
    }

    /// <summary>
    /// With 4 columns, index 6 gives row 1, column 2, which is the third cell from the right. The
    /// index is not checked.
    /// </summary>
    public (int row, int column) GetRowAndColumnFromGridIndex(int gridIndex) =>
        (gridIndex / VisibleColumns, gridIndex % VisibleColumns);

    [Unused]
    public int GetGridIndexFromRowAndColumn(int row, int col) => col + row * VisibleColumns;

    /// <summary>
    /// A bad index logs an error and falls back to row 0, so at least one row must have been built.
    /// </summary>
    public SceneObject GetRowParent(int gridIndex) =>
        rowsTransform[
            IsValidIndex(gridSlotPositions.Count, gridIndex, "grid index") ? gridIndex / VisibleColumns : 0
        ].WordsParent;

    /// <summary>The container of a row's tiles and its category strip.</summary>
    public SceneObject GetRow(int row) => rowsTransform[row].Object;

    /// <summary>
    /// The limit is the number of rows built so far, which can exceed the rows of the current
    /// level.
    /// </summary>
    public SceneObject GetCategoryParent(int row) =>
        rowsTransform[IsValidIndex(rowsTransform.Count, row, "row index") ? row : 0].CategoryParent;

    public WordItemEmpty? GetPlaceholderCellAtIndex(int index) =>
        GetEntryOrDefault(placeholderCells, index, "placeholder cell index");

    /// <summary>Recalculates all sizes and positions after the board was resized.</summary>
    [Unused]
    public void TestGridResize()
    {
        CalculateSizes();
        CalculatePositions();
        foreach (var (place, empty) in placeholderCells.Index())
        {
            empty.Box.Position = gridSlotPositions[place];
            empty.Box.Size = CellSize;
        }

        // Reaches the tiles that lie in a row. Children without a WordItem yield null, which
        // OfType drops.
        foreach (
            var word in rowsTransform
                .SelectMany(row => row.WordsParent.Children)
                .Select(child => child.Get<WordItem>())
                .OfType<WordItem>()
        )
        {
            ResizeWord(word);
            word.rectTransform.Position = gridSlotPositions[word.GridIndex];
        }

        for (var row = 0; row < VisibleRows; row++)
        {
            foreach (var strip in rowsTransform[row].CategoryParent.Children)
            {
                strip.Box.Position = categorySlotPositions[row];
                strip.Box.Size = CategorySize;
            }
        }
    }

    /// <summary>Moves the leftmost slot of a row to the left by the offset.</summary>
    [Unused]
    public void UpdateGridForExtraCategoryMode(int targetRow, float offset)
    {
        // The highest column is the leftmost, because columns count from the right. Row 1 of 4
        // columns gives index 7.
        var place = GetGridIndexFromRowAndColumn(targetRow, VisibleColumns - 1);
        // The shift adds up over repeated calls until CalculatePositions rebuilds the list.
        gridSlotPositions[place] -= new Vector2(offset, 0);
        // Placeholders exist for visible cells only, so a slot in the hidden row has none to move.
        if (place < placeholderCells.Count)
        {
            placeholderCells[place].Box.Position = gridSlotPositions[place];
        }
    }

    private void CalculateSizes()
    {
        // Divides by VisibleRows, not TotalRows, so the hidden row takes no space from the visible
        // cells.
        CellSize = new(
            GetCellLength(Box.Width - gridPadding.left - gridPadding.right, spacing.X, VisibleColumns),
            GetCellLength(Box.Height - gridPadding.top - gridPadding.bottom, spacing.Y, VisibleRows)
        );
        CategorySize = new(
            Box.Width - categoryPadding.left - categoryPadding.right,
            GetCellLength(Box.Height - categoryPadding.top - categoryPadding.bottom, categorySpacing, VisibleRows)
        );
        Log.Info($"[GridController] Cell size calculated: {CellSize}");
        Log.Info($"[GridController] Category size calculated: {CategorySize}");
    }

    private void CalculatePositions()
    {
        gridSlotPositions.Clear();
        categorySlotPositions.Clear();
        // The center of slot 0, at the bottom right. A board of 1016 × 1296 with padding 18,
        // spacing 12 and 4 × 4 cells has cells of 236 × 306, so this is (372, -477).
        var first = new Vector2(
            Box.Width / 2 - gridPadding.left - CellSize.X / 2,
            gridPadding.bottom - Box.Height / 2 + CellSize.Y / 2
        );
        var step = CellSize + spacing;
        // Going row by row makes the position in the list equal the grid index. TotalRows includes
        // the hidden row, whose slots land above the visible ones.
        for (var row = 0; row < TotalRows; row++)
        {
            for (var column = 0; column < VisibleColumns; column++)
            {
                gridSlotPositions.Add(first + step * new Vector2(-column, row));
            }
        }

        var lowest = categoryPadding.bottom - Box.Height / 2 + CategorySize.Y / 2;
        for (var row = 0; row < VisibleRows; row++)
        {
            categorySlotPositions.Add(new(0, lowest + row * (CategorySize.Y + categorySpacing)));
        }
    }

    /// <summary>
    /// Between the cells lie count - 1 gaps: (980 - 12 × 3) / 4 = 236. The count must be positive,
    /// which ConfigureGrid ensures.
    /// </summary>
    private static float GetCellLength(float length, float gap, int count) => (length - gap * (count - 1)) / count;

    private static T? GetEntryOrDefault<T>(List<T> entries, int index, string what) =>
        IsValidIndex(entries.Count, index, what) ? entries[index] : default;

    private static bool IsValidIndex(int count, int index, string what)
    {
        if (index >= 0 && index < count)
        {
            return true;
        }

        Log.Error($"[GridController] Invalid {what}: {index} (max: {count - 1})");
        return false;
    }
}
