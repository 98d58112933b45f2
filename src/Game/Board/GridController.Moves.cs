/*
 * Moves tiles between slots and keeps each tile's GridIndex in step with its place. SwapWords
 * reads both indexes, derives a direction and calls PlaceWordAtIndex once per tile, which picks
 * the animation and the row that becomes the tile's parent. Slot positions must have been
 * calculated first, or every index is rejected. Invalid input is logged and leaves the tiles where
 * they are.
 */
namespace Lexora.Gameplay.Grid;

/// <content>Moves tiles on the board.</content>
public sealed partial class GridController
{
    /// <summary>Fades out a snapshot of the current tiles, so that new ones can be placed at once.</summary>
    public void FadeOutTiles()
    {
        const float Depth = 40;
        if (SnapshotGraphic.Create(rows) is not { } previous)
        {
            return;
        }

        // Added to the board itself and not to a container that ClearGrid empties, so the snapshot
        // outlives the clearing of the grid and destroys itself when the tween completes.
        Object.Add(previous);
        var group = previous.Get<Group>()!;
        // Halfway through, the snapshot has an alpha of 0.5 and has sunk by 20. Unscaled time
        // keeps the duration independent of the game's time scale.
        Tween.Run(
            previous,
            0.15f,
            part => (group.Alpha, previous.Box.Offset) = (1 - part, new(0, -Depth * part)),
            completed: previous.Destroy,
            clock: Time.Unscaled
        );
    }

    public void ResizeWord(WordItem word) => word.rectTransform.Size = CellSize;

    /// <summary>Moves a tile to a slot and updates its grid index.</summary>
    public void PlaceWordAtIndex(
        WordItem? word,
        int slotIndex,
        bool playAnimation,
        WordMoveAnimationType moveAnimationType,
        TileSwapDirection swapDirection
    )
    {
        if (word == null)
        {
            Log.Error("[GridController] Cannot place null word");
            return;
        }

        if (slotIndex < 0 || slotIndex >= gridSlotPositions.Count)
        {
            Log.Error($"[GridController] Invalid slot index: {slotIndex} (max: {gridSlotPositions.Count - 1})");
            return;
        }

        var position = gridSlotPositions[slotIndex];
        var row = GetRowParent(slotIndex);
        // Only Swap uses the direction, and only Place, FillGrid and NewTile use playAnimation.
        switch (moveAnimationType)
        {
            case WordMoveAnimationType.Swap:
                word.SwapToPosition(position, row, swapDirection);
                break;
            case WordMoveAnimationType.Place:
                word.MoveToPosition(position, row, playAnimation);
                break;
            case WordMoveAnimationType.IconTile:
                word.PlaceIconTile(position, row);
                break;
            case WordMoveAnimationType.FillGrid:
                word.FillToPosition(position, row, playAnimation);
                break;
            case WordMoveAnimationType.NewTile:
                word.PlaceNewTile(position, row, playAnimation);
                break;
            case WordMoveAnimationType.ExtraCategoryModeReveal:
                word.MoveToPositionForExtraCategoryModeReveal(position, row);
                break;
        }

        // Set after the move has started, so the tile's move methods still see the old index when
        // called. Another tile in the slot is not touched; the caller has to move it.
        word.GridIndex = slotIndex;
    }

    /// <summary>Swaps two tiles. The first moves like a dropped tile, the second moves out of its way.</summary>
    /// <param name="forcePlaceAnimation">
    /// Whether the second tile was dragged too and uses the same animation as the first.
    /// </param>
    public void SwapWords(WordItem? word1, WordItem? word2, bool forcePlaceAnimation = false)
    {
        if (word1 == null || word2 == null)
        {
            Log.Error("[GridController] Cannot swap - one or both words are null");
            return;
        }

        // Both indexes are read up front, because the first placement overwrites word1's.
        // Otherwise word2 would be sent to the slot it already has.
        var place1 = word1.GridIndex;
        var place2 = word2.GridIndex;
        if (place1 == -1 || place2 == -1)
        {
            Log.Error(
                $"[GridController] Could not find words to swap: '{word1.Object.Name}' = {place1}, '{word2.Object.Name}' = {place2}"
            );
            return;
        }

        // Must come before the placements, since it reads the current GridIndex of both tiles.
        var direction = GetSwapDirection(word1, word2);
        PlaceWordAtIndex(word1, place2, true, WordMoveAnimationType.Place, direction);
        PlaceWordAtIndex(
            word2,
            place1,
            true,
            forcePlaceAnimation ? WordMoveAnimationType.Place : WordMoveAnimationType.Swap,
            direction
        );
    }

    /// <summary>
    /// Gives the direction in which word2 travels to word1's slot. With 4 columns, word1 at 7 and
    /// word2 at 5 share row 1, and column 3 lies left of column 1, so the result is Left. Tiles in
    /// different rows get Up or Down even if their columns differ.
    /// </summary>
    public TileSwapDirection GetSwapDirection(WordItem word1, WordItem word2)
    {
        var (row1, column1) = GetRowAndColumnFromGridIndex(word1.GridIndex);
        var (row2, column2) = GetRowAndColumnFromGridIndex(word2.GridIndex);
        // Diagonal neighbors count as near: indexes 2 and 5 are one row and one column apart.
        var isNear = Math.Abs(row1 - row2) < 2 && Math.Abs(column1 - column2) < 2;
        if (row1 == row2)
        {
            return column1 > column2
                ? isNear
                    ? TileSwapDirection.LeftNear
                    : TileSwapDirection.Left
                : isNear
                    ? TileSwapDirection.RightNear
                    : TileSwapDirection.Right;
        }

        return row1 < row2
            ? isNear
                ? TileSwapDirection.DownNear
                : TileSwapDirection.Down
            : isNear
                ? TileSwapDirection.UpNear
                : TileSwapDirection.Up;
    }

    /// <summary>Restores the default drawing order, with the bottom row in front.</summary>
    public void ResetRowOrderLayer()
    {
        // Each row goes behind those moved before it, so row 0, moved first, ends up in front.
        foreach (var row in rowsTransform)
        {
            row.Object.MoveToBack();
        }
    }
}
