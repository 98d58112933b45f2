namespace Lexora.Gameplay;

/// <summary>How far the carrying of a tile has come, as its animator knows it.</summary>
public enum WordDragState
{
    Dragging,
    Dropped,
    Impact,
    SkipImpact,
}
