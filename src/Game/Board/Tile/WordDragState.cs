namespace Lexora.Gameplay;

/// <summary>Phase of a drag, as a parameter of the tile's animator.</summary>
public enum WordDragState
{
    Dragging,
    Dropped,
    Impact,
    SkipImpact,
}
