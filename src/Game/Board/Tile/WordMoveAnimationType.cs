namespace Lexora.Gameplay.Grid;

/// <summary>How a tile moves to its slot.</summary>
public enum WordMoveAnimationType
{
    /// <summary>No movement: only the grid index is updated.</summary>
    Reset,

    /// <summary>Displaced by another tile.</summary>
    Swap,

    /// <summary>No movement: the merge animation moves the tile.</summary>
    Slide,

    /// <summary>Dropped by the player, or placed without an animation.</summary>
    Place,

    /// <summary>The icon of a merged picture category appears.</summary>
    IconTile,

    /// <summary>Moves down into a gap.</summary>
    FillGrid,

    /// <summary>A hidden word enters the board.</summary>
    NewTile,

    ExtraCategoryModeReveal,
}
