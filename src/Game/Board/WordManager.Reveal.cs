namespace Lexora.Managers;

/// <content>Reveals found categories one after the other and brings the tiles in line with the board model.</content>
public sealed partial class WordManager
{
    /// <summary>
    /// Seconds between the removal of the planks from a completed row and its reveal, so that the player can read the
    /// words.
    /// </summary>
    public float screwdriverUnlockRevealDelay = 1.5f;

    private Task lastReveals = Task.CompletedTask;
    private int revealsInProgress;

    /// <summary>Number of picture merges done in the board model but not yet shown on the board.</summary>
    private int pendingLegacyMerges;

    public bool IsRevealingCategories => revealsInProgress > 0;

    private GridFillService FillService => field ??= new(words, visibleWords, hiddenWords);

    /// <summary>
    /// Reveals the result of <see cref="CompleteCategories"/>, one category at a time, after any running reveals.
    /// </summary>
    public Task RevealCategories(IReadOnlyList<BoardCategoryCompleteResult> categoryCompletions) =>
        lastReveals = RevealCategories(categoryCompletions, lastReveals);

    private async Task RevealCategories(IReadOnlyList<BoardCategoryCompleteResult> categoryCompletions, Task before)
    {
        var token = LevelEndToken;
        var input = GameManager.Input;
        revealsInProgress++;
        input.Block(nameof(RevealCategories));
        try
        {
            await Task.WhenAny(before);
            token.ThrowIfCancellationRequested();
            foreach (var completion in categoryCompletions)
            {
                releases.Remove(completion.Category, out var release);
                if (release.IsFromPlanks)
                {
                    // Wait until the planks have fallen and the player has had time to read the words.
                    var freed = GetWordsInCategory(completion.Category);
                    await Frame.Until(() => !freed.Exists(static word => word.IsCovered), token);
                    await Frame.Delay(screwdriverUnlockRevealDelay, token);
                }

                Log.Detail($"[WordManager] [BoardModel] Revealing category: {completion.Category}");
                ApplyGlueDirectionsToWords(release.Groups, instant: false, waitForLevelStart: false);
                ApplyScrewdriverDataToWords(release.Planks, init: false, instant: false, waitForLevelStart: false);
                await CategoryManager.Instance.CompleteCategoryFromBoardResult(completion);
                token.ThrowIfCancellationRequested();
                Log.Info($"[WordManager] [BoardModel] Category revealed: {completion.Category}");
            }
        }
        catch (OperationCanceledException)
        {
            Log.Warning("[WordManager] [BoardModel] Reveal categories operation canceled");
        }
        finally
        {
            revealsInProgress--;
            if (revealsInProgress == 0)
            {
                input.Release(nameof(RevealCategories));
            }
        }
    }

    /// <summary>Sets the number of picture merges done in the board model but not yet shown on the board.</summary>
    public void SetPendingLegacyMerges(int count)
    {
        pendingLegacyMerges = count;
        if (count > 0)
        {
            Log.Info(
                $"[BoardModel] Shadow is now ahead of live by {count} picture merge(s). "
                    + $"Drift assertion suppressed until the legacy FillGrid forwarders converge."
            );
        }
    }

    /// <summary>Removes the tiles of a picture category from the list of words after they were merged.</summary>
    public void RemoveCategory(string oldCategory)
    {
        Log.Info(
            $"[BoardModel] Legacy merge step: RemoveCategory('{oldCategory}') — live catching up; shadow is ahead."
        );
        FillService.RemoveCategory(GetWordsInCategory(oldCategory), oldCategory);
    }

    /// <summary>Makes a hidden tile visible. The caller places it.</summary>
    public WordItem? PromoteHiddenWordBySequenceIndex(int sequenceIndex)
    {
        if (hiddenWords.Find(word => word.SequenceIndex == sequenceIndex) is not { } word)
        {
            LogService.LogError($"[WordManager] No hidden word found for sequenceIndex: {sequenceIndex}");
            return null;
        }

        word.Object.Active = true;
        hiddenWords.Remove(word);
        visibleWords.Add(word);
        return word;
    }

    /// <summary>Decrements the number of pending picture merges. Called after a merge has changed the board.</summary>
    public void MarkLegacyMergeConvergedWithoutFillGrid()
    {
        pendingLegacyMerges = Math.Max(0, pendingLegacyMerges - 1);
        Log.Info(
            $"[BoardModel] Legacy merge convergence step completed. Pending legacy merges remaining: {pendingLegacyMerges}"
                + $"{(pendingLegacyMerges > 0 ? " — still behind shadow, assertion suppressed." : " — convergence point reached.")}"
        );
    }

    /// <summary>Reveals the tiles of a category without changing the board model.</summary>
    [Unused]
    public void RevealWordsInCategory(string category)
    {
        if (category.Length == 0)
        {
            Log.Warning("[WordManager] Cannot reveal words in empty category");
            return;
        }

        var hidden = GetWordsInCategory(category).FindAll(word => !word.IsRevealed);
        hidden.ForEach(static word => word.Reveal(null, null, isMerge: false, isLastCategory: false));
        Log.Info($"[WordManager] Revealed {hidden.Count} words in category '{category}'");
    }
}
