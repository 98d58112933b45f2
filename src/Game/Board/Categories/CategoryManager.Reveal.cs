/*
 * Runs the reveal of a found category from the board result to the CategoryRevealedEvent.
 * CompleteCategoryFromBoardResult raises a CategoryFoundEvent, whose handler starts RevealAsync,
 * and NotifyRevealed later raises the event that completes the task the caller awaits. A reveal
 * stays in unfinishedReveals until it is reported, handed over as a picture merge or cleared by
 * CancelReveals, so that ResumeReveals can restart it. Leaving through the home button cancels
 * both the awaited task and the running animations.
 */
namespace Lexora.Managers;

/// <content>
/// Reveal animation of a found category: its tiles change color one by one, then the category strip slides in. If the
/// animation fails, the category still counts as revealed, so that the level can continue.
/// </content>
public sealed partial class CategoryManager
{
    /// <summary>Found categories whose reveal animation has not finished.</summary>
    private readonly List<CategoryFoundEvent> unfinishedReveals = [];

    /// <summary>
    /// Replaced after each cancellation, because a canceled source can't be reused. ResumeReveals
    /// links the new one to the end of the level.
    /// </summary>
    private CancellationTokenSource reveals = new();
    /// <summary>
    /// Holds only the latest request, so await one reveal before starting the next.
    /// </summary>
    private TaskCompletionSource? pendingReveal;

    /// <summary>
    /// Reveals a completed category. The task completes when the animation has finished, and is canceled if the player
    /// leaves the level before.
    /// </summary>
    public Task CompleteCategoryFromBoardResult(BoardCategoryCompleteResult completion)
    {
        var board = WordManager.Instance;
        // Set before the event is raised, so that a reveal that finishes early still finds it.
        // Continuations run asynchronously to keep the awaiting code from running inside the
        // notification that completes the task.
        var seen = pendingReveal = new(TaskCreationOptions.RunContinuationsAsynchronously);
        // Captures the local variable, not the field, so that it can't cancel the task of a later
        // category. The Try variant is needed because the task may already be completed.
        board.LevelEndToken.Register(() => seen.TrySetCanceled());
        EventManager.Instance.Notify(
            new CategoryFoundEvent(
                completion.Category,
                completion.LocalizedCategory.Length > 0 ? completion.LocalizedCategory : completion.Category,
                board.GetWordsInCategory(completion.Category),
                completion.LastSwappedGridIndex >= 0 ? board.GetWordAtGridIndex(completion.LastSwappedGridIndex) : null,
                completion.CompletedRow,
                completion.RemainingCategories.Count,
                completion.CompletedCategories.Count + completion.RemainingCategories.Count,
                completion
            )
        );
        return seen.Task;
    }

    /// <summary>
    /// Checks the first swapped tile, then the second, by category or by text and ignoring case.
    /// Returns null if neither matches, also when no tiles were swapped.
    /// </summary>
    public WordItem? GetLastSwappedWordByCategory(string category) =>
        new[] { sharedState.LastSwappedWord1, sharedState.LastSwappedWord2 }.FirstOrDefault(word =>
            category.Equals(word?.Category, StringComparison.OrdinalIgnoreCase)
            || category.Equals(word?.WordText, StringComparison.OrdinalIgnoreCase)
        );

    /// <summary>The side where the reveal of a row starts: the side of the last swapped tile.</summary>
    public WordRevealDirection GetRevealDirection(WordItem? lastSwappedWord) =>
        lastSwappedWord != null && gridController!.GetRowAndColumnFromGridIndex(lastSwappedWord.GridIndex).column < 2
            ? WordRevealDirection.Right
            : WordRevealDirection.Left;

    public List<WordItem> GetOrderedWordsForReveal(IReadOnlyList<WordItem> words, WordItem? lastSwappedWord)
    {
        // Column 0 is the rightmost one, so ascending columns reveal the row from right to left.
        var side = GetRevealDirection(lastSwappedWord) == WordRevealDirection.Right ? 1 : -1;
        // Ascending keys decide the order. From the left, columns 0 to 3 get the keys 0 to -3, so
        // column 3 comes first.
        return [.. words.OrderBy(word => side * gridController!.GetRowAndColumnFromGridIndex(word.GridIndex).column)];
    }

    public void OnNotify(CategoryFoundEvent found)
    {
        unfinishedReveals.Add(found);
        RevealAsync(found, reveals.Token).Forget();
    }

    /// <summary>
    /// Doesn't compare the category: any revealed category completes the pending task. Does nothing
    /// if no task is pending.
    /// </summary>
    public void OnNotify(CategoryRevealedEvent revealed) => pendingReveal?.TrySetResult();

    public void OnNotify(HomeButtonClickedEvent left)
    {
        Log.Info(
            "[CategoryManager] [BoardModel] Home pressed — cancelling pending reveal awaiter and forgotten reveal animations."
        );
        // Interrupted reveals raise no CategoryRevealedEvent, so the code awaiting the task has to
        // be released here.
        pendingReveal?.TrySetCanceled();
        CancelReveals();
    }

