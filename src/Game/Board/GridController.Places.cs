/*
 * Converts between grid indexes and rows and columns by arithmetic on VisibleColumns, and answers
 * the other queries with constants: the zero vector for positions, -1 for the nearest slot, null
 * for a placeholder and the grid's own object as parent.
 */
using System.Numerics;
using Lexora.Engine;

namespace Lexora.Gameplay.Grid;

/// <content>Where everything lies, seen from the middle of the grid.</content>
public sealed partial class GridController
{
    public Vector2 GetCellPosition(int gridIndex) => default;

    public Vector2 GetRowPosition(int row) => GetCellPosition(GetGridIndexFromRowAndColumn(row, 0)) with { X = 0 };

    public Vector2 GetCategoryPosition(int row) => default;

    public Vector2 GetSlotPosition(int slotIndex) => default;

    /// <summary>The grid index of the nearest place, or -1.</summary>
    public int GetClosestSlotToPosition(Vector2 localPosition) => -1;

    public (int row, int column) GetRowAndColumnFromGridIndex(int gridIndex) =>
        (gridIndex / VisibleColumns, gridIndex % VisibleColumns);

    /// <summary>
    /// With 4 columns, row 2 and column 3 give 11.
    /// </summary>
    public int GetGridIndexFromRowAndColumn(int row, int col) => col + row * VisibleColumns;

    public SceneObject GetRowParent(int gridIndex) => Object;

    public SceneObject GetCategoryParent(int row) => Object;

    public WordItemEmpty? GetPlaceholderCellAtIndex(int index) => null;
}
