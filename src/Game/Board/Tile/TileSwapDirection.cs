namespace Lexora.Gameplay.Grid;

/// <summary>The way that a displaced tile goes; near when the two tiles are neighbours.</summary>
public enum TileSwapDirection
{
    Left,
    Right,
    Up,
    Down,
    LeftNear,
    RightNear,
    UpNear,
    DownNear,
}
