namespace Lexora.Managers;

/// <content>Handles the player's moves.</content>
public sealed partial class WordManager : IEventObserver<SwapWordsEvent>
{
    public void OnNotify(SwapWordsEvent swap)
    {
        if (!LevelManager.IsCurrentColorLevel())
        {
            SaveManager.IncrementSwipesMade(GameManager.Instance.CurrentGameType);
        }

        Hints.SetLastSwappedWords(swap.word1, swap.word2);
        HandleTileSwap(swap.dragLead, swap.word1, swap.word2);
    }

    /// <summary>
    /// Whether the board model allows the swap. For a glued tile, checks the whole group. Call this before using up a
    /// move.
    /// </summary>
    public bool CanSwap(WordItem word1, WordItem word2) => FindSwapPairs(word1, word2) != null;

    /// <summary>
    /// Swaps two tiles, or a glued group with the tiles at its target. If the swap is invalid, moves the dragged tiles
    /// back to their slots.
    /// </summary>
    public void HandleTileSwap(WordItem dragLead, WordItem word1, WordItem word2)
    {
        if (FindSwapPairs(word1, word2) is not { } pairs || !PerformTileSwap(dragLead, pairs))
        {
            Log.Warning(
                $"[WordManager] {(word1.IsGlued ? "Glued group swap" : "Swap")} rejected — resetting dragged tile."
            );
            foreach (var word in DraggedWith(dragLead))
            {
                Grid.PlaceWordAtIndex(
                    word,
                    word.GridIndex,
                    playAnimation: true,
                    WordMoveAnimationType.Place,
                    TileSwapDirection.Down
                );
            }
        }
    }

    public bool ValidateSwapConditions(WordItem word1, WordItem word2)
    {
        if (!word1.IsGlued && word2.IsGlued)
        {
            Log.Warning("[WordManager] Cannot swap single tile into glued tile.");
            return false;
        }

        return CanSwapPair(word1, word2);
    }

    /// <summary>Swaps two tiles on the screen without changing the board model.</summary>
    [Unused]
    public void SwapWordsView(WordItem tile1, WordItem tile2) => Grid.SwapWords(tile1, tile2);

    /// <summary>Like <see cref="SwapWordsView"/>, but the second tile starts later.</summary>
    /// <param name="percentBeforeFullSwap">
    /// Progress of the first tile, from 0 to 1, at which the second one starts.
    /// </param>
    public async Task SwapWordsViewStaggeredAsync(WordItem gatherer, WordItem vacator, float percentBeforeFullSwap)
    {
        var index = vacator.GridIndex;
        var direction = Grid.GetSwapDirection(gatherer, vacator);
        var seconds = gatherer.SwapToPosition(Grid.GetCellPosition(index), Grid.GetRowParent(index), direction);
        gatherer.Object.SetParent(Grid.DragParent);
        await Frame.Delay(seconds * percentBeforeFullSwap, LevelEndToken);
        Grid.SwapWords(gatherer, vacator);
    }

    private bool CanSwapPair(WordItem word1, WordItem word2)
    {
        var place1 = word1.GridIndex;
        var place2 = word2.GridIndex;
        if (place1 < 0 || place2 < 0 || place1 >= words.Count || place2 >= words.Count || place1 == place2)
        {
            Log.Warning($"[WordManager] Invalid swap indices - word1={place1}, word2={place2}, count={words.Count}");
            return false;
        }

        if (!IsUnrevealed(word1) || !IsUnrevealed(word2))
        {
            Log.Warning(
                $"[WordManager] Cannot swap revealed words - '{word1.WordText}' revealed={word1.IsRevealed}, "
                    + $"'{word2.WordText}' revealed={word2.IsRevealed}"
            );
            return false;
        }

        return true;
    }

    /// <summary>
    /// Whether the tile's category hasn't been found yet. Also checks the board model, which is updated before the
    /// tile.
    /// </summary>
    private bool IsUnrevealed(WordItem word) =>
        !word.IsRevealed && BoardModel!.TryGetCellBySequenceIndex(word.SequenceIndex, out var cell) && !cell.IsRevealed;

    /// <summary>The swaps that make up a move, in order. Null if one of them is invalid.</summary>
    private List<(WordItem Word, WordItem Other)>? FindSwapPairs(WordItem word1, WordItem word2)
    {
        if (!word1.IsGlued)
        {
            return ValidateSwapConditions(word1, word2) ? [(word1, word2)] : null;
        }

        if (!GluedTilesManager.Instance.TryGetGroupSwapPairs(word1, word2, out var pairs))
        {
            return null;
        }

        if (!pairs.TrueForAll(pair => CanSwapPair(pair.Word, pair.Other)))
        {
            Log.Warning("[WordManager] Glued group swap aborted — a pair failed validation.");
            return null;
        }

        return pairs;
    }

    private bool PerformTileSwap(WordItem dragLead, List<(WordItem Word, WordItem Other)> pairs)
    {
        foreach (var (word, other) in pairs)
        {
            Log.Info(
                word.IsGlued
                    ? $"[GluedGroup] Swapping '{word.WordText}' (grid {word.GridIndex}) <-> '{other.WordText}' (grid {other.GridIndex})."
                    : $"[BoardModel] Swap attempt: gridIndex {word.GridIndex} ('{word.WordText}'/{word.Category}) <-> "
                        + $"gridIndex {other.GridIndex} ('{other.WordText}'/{other.Category})."
            );
        }

        var delta = BoardModel!.TrySwapPairs(
            pairs.ConvertAll(pair => (pair.Word.SequenceIndex, pair.Other.SequenceIndex))
        );
        if (delta.IsEmpty)
        {
            Log.Error(
                $"[BoardModel] Swap rejected by domain (empty delta) but ValidateSwapConditions accepted: "
                    + $"a={pairs[0].Word.GridIndex}, b={pairs[0].Other.GridIndex}. Shadow mirror has drifted from the live state."
            );
            return false;
        }

        Log.Info($"{BoardLogFormatter.Applied(delta.CategoryCompletions)}{BoardLogFormatter.Dump(BoardModel)}");
        if (CompleteCategories(delta.CategoryCompletions, updateTiles: MoveTiles) is { Count: > 0 } found)
        {
            RevealCategories(found).Forget();
        }

        return true;

        void MoveTiles()
        {
            var carried = DraggedWith(dragLead);
            foreach (var (word, other) in pairs)
            {
                EventManager.Instance.Notify(new TilesSwappedEvent(word, other));
                Grid.SwapWords(word, other, forcePlaceAnimation: carried.Contains(other));
            }

            Log.Detail(
                $"[SaveManager] [BoardModel] Persisting player sequence from BoardModel at swap time. energy={EnergyManager.Instance.CurrentEnergy}."
            );
        }
    }

    private static List<WordItem> DraggedWith(WordItem dragLead) => dragLead.dragData.groupedWords ?? [dragLead];
}
