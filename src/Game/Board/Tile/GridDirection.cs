namespace Lexora.Managers;

/// <summary>Where one place of the board lies, seen from another.</summary>
public enum GridDirection
{
    Up,
    Down,
    Left,
    Right,
}
