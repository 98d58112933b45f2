using Lexora.Engine;

namespace Lexora.Gameplay.Grid;

/// <summary>The empty place under a tile.</summary>
public sealed class WordItemEmpty : Component
{
    /// <summary>Where the screwdriver of a tile on this place is held.</summary>
    public required SceneObject ScrewdriverAnchor { get; init; }
}
