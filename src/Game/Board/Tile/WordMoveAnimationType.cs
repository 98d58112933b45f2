namespace Lexora.Gameplay.Grid;

/// <summary>How a tile comes to its place.</summary>
public enum WordMoveAnimationType
{
    /// <summary>Not at all: only the place is noted.</summary>
    Reset,

    /// <summary>Displaced by another tile.</summary>
    Swap,

    /// <summary>Not at all: a merge slides its tiles itself.</summary>
    Slide,

    /// <summary>Dropped, or simply put there.</summary>
    Place,

    /// <summary>The icon of a merged picture category appears.</summary>
    IconTile,

    /// <summary>Falls into a gap below.</summary>
    FillGrid,

    /// <summary>A hidden word comes onto the board.</summary>
    NewTile,

    ExtraCategoryModeReveal,
}
