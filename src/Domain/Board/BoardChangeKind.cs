namespace Lexora.Gameplay.Domain;

/// <summary>What happened to one cell.</summary>
public enum BoardChangeKind
{
    Swapped = 0,
    Revealed = 1,
    Removed = 2,
    Placed = 3,
    Painted = 4,
}
