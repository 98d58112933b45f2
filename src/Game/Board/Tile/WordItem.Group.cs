namespace Lexora.Gameplay;

/// <content>Dragging of glued groups.</content>
public sealed partial class WordItem
{
    private IReadOnlyList<WordItem> DragGroup => dragData.groupedWords ?? [this];

    /// <summary>Returns the dragged tile or group to its original position.</summary>
    public void ResetGroupedDragToOriginalState()
    {
        if (
            dragData
            is not {
                groupedWords: { } group,
                groupedOriginalPositions: { } positions,
                groupedOriginalParents: { } parents
            }
        )
        {
            ResetToPosition(dragData.originalPosition, dragData.originalParent);
            return;
        }

        for (var i = 0; i < group.Count; i++)
        {
            group[i].ResetToPosition(positions[i], parents[i]);
        }
    }

    /// <summary>Ends the drag of a group. Tiles that are still moving can be picked up when they arrive.</summary>
    public void FinalizeGroupedDragState()
    {
        foreach (var tile in DragGroup)
        {
            if (tile.move is not { IsRunning: true })
            {
                tile.canvasGroup.BlocksPointer = true;
                tile.currentWordState = WordState.None;
            }
        }

        dragData.groupedWords = null;
        dragData.groupedOriginalPositions = null;
        dragData.groupedOriginalParents = null;
        dragData.groupedRelativeOffsets = null;
    }

    /// <summary>
    /// This tile and the tiles glued to it. Null if this tile isn't glued, or if one of the other tiles is missing or
    /// already found.
    /// </summary>
    private List<WordItem>? LinkedTiles()
    {
        if (!IsGlued || linkedSequenceIndices.Count == 0)
        {
            return null;
        }

        var linked = linkedSequenceIndices
            .Select(WordManager.Instance.GetWordBySequenceIndex)
            .OfType<WordItem>()
            .ToList();
        return linked.Count < linkedSequenceIndices.Count || linked.Exists(static tile => tile.IsRevealed)
            ? null
            : [this, .. linked];
    }

    private void PickUp(List<WordItem>? group)
    {
        dragData.groupedWords = group;
        dragData.groupedOriginalPositions = group?.ConvertAll(static tile => tile.Box.Position);
        dragData.groupedOriginalParents = group?.ConvertAll(static tile => tile.Object.Parent!);
        var middle = DragGroup.Aggregate(Vector2.Zero, static (sum, tile) => sum + tile.Box.Position) / DragGroup.Count;
        foreach (var tile in DragGroup)
        {
            tile.face.GroupPivot = middle - tile.Box.Position;
            tile.currentWordState = WordState.Dragging;
            tile.canvasGroup.BlocksPointer = false;
            tile.Object.SetParent(dragParent!);
        }

        dragData.groupedRelativeOffsets = group?.ConvertAll(tile => tile.Box.Position - Box.Position);
    }
}
