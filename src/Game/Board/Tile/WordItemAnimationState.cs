namespace Lexora.Gameplay;

/// <summary>States of a tile's animator that are selected with its integer parameter.</summary>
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
