namespace Lexora.Gameplay;

/// <summary>Whether a tile can be picked up.</summary>
public enum WordState
{
    None,

    /// <summary>Being dragged, moving or locked.</summary>
    Dragging,
}
