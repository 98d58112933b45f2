namespace Lexora.Managers;

/// <summary>Direction from one grid position to another.</summary>
public enum GridDirection
{
    Up,
    Down,
    Left,
    Right,
}
