namespace Lexora.Gameplay.Domain;

/// <summary>
/// The side of a tile on which another word of its group is. Rows are counted upwards, and columns to the left.
/// </summary>
public enum GluedDirection
{
    Up = 0,
    Down = 1,
    Left = 2,
    Right = 3,
}
