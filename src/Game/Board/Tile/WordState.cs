namespace Lexora.Gameplay;

/// <summary>State of a tile that determines whether the player can pick it up.</summary>
public enum WordState
{
    None,

    /// <summary>Being dragged, moving or locked.</summary>
    Dragging,
}
