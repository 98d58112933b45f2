namespace Lexora.Gameplay.Domain;

/// <summary>
/// The side on which a tile is glued to another tile of its group. Row numbers increase upwards, and column numbers to
/// the left.
/// </summary>
public enum GluedDirection
{
    Up = 0,
    Down = 1,
    Left = 2,
    Right = 3,
}
