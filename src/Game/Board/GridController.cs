namespace Lexora.Gameplay.Grid;

/// <summary>
/// The grid of the board. Its slots are numbered by grid index: row × columns + column, counted from the bottom row and
/// from the rightmost column.
/// </summary>
public sealed partial class GridController : Component
{
    private readonly SceneObject backgroundParent = new("Trays");
    private readonly SceneObject frameParent = new("Tags");
    private readonly SceneObject placeholderCellContainer = new("Places");
    private readonly SceneObject rows = new("Rows");

    /// <summary>
    /// The rows by number. They are reused by later levels, so there may be more than the current level needs.
    /// </summary>
    private readonly List<GridRow> rowsTransform = [];

    /// <summary>Holds the hidden tiles that enter the board when a picture category merges.</summary>
    public SceneObject ExtraTileContainer { get; } = new("Hidden tiles");

    public SceneObject ExtraCategoryContainer { get; } = new("Extra category");

    public SceneObject CompletedCategoriesParent { get; } = new("Completed categories");

    /// <summary>Holds tiles while they move out of the way of a dropped tile.</summary>
    public SceneObject SwapParent { get; } = new("Moving tiles");

    /// <summary>Holds tiles while the player drags them. Drawn above everything around the board.</summary>
    public SceneObject DragParent { get; } = new("Dragged tiles") { new Group { Order = Layers.Dragged } };

    public Vector2 CellSize { get; private set; }

    /// <summary>The shorter side of a cell. The corner radius of everything on the board is derived from it.</summary>
    public float MinCellSide => Math.Min(CellSize.X, CellSize.Y);

    public Vector2 CategorySize { get; private set; }

    public bool IsConfigured { get; private set; }

    public int VisibleColumns { get; private set; } = 4;

    public int VisibleRows { get; private set; } = 4;

    /// <summary>
    /// Number of rows. On levels with picture categories, this includes a hidden row above the visible ones.
    /// </summary>
    public int TotalRows { get; private set; } = 4;

    public int VisibleCells => VisibleColumns * VisibleRows;

    public int TotalCells => VisibleColumns * TotalRows;

    /// <summary>
    /// The default height of the board. It grows up to <see cref="MaxHeight"/> for levels with more than six rows.
    /// </summary>
    private const float Height = 1296;
    private const float MaxHeight = 1480;
    private const float MinRowHeight = 212;

    /// <summary>Builds the board with its layers, from back to front.</summary>
    public static SceneObject Build()
    {
        var grid = new GridController
        {
            spacing = new(12),
            gridPadding = 18,
            categorySpacing = 12,
            categoryPadding = 18,
        };
        foreach (var kind in Enum.GetValues<LevelModeUI>())
        {
            grid.backgroundParent.Add(new SceneObject("Tray") { new Shape(Bodies.Tray(Mode.Of(kind))) });
            grid.frameParent.Add(ModeTag.Build(kind));
        }

        grid.UpdateBackground((int)LevelModeUI.Normal);
        return new("Board")
        {
            Box.Sized(1016, Height),
            grid,
            new SceneObject("Back")
            {
                new BitmapCache(),
                grid.backgroundParent,
                grid.frameParent,
                grid.placeholderCellContainer,
            },
            grid.dropPreview,
            grid.rows,
            grid.ExtraTileContainer,
            grid.ExtraCategoryContainer,
            grid.CompletedCategoriesParent,
            grid.SwapParent,
            grid.DragParent,
        };
    }

    /// <summary>Sets up the grid for a level.</summary>
    public void ConfigureGrid((int rows, int columns) dimensions, LevelModeUI levelModeUI)
    {
        Log.Info($"[GridController] Configuring grid: {dimensions.columns}x{dimensions.rows}");
        if (dimensions is not (> 0, > 0))
        {
            throw new InvalidDataException($"Invalid grid size: {dimensions.columns}x{dimensions.rows}");
        }

        (VisibleRows, VisibleColumns) = dimensions;
        TotalRows = VisibleRows + (LevelManager.Instance.GetCurrentLevelTotalPictureCategories() > 0 ? 1 : 0);

        ClearGrid();
        Box.Size = Box.Size with
        {
            Y = Math.Clamp(
                VisibleRows * MinRowHeight + 24,
                Height,
                Math.Max(Height, MaxHeight - AdsManager.BannerHeight)
            ),
        };
        CalculateSizes();
        CreateGrid(levelModeUI);

        IsConfigured = true;
        EventManager.Instance.Notify(new GridConfiguredEvent(TotalRows, VisibleColumns, VisibleRows, TotalCells, this));
        Log.Info($"[GridController] Grid configured: {VisibleColumns}x{VisibleRows} visible, {TotalRows} total rows");
    }

    public void ClearGrid()
    {
        gridSlotPositions.Clear();
        categorySlotPositions.Clear();
        placeholderCells.Clear();
        Empty(placeholderCellContainer);
        foreach (var row in rowsTransform)
        {
            Empty(row.WordsParent);
            Empty(row.CategoryParent);
            row.Object.Active = false;
        }

        foreach (
            var container in (SceneObject[])
                [
                    dropPreview,
                    ExtraTileContainer,
                    ExtraCategoryContainer,
                    CompletedCategoriesParent,
                    SwapParent,
                    DragParent,
                ]
        )
        {
            Empty(container);
        }

        Log.Info("[GridController] Grid cleared");
    }

    /// <summary>Shows the board's background for a level mode, and the tag with the name of the mode.</summary>
    public void UpdateBackground(int index)
    {
        // Reapply the colors, because a season event may have changed them since the board was built.
        backgroundParent.Children[index].Get<Shape>()!.Body = Bodies.Tray(Mode.OfLevels[index]);
        backgroundParent.EnableChild(index);
        ModeTag.Show(frameParent, (LevelModeUI)index);
    }

    private void CreateGrid(LevelModeUI levelModeUI)
    {
        while (rowsTransform.Count < TotalRows)
        {
            var row = GridRow.Build(rowsTransform.Count);
            rows.Add(row);
            rowsTransform.Add(row.Get<GridRow>()!);
        }

        ResetRowOrderLayer();
        CalculatePositions();
        for (var row = 0; row < VisibleRows; row++)
        {
            rowsTransform[row].Object.Active = true;
        }

        for (var cell = 0; cell < VisibleCells; cell++)
        {
            var empty = WordItemEmpty.Build();
            placeholderCellContainer.Add(empty);
            placeholderCells.Add(empty.Get<WordItemEmpty>()!);
            placeholderCells[cell].Init(levelModeUI, gridSlotPositions[cell], CellSize);
        }

        Log.Info($"[GridController] Created {gridSlotPositions.Count} grid slot positions");
    }

    /// <summary>Clears a container. Tiles are returned to their pool, everything else is destroyed.</summary>
    private static void Empty(SceneObject container)
    {
        foreach (var child in container.Children.ToArray())
        {
            if (child.Get<WordItem>() is not { } tile)
            {
                child.DestroyNow();
                continue;
            }

            Log.Warning(
                $"[GridController] Found orphaned WordItem '{tile.WordText}' during ClearGrid - despawning to pool instead of destroying"
            );
            tile.RemoveWord();
        }
    }
}
