namespace Lexora.Gameplay;

/// <summary>Values of the animator parameter that selects the state of a tile.</summary>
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
