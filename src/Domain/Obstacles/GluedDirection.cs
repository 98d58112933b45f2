namespace Lexora.Gameplay.Domain;

/// <summary>The side of a tile on which another word of its group lies. The next row lies above, the next column left.</summary>
public enum GluedDirection
{
    Up = 0,
    Down = 1,
    Left = 2,
    Right = 3,
}
