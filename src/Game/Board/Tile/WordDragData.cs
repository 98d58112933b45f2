namespace Lexora.Gameplay;

/// <summary>A tile on the pointer, with the glued tiles that come along.</summary>
public struct WordDragData
{
    public bool isDragging;

    /// <summary>Whether it has followed the pointer yet.</summary>
    public bool hasMoved;
    public Vector2 originalPosition;
    public SceneObject? originalParent;

    /// <summary>The tile that answers to the carried one.</summary>
    public WordItem? currentlyHoveredWord;
    public List<WordItem>? currentlyHoveredGroupWords;

    /// <summary>From the pointer to the tile.</summary>
    public Vector2 dragOffset;

    /// <summary>The whole group, the tile under the pointer first; none for a single tile.</summary>
    public List<WordItem>? groupedWords;
    public List<Vector2>? groupedOriginalPositions;
    public List<SceneObject>? groupedOriginalParents;

    /// <summary>From the tile under the pointer to each of the group.</summary>
    public List<Vector2>? groupedRelativeOffsets;
}