    private void CancelReveals()
    {
        reveals.Cancel();
        // Must happen before ResumeReveals, which would otherwise restart the reveals just
        // canceled. With an empty list, it only creates a new token source.
        unfinishedReveals.Clear();
        ResumeReveals();
    }

    /// <summary>Enables reveals again after a cancellation, and restarts the interrupted ones.</summary>
    private void ResumeReveals()
    {
        reveals = CancellationTokenSource.CreateLinkedTokenSource(WordManager.Instance.LevelEndToken);
        foreach (var found in unfinishedReveals)
        {
            RevealAsync(found, reveals.Token).Forget();
        }
    }

    private async Task RevealAsync(CategoryFoundEvent found, CancellationToken token)
    {
        try
        {
            // Waits a frame before the reveal can change unfinishedReveals, which ResumeReveals
            // loops over while starting these tasks.
            await Frame.Next(token);
            await PlayRevealAsync(found, token);
        }
        catch (OperationCanceledException)
        {
            // A canceled reveal is neither reported nor removed from unfinishedReveals, so that it
            // can still be restarted.
            Log.Info(
                $"[CategoryManager] [BoardModel] RevealNormalCategoryAsync cancelled mid-flight for category '{found.categoryName}'."
            );
        }
        catch (Exception exception)
        {
            LogService.LogException(exception);
            NotifyRevealed(found);
        }
    }

    private async Task PlayRevealAsync(CategoryFoundEvent found, CancellationToken token)
    {
        Log.Detail($"[CategoryManager] RevealNormalCategoryAsync: {found.categoryName}");
        var last = found.lastSwappedWord ?? GetLastSwappedWordByCategory(found.categoryName);
        var words = GetOrderedWordsForReveal(found.wordsInCategory, last);
        var isMerge = found.IsPictureCategory;
        // On color levels, the color comes from the marker of the first tile to be revealed,
        // otherwise from the category.
        var color = LevelManager.IsCurrentColorLevel()
            ? MarkersManager.Instance.GetCategoryColorInfo(words.FirstOrDefault()?.GetMarker(), found.categoryName)
            : GetCategoryColorInfo(found.categoryName);
        var strip = wordCategories.ElementAtOrDefault(found.rowIndex);
        if (color == null)
        {
            LogService.LogError($"[CategoryManager] No color for category '{found.categoryName}'");
            // Without a color the strip is skipped, but the tiles are still revealed and the
            // category is reported at the end.
            strip = null;
        }
        else if (strip == null)
        {
            LogService.LogError($"[CategoryManager] Invalid row index: {found.rowIndex}");
        }

        // Read once, so that the reveal keeps to one mode even if loading ends between two tiles.
        // A restored board is revealed without sound or waiting.
        var isResuming = GameManager.Instance.IsLoadingSave;
        if (!isResuming)
        {
            await Frame.Delay(Timing.CategoryRevealDelay, token);
            AudioService.PlaySFX("category_complete");
        }

        // The color can't be null here, because the strip was dropped without one and the
        // arguments of a skipped call aren't evaluated.
        strip?.UpdateView(found.localizedCategoryName, color!);
        if (!isMerge)
        {
            // Assigned before the animation starts, so that its end isn't missed. The token is
            // checked because a canceled reveal must not count as finished.
            strip?.OnCategoryRevealed = () =>
            {
                if (!token.IsCancellationRequested)
                {
                    NotifyRevealed(found);
                }
            };
            strip?.PlayRevealAnimation(GetRevealDirection(last), words, () =>
                words.ForEach(static word => word.PlayCategoryCompleteAnimation())
            );
        }

        foreach (var word in words)
        {
            word.Reveal(
                color?.color,
                Colors.GetColorInfo(ColorSetting.RevealedWordTextColor),
                isMerge,
                isLastCategory: false
            );
            word.UpdateTextColorForReveal();
            if (!isResuming)
            {
                // Also waits after the last tile: at 0.2 seconds each, 4 tiles take 0.8 seconds
                // before a merge begins.
                await Frame.Delay(Timing.RevealAnimationDuration, token);
            }
        }

        if (isMerge)
        {
            // From here on the merge reports the end. Removing the reveal first keeps
            // ResumeReveals from starting the same merge again.
            unfinishedReveals.Remove(found);
            PictureCategoryManager.Instance.CategoryFound(found, () => NotifyRevealed(found));
        }
        else if (strip == null)
        {
            // No strip means no callback, so the end is reported here. Otherwise the awaited task
            // would stay pending.
            NotifyRevealed(found);
        }
    }

    private void NotifyRevealed(CategoryFoundEvent found)
    {
        // Removed before the event is raised, so that a handler that resumes reveals doesn't
        // restart this one. Has no effect if a merge or a cancellation has already removed it.
        unfinishedReveals.Remove(found);
        EventManager.Instance.Notify(
            new CategoryRevealedEvent(found.categoryName, isExtraCategory: false, found.remainingCategories)
        );
    }
}
