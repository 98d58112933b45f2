namespace Lexora.Managers;

/// <content>The player's moves.</content>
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
    /// Whether the rules allow the drop: for a glued tile, of its whole group. The tile asks this before a move is
    /// charged.
    /// </summary>
    public bool CanSwap(WordItem word1, WordItem word2) => FindSwapPairs(word1, word2) != null;

    /// <summary>Carries out a move, of a glued tile with its whole group. What the rules refuse goes home.</summary>
    public void HandleTileSwap(WordItem dragLead, WordItem word1, WordItem word2)
    {
        if (FindSwapPairs(word1, word2) is not { } pairs || !PerformTileSwap(dragLead, pairs))
        {
            Log.Warning("[WordManager] Swap rejected — resetting dragged tile.");
            foreach (var word in DraggedWith(dragLead))
            {
                Grid.PlaceWordAtIndex(word, word.GridIndex, playAnimation: true, WordMoveAnimationType.Place, TileSwapDirection.Down);
            }
        }
    }

    public bool ValidateSwapConditions(WordItem word1, WordItem word2)
    {
        var (place1, place2) = (word1.GridIndex, word2.GridIndex);
        if (!word1.IsGlued && word2.IsGlued)
        {
            Log.Warning("[WordManager] Cannot swap single tile into glued tile.");
        }
        else if (place1 < 0 || place2 < 0 || place1 >= words.Count || place2 >= words.Count || place1 == place2)
        {
            Log.Warning($"[WordManager] Invalid swap indices - word1={place1}, word2={place2}, count={words.Count}");
        }
        else if (!IsFree(word1) || !IsFree(word2))
        {
            Log.Warning($"[WordManager] Cannot swap revealed words - '{word1.WordText}' revealed={word1.IsRevealed}, "
                + $"'{word2.WordText}' revealed={word2.IsRevealed}");
        }
        else
        {
            return true;
        }

        return false;
    }

    /// <summary>Exchanges two tiles on the screen alone; the rules know already.</summary>
    public void SwapWordsView(WordItem tile1, WordItem tile2) => Grid.SwapWords(tile1, tile2);

    /// <summary>The same in two steps: the second tile makes room when the first has come this part of its way.</summary>
    public async Task SwapWordsViewStaggeredAsync(WordItem gatherer, WordItem vacator, float percentBeforeFullSwap)
    {
        var (place, direction) = (vacator.GridIndex, Grid.GetSwapDirection(gatherer, vacator));
        var seconds = gatherer.SwapToPosition(Grid.GetCellPosition(place), Grid.GetRowParent(place), direction);
        gatherer.Object.SetParent(Grid.DragParent);
        await Frame.Delay(seconds * percentBeforeFullSwap, LevelEnd);
        Grid.SwapWords(gatherer, vacator);
    }

    /// <summary>Whether the tile was not found yet. It may learn that later than the rules.</summary>
    private bool IsFree(WordItem word) =>
        !word.IsRevealed && BoardModel!.TryGetCellBySequenceIndex(word.SequenceIndex, out var cell) && !cell.IsRevealed;

    /// <summary>Each tile that moves, with the one that it changes places with. None when the rules refuse one of them.</summary>
    private List<(WordItem Word, WordItem Other)>? FindSwapPairs(WordItem word1, WordItem word2)
    {
        List<(WordItem Word, WordItem Other)>? pairs = [(word1, word2)];
        if (word1.IsGlued && !GluedTilesManager.Instance.TryGetGroupSwapPairs(word1, word2, out pairs))
        {
            return null;
        }

        return pairs!.TrueForAll(pair => ValidateSwapConditions(pair.Word, pair.Other)) ? pairs : null;
    }

    private bool PerformTileSwap(WordItem dragLead, List<(WordItem Word, WordItem Other)> pairs)
    {
        // A group may move onto places of its own: the tile in front goes last, so that nothing displaces it again.
        var isForwards = pairs[0].Other.GridIndex > pairs[0].Word.GridIndex;
        pairs = [.. pairs.OrderBy(pair => isForwards ? pair.Word.GridIndex : -pair.Word.GridIndex)];

        var delta = BoardModel!.TrySwapPairs(pairs.ConvertAll(pair => (pair.Word.SequenceIndex, pair.Other.SequenceIndex)));
        if (delta.IsEmpty)
        {
            Log.Error($"[BoardModel] Swap rejected by domain (empty delta) but ValidateSwapConditions accepted: "
                + $"a={pairs[0].Word.GridIndex}, b={pairs[0].Other.GridIndex}. Shadow mirror has drifted from the live state.");
            return false;
        }

        AnnounceCompletions(delta.CategoryCompletions);
        var carried = DraggedWith(dragLead);
        foreach (var (word, other) in pairs)
        {
            EventManager.Instance.Notify(new TilesSwappedEvent(word, other));
            Grid.SwapWords(word, other, forcePlaceAnimation: carried.Contains(other));
        }

        SaveManager.Instance.UpdatePlayerSequenceFromBoardModel(
            GameManager.Instance.CurrentGameType, EnergyManager.Instance.CurrentEnergy);
        if (delta.CategoryCompletions.Count > 0)
        {
            RevealCategories(delta.CategoryCompletions).Forget();
        }

        return true;
    }

    private static List<WordItem> DraggedWith(WordItem dragLead) => dragLead.dragData.groupedWords ?? [dragLead];

    public void AnnounceCompletions(IReadOnlyList<BoardCategoryCompleteResult> completions)
    {
        if (completions.Count == 0)
        {
            return;
        }

        foreach (var (index, completion) in completions.Index())
        {
            Log.Info($"[BoardModel] Category completion #{index + 1}/{completions.Count} — {BoardText.Describe(completion)}");
        }

        Log.Info($"[BoardModel] Final shadow state after {completions.Count} completion(s):{BoardText.Dump(BoardModel)}");
        Log.Info($"{BoardText.Progress(BoardModel!, "Category progress after swap")}");
        if (completions.Count(completion => completion.Kind == BoardCategoryCompleteKind.PictureMerge) is > 0 and var merges)
        {
            SetPendingLegacyMerges(merges);
        }

        foreach (var completion in completions)
        {
            CategoryManager.Instance.RaiseCategoryCompleteAnalyticsEvent(completion, isExtraCategory: false);
        }
    }
}
