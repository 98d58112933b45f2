namespace Lexora.Gameplay.Grid;

/// <summary>The direction in which a displaced tile moves. The "near" values are for adjacent tiles.</summary>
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
