namespace Lexora.Gameplay.Grid;

/// <summary>How a tile moves to its slot.</summary>
public enum WordMoveAnimationType
{
    /// <summary>Only the grid index is updated. The tile doesn't move.</summary>
    Reset,

    /// <summary>Displaced by another tile.</summary>
    Swap,

    /// <summary>Only the grid index is updated. The merge animation moves the tile.</summary>
    Slide,

    /// <summary>Dropped by the player, or placed without an animation.</summary>
    Place,

    /// <summary>The icon of a merged picture category appears.</summary>
    IconTile,

    /// <summary>Moves down into a gap.</summary>
    FillGrid,

    /// <summary>A hidden word enters the board.</summary>
    NewTile,

    [Unused]
    ExtraCategoryModeReveal,
}
