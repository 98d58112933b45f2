namespace Lexora.Gameplay;

/// <summary>Whether a tile can be picked up.</summary>
public enum WordState
{
    None,

    /// <summary>Carried, on its way, or held back.</summary>
    Dragging,
}
