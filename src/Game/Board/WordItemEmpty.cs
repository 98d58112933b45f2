namespace Lexora.Gameplay.Grid;

/// <summary>The empty place under a tile.</summary>
public sealed class WordItemEmpty : Component
{
    /// <summary>Where the screwdriver of a tile on this place is held.</summary>
    public SceneObject ScrewdriverAnchor { get; } = new("Screwdriver");

    public static SceneObject Build()
    {
        var place = new WordItemEmpty();
        return new("Place") { Box.Sized(0, 0), new Shape(), place, place.ScrewdriverAnchor };
    }

    /// <summary>Shows the place as levels of this kind have it.</summary>
    public void Init(LevelModeUI levelModeUI, Vector2 position, Vector2 size)
    {
        (Box.Position, Box.Size) = (position, size);
        Get<Shape>()!.Body = Bodies.Flat(
            Mode.Of(levelModeUI).Place,
            Bodies.Tile(SurfaceStyle.Porcelain, Math.Min(size.X, size.Y)).CornerRadius.TopLeft
        );
    }
}
