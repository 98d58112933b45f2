using Lexora.Engine;

namespace Lexora.Gameplay.Grid;

/// <summary>One row of the board: its tiles and the strip that names its category. Both lie in the frame of the grid.</summary>
public sealed class GridRow : Component
{
    public required SceneObject WordsParent { get; init; }

    public required SceneObject CategoryParent { get; init; }

    public static SceneObject Build(int row)
    {
        var (category, words) = (new SceneObject("Category"), new SceneObject("Words"));
        return new($"Row {row}") { new GridRow { CategoryParent = category, WordsParent = words }, category, words };
    }
}
