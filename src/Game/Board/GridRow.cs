namespace Lexora.Gameplay.Grid;

/// <summary>
/// One row of the board, with its tiles and its category strip. Both use the coordinates of the grid.
/// </summary>
public sealed class GridRow : Component
{
    public SceneObject WordsParent { get; } = new("Words");

    public SceneObject CategoryParent { get; } = new("Category");

    public static SceneObject Build(int index)
    {
        var row = new GridRow();
        return new($"Row {index}") { new BitmapCache(), row, row.CategoryParent, row.WordsParent };
    }
}
