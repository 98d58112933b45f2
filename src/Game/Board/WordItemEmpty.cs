namespace Lexora.Gameplay.Grid;

/// <summary>The empty slot under a tile.</summary>
public sealed class WordItemEmpty : Component
{
    /// <summary>Position from which a screwdriver on this slot flies to its plank.</summary>
    public SceneObject ScrewdriverAnchor { get; } = new("Screwdriver");

    public static SceneObject Build()
    {
        var cell = new WordItemEmpty();
        return new("Place") { Box.Sized(0, 0), new Shape(), cell, cell.ScrewdriverAnchor };
    }

    /// <summary>Sets the position, the size and the colors for a level mode.</summary>
    public void Init(LevelModeUI levelModeUI, Vector2 position, Vector2 size)
    {
        Box.Position = position;
        Box.Size = size;
        Get<Shape>()!.Body = Bodies.Flat(
            Mode.Of(levelModeUI).Place,
            Bodies.Tile(SurfaceStyle.Porcelain, Math.Min(size.X, size.Y)).CornerRadius.TopLeft
        );
    }
}
