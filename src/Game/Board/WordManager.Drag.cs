namespace Lexora.Managers;

/// <content>Finds drop targets.</content>
public sealed partial class WordManager
{
    /// <summary>
    /// The fraction of a dragged tile that must overlap another tile to be dropped on it. A tile in the middle between
    /// four others still reaches this value. With a lower value, a tile that the player puts back inexactly could cost
    /// a move.
    /// </summary>
    private const float minDropOverlapPercent = 0.2f;

    private static bool IsSearchingExtraCategory => GameManager.Instance.CurrentGameState == GameState.ExtraCategory;

    /// <summary>
    /// Returns the tile that the dragged tile overlaps most, or null if there is none. Also returns null if the dragged
    /// tile mostly overlaps the slot of another tile in its glued group. The target is then determined by the other
    /// tiles of the group.
    /// </summary>
    public WordItem? FindWordUnderDraggedPosition(WordItem tile)
    {
        var dragged = WordDragHelper.GetWorldRect(tile.tileRectTransform);
        WordItem? best = null;
        var max = dragged.Width * dragged.Height * minDropOverlapPercent;
        foreach (var word in words.Where(word => word != tile && word.Object.IsActiveInScene))
        {
            var isFree = IsSearchingExtraCategory || !IsMoving(word);
            if (!isFree && !tile.IsLinkedWith(word))
            {
                continue;
            }

            var cell = isFree ? word.rectTransform : Grid.GetPlaceholderCellAtIndex(word.GridIndex)!.Box;
            var overlap = WordDragHelper.CalculateOverlapArea(dragged, WordDragHelper.GetWorldRect(cell));
            if (overlap > max)
            {
                best = isFree ? word : null;
                max = overlap;
            }
        }

        return best;
    }

    /// <summary>
    /// Highlights the tiles on which the dragged tile can be dropped, and shows all others as locked. Only applies
    /// while the player searches for the extra category, because tiles can then only be swapped within a row.
    /// </summary>
    public void OnBeginDrag(WordItem tile)
    {
        if (!IsSearchingExtraCategory)
        {
            return;
        }

        var (row, _) = Grid.GetRowAndColumnFromGridIndex(tile.GridIndex);
        var targets = GetWordsAtRow(row, Grid.VisibleColumns)
            .FindAll(word => word != tile && tile.CanAcceptDropOn(word));
        foreach (var word in words.Where(word => word != tile && !targets.Contains(word)))
        {
            word.PlayLockedAnimation();
        }

        targets.ForEach(static word => word.PlayHighlightAnimation());
    }

    public void OnEndDrag(WordItem tile)
    {
        if (!IsSearchingExtraCategory)
        {
            return;
        }

        foreach (var word in words.Where(word => word != tile))
        {
            word.PlayIdleAnimation();
        }
    }

    private static bool IsMoving(WordItem word) =>
        word.dragData.isDragging || word.currentWordState == WordState.Dragging;
}
