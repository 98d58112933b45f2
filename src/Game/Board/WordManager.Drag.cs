namespace Lexora.Managers;

/// <content>What a carried tile finds below it.</content>
public sealed partial class WordManager
{
    /// <summary>
    /// How much of a carried tile must lie over another one to be dropped on it: as much as it can between four of them.
    /// With less, a tile laid back not quite where it was would cost a move.
    /// </summary>
    private const float minDropOverlapPercent = 0.2f;

    private static bool IsSearchingExtraCategory => GameManager.Instance.CurrentGameState == GameState.ExtraCategory;

    /// <summary>
    /// The tile that a carried one lies over most, if it lies over any. In a glued group, a tile that lies over the place
    /// that another of the group has left lies over none: the others say where the group goes.
    /// </summary>
    public WordItem? FindWordUnderDraggedPosition(WordItem tile)
    {
        var dragged = WordDragHelper.GetWorldRect(tile.tileRectTransform);
        var (best, max) = ((WordItem?)null, dragged.Width * dragged.Height * minDropOverlapPercent);
        foreach (var word in words.Where(word => word != tile && word.Object.IsActiveInScene))
        {
            var isFree = IsSearchingExtraCategory || !IsMoving(word);
            if (!isFree && !tile.IsLinkedWith(word))
            {
                continue;
            }

            var place = isFree ? word.rectTransform : Grid.GetPlaceholderCellAtIndex(word.GridIndex)!.Box;
            var overlap = WordDragHelper.CalculateOverlapArea(dragged, WordDragHelper.GetWorldRect(place));
            if (overlap > max)
            {
                (best, max) = (isFree ? word : null, overlap);
            }
        }

        return best;
    }

    /// <summary>While the extra category is searched, shows where the tile may go: only within its row.</summary>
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
