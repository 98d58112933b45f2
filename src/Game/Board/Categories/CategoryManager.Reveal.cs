namespace Lexora.Managers;

/// <content>A found category lights up tile by tile, and then its strip comes. Whatever goes wrong, the game goes on after it.</content>
public sealed partial class CategoryManager
{
    /// <summary>What was found and has not been seen to its end.</summary>
    private readonly List<CategoryFoundEvent> unseen = [];

    private CancellationTokenSource reveals = new();
    private TaskCompletionSource? pendingReveal;

    /// <summary>Shows a completed category. Ends when it has been seen, cancelled when the player leaves the level before.</summary>
    public Task CompleteCategoryFromBoardResult(BoardCategoryCompleteResult completion)
    {
        var board = WordManager.Instance;
        var seen = pendingReveal = new(TaskCreationOptions.RunContinuationsAsynchronously);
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

    public WordItem? GetLastSwappedWordByCategory(string category) =>
        new[] { sharedState.LastSwappedWord1, sharedState.LastSwappedWord2 }.FirstOrDefault(word =>
            category.Equals(word?.Category, StringComparison.OrdinalIgnoreCase)
            || category.Equals(word?.WordText, StringComparison.OrdinalIgnoreCase)
        );

    /// <summary>The side of the row from which its tiles light up: that of the last move.</summary>
    public WordRevealDirection GetRevealDirection(WordItem? lastSwappedWord) =>
        lastSwappedWord != null && gridController!.GetRowAndColumnFromGridIndex(lastSwappedWord.GridIndex).column < 2
            ? WordRevealDirection.Right
            : WordRevealDirection.Left;

    public List<WordItem> GetOrderedWordsForReveal(IReadOnlyList<WordItem> words, WordItem? lastSwappedWord)
    {
        // Columns count from the right.
        var side = GetRevealDirection(lastSwappedWord) == WordRevealDirection.Right ? 1 : -1;
        return [.. words.OrderBy(word => side * gridController!.GetRowAndColumnFromGridIndex(word.GridIndex).column)];
    }

    public void OnNotify(CategoryFoundEvent found)
    {
        unseen.Add(found);
        RevealAsync(found, reveals.Token).Forget();
    }

    public void OnNotify(CategoryRevealedEvent revealed) => pendingReveal?.TrySetResult();

    public void OnNotify(HomeButtonClickedEvent left)
    {
        Log.Info(
            "[CategoryManager] [BoardModel] Home pressed — cancelling pending reveal awaiter and forgotten reveal animations."
        );
        pendingReveal?.TrySetCanceled();
        CancelReveals();
    }

    private void CancelReveals()
    {
        reveals.Cancel();
        unseen.Clear();
        ResumeReveals();
    }

    /// <summary>Lets reveals run again, from the start those that were cut short.</summary>
    private void ResumeReveals()
    {
        reveals = CancellationTokenSource.CreateLinkedTokenSource(WordManager.Instance.LevelEndToken);
        foreach (var found in unseen)
        {
            RevealAsync(found, reveals.Token).Forget();
        }
    }

    private async Task RevealAsync(CategoryFoundEvent found, CancellationToken token)
    {
        try
        {
            await Frame.Next(token);
            await PlayRevealAsync(found, token);
        }
        catch (OperationCanceledException)
        {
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
        Log.Info($"[CategoryManager] RevealNormalCategoryAsync: {found.categoryName}");
        var last = found.lastSwappedWord ?? GetLastSwappedWordByCategory(found.categoryName);
        var (words, isMerge) = (GetOrderedWordsForReveal(found.wordsInCategory, last), found.IsPictureCategory);
        var colour = LevelManager.IsCurrentColorLevel()
            ? MarkersManager.Instance.GetCategoryColorInfo(words.FirstOrDefault()?.GetMarker(), found.categoryName)
            : GetCategoryColorInfo(found.categoryName);
        var strip = wordCategories.ElementAtOrDefault(found.rowIndex);
        if (colour == null)
        {
            LogService.LogError($"[CategoryManager] No colour for category '{found.categoryName}'");
            strip = null;
        }
        else if (strip == null)
        {
            LogService.LogError($"[CategoryManager] Invalid row index: {found.rowIndex}");
        }

        var isResuming = GameManager.Instance.IsLoadingSave;
        if (!isResuming)
        {
            await Frame.Delay(Timing.CategoryRevealDelay, token);
            AudioService.PlaySFX("category_complete");
        }

        strip?.UpdateView(found.localizedCategoryName, colour!);
        if (!isMerge)
        {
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
                colour?.color,
                Colors.GetColorInfo(ColorSetting.RevealedWordTextColor),
                isMerge,
                isLastCategory: false
            );
            word.UpdateTextColorForReveal();
            if (!isResuming)
            {
                await Frame.Delay(Timing.RevealAnimationDuration, token);
            }
        }

        if (isMerge)
        {
            unseen.Remove(found);
            PictureCategoryManager.Instance.CategoryFound(found, () => NotifyRevealed(found));
        }
        else if (strip == null)
        {
            NotifyRevealed(found);
        }
    }

    private void NotifyRevealed(CategoryFoundEvent found)
    {
        unseen.Remove(found);
        EventManager.Instance.Notify(
            new CategoryRevealedEvent(found.categoryName, isExtraCategory: false, found.remainingCategories)
        );
    }
}
