namespace Lexora.Gameplay;

/// <content>Highlights the drop targets during a drag.</content>
public sealed partial class WordItem
{
    private static WordItem? TileUnder(WordItem tile) => WordManager.Instance.FindWordUnderDraggedPosition(tile);

    /// <summary>
    /// Finds the first tile of the dragged group that is over a valid drop target. Returns this tile and the target.
    /// </summary>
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

        ClearHover();
        dragData.currentlyHoveredWord = target;
        if (CanAcceptDropOn(target))
        {
            target!.StartHoverAnimation();
            gridController!.ShowDropPreview([(target, GridIndex)]);
            Log.Detail($"[WordItem] Started hover animation on '{target.WordText}'");
        }
    }

    /// <summary>Highlights all tiles that the dragged group would displace.</summary>
    private void UpdateGroupHover()
    {
        var places = new Dictionary<WordItem, int>();
        if (
            FindDrop() is { } drop
            && GluedTilesManager.Instance.TryGetGroupSwapPairs(drop.Tile, drop.Target, out var pairs)
        )
        {
            foreach (var (word, other) in pairs)
            {
                (places[word], places[other]) = (
                    places.GetValueOrDefault(other, other.GridIndex),
                    places.GetValueOrDefault(word, word.GridIndex)
                );
            }
        }

        var targets = places.Keys.Except(DragGroup).ToList();
        var previous = dragData.currentlyHoveredGroupWords ?? [];
        if (previous.Count == targets.Count && previous.TrueForAll(targets.Contains))
        {
            return;
        }

        previous.ForEach(static tile => tile.StopHoverAnimation());
        targets.ForEach(static tile => tile.StartHoverAnimation());
        gridController!.ShowDropPreview(targets.Select(tile => (tile, places[tile])));
        dragData.currentlyHoveredGroupWords = targets;
    }

    private void ClearHover()
    {
        StopHover(dragData.currentlyHoveredWord);
        dragData.currentlyHoveredGroupWords?.ForEach(static tile => tile.StopHoverAnimation());
        dragData.currentlyHoveredWord = null;
        dragData.currentlyHoveredGroupWords = null;
        gridController!.ShowDropPreview([]);
    }

    private static void StopHover(WordItem? tile)
    {
        if (tile != null)
        {
            tile.StopHoverAnimation();
            Log.Detail($"[WordItem] Stopped hover animation on '{tile.WordText}'");
        }
    }
}
