namespace Lexora.Gameplay.Grid;

/// <summary>One row of the board: its tiles and the strip that names its category. Both lie in the frame of the grid.</summary>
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
