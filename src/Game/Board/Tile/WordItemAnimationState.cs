namespace Lexora.Gameplay;

/// <summary>What a tile's animator can be asked for by number.</summary>
public enum WordItemAnimationState
{
    LevelStart = 1,
    Dragging,
    TileSwap,
    Reveal,
    Merge,
    Idle,
    Hover,
    MergeSlide,
    Complete,
    IconReveal,
    NewTile,
    Hint,
    ExtraCategoryModeReveal,
}
