using System.Numerics;
using Lexora.Engine;
using Lexora.Managers;

namespace Lexora.Gameplay.Grid;

/// <summary>
/// The places of the board's tiles. A place is its grid index: row times columns plus column, the bottom row first and
/// the right-most column first.
/// </summary>
public sealed partial class GridController : Component
{
    public SceneObject ExtraTileContainer { get; } = new("Hidden tiles");

    public SceneObject ExtraCategoryContainer { get; } = new("Extra category");

    public SceneObject CompletedCategoriesParent { get; } = new("Completed categories");

    /// <summary>Where a tile is while it makes room for another.</summary>
    public SceneObject SwapParent { get; } = new("Moving tiles");

    /// <summary>Where a tile is while the player carries it.</summary>
    public SceneObject DragParent { get; } = new("Carried tiles");

    public Vector2 CellSize { get; private set; }

    public Vector2 CategorySize { get; private set; }

    public bool IsConfigured { get; private set; }

    public int VisibleColumns { get; private set; } = 4;

    public int VisibleRows { get; private set; } = 4;

    /// <summary>The visible rows and, on levels with picture categories, the hidden one above them.</summary>
    public int TotalRows { get; private set; } = 4;

    public int VisibleCells => VisibleColumns * VisibleRows;

    public int TotalCells => VisibleColumns * TotalRows;

    /// <summary>Lays the grid out for a level.</summary>
    public void ConfigureGrid((int rows, int columns) dimensions, LevelModeUI levelModeUI)
    {
    }

    public void ClearGrid()
    {
    }

    /// <summary>Shows the tray and the tag of a kind of level.</summary>
    public void UpdateBackground(int index)
    {
    }
}
