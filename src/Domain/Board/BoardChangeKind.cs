namespace Lexora.Gameplay.Domain;

/// <summary>The way in which a cell has changed.</summary>
public enum BoardChangeKind
{
    Swapped = 0,
    Revealed = 1,
    Removed = 2,
    Placed = 3,
    Painted = 4,
}
