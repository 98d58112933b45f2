using Lexora.Gameplay;

namespace Lexora.Managers;

/// <content>What a carried tile finds below it.</content>
public sealed partial class WordManager
{
    /// <summary>How much of a carried tile must lie over another one to be dropped on it.</summary>
    private const float minDropOverlapPercent = 0.05f;

    private static bool IsSearchingExtraCategory => GameManager.Instance.CurrentGameState == GameState.ExtraCategory;

    /// <summary>The tile that a carried one lies over most, if it lies over any.</summary>
    public WordItem? FindWordUnderDraggedPosition(WordItem tile)
    {
        var dragged = WordDragHelper.GetWorldRect(tile.tileRectTransform);
        var (best, most) = ((WordItem?)null, dragged.Width * dragged.Height * minDropOverlapPercent);
        foreach (var word in words)
        {
            if (word == tile || !word.Object.IsActiveInScene || (!IsSearchingExtraCategory && IsMoving(word)))
            {
                continue;
            }

            var overlap = WordDragHelper.CalculateOverlapArea(dragged, WordDragHelper.GetWorldRect(word.rectTransform));
            if (overlap > most)
            {
                (best, most) = (word, overlap);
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
        var targets = GetWordsAtRow(row, Grid.VisibleColumns).FindAll(word => word != tile && tile.CanAcceptDropOn(word));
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

    private static bool IsMoving(WordItem word) => word.dragData.isDragging || word.currentWordState == WordState.Dragging;
}
