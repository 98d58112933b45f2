namespace Lexora.Gameplay;

/// <summary>State of a drag, including the tiles glued to the dragged one.</summary>
public struct WordDragData
{
    public bool isDragging;

    /// <summary>Whether the tile has moved since it was picked up.</summary>
    public bool hasMoved;
    public Vector2 originalPosition;
    public SceneObject? originalParent;

    /// <summary>The tile under the dragged one, or null.</summary>
    public WordItem? currentlyHoveredWord;
    public List<WordItem>? currentlyHoveredGroupWords;

    /// <summary>Offset of the tile from the pointer.</summary>
    public Vector2 dragOffset;

    /// <summary>The glued group, starting with the tile under the pointer. Null for a single tile.</summary>
    public List<WordItem>? groupedWords;
    public List<Vector2>? groupedOriginalPositions;
    public List<SceneObject>? groupedOriginalParents;

    /// <summary>Offset of each tile in the group from the tile under the pointer.</summary>
    public List<Vector2>? groupedRelativeOffsets;
}
