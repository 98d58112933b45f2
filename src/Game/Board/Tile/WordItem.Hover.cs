namespace Lexora.Gameplay;

/// <content>The tiles below a carried one answer before it is dropped.</content>
public sealed partial class WordItem
{
    private static WordItem? TileUnder(WordItem tile) => WordManager.Instance.FindWordUnderDraggedPosition(tile);

    /// <summary>The first carried tile that lies over one on which it may be dropped, and that one.</summary>
    private (WordItem Tile, WordItem Target)? FindDrop()
    {
        foreach (var tile in DragGroup)
        {
            if (TileUnder(tile) is { } target && CanAcceptDropOn(target))
            {
                return (tile, target);
            }
        }

        return null;
    }

    private void UpdateHover()
    {
        if (dragData.groupedWords != null)
        {
            UpdateGroupHover();
            return;
        }

        var target = TileUnder(this);
        if (target == dragData.currentlyHoveredWord)
        {
            return;
        }

        StopHover(dragData.currentlyHoveredWord);
        dragData.currentlyHoveredWord = target;
        if (CanAcceptDropOn(target))
        {
            target!.StartHoverAnimation();
            Log.Info($"[WordItem] Started hover animation on '{target.WordText}'");
        }
    }

    /// <summary>All tiles answer with which the group would change places, or none.</summary>
    private void UpdateGroupHover()
    {
        var targets = FindDrop() is var (tile, target) && GluedTilesManager.Instance.TryGetGroupSwapPairs(tile, target, out var pairs)
            ? pairs.ConvertAll(static pair => pair.Other)
            : [];
        var former = dragData.currentlyHoveredGroupWords ?? [];
        if (former.Count == targets.Count && former.TrueForAll(targets.Contains))
        {
            return;
        }

        former.ForEach(static tile => tile.StopHoverAnimation());
        targets.ForEach(static tile => tile.StartHoverAnimation());
        dragData.currentlyHoveredGroupWords = targets;
    }

    private void ClearHover()
    {
        StopHover(dragData.currentlyHoveredWord);
        dragData.currentlyHoveredGroupWords?.ForEach(static tile => tile.StopHoverAnimation());
        (dragData.currentlyHoveredWord, dragData.currentlyHoveredGroupWords) = (null, null);
    }

    private static void StopHover(WordItem? tile)
    {
        if (tile != null)
        {
            tile.StopHoverAnimation();
            Log.Info($"[WordItem] Stopped hover animation on '{tile.WordText}'");
        }
    }
}
