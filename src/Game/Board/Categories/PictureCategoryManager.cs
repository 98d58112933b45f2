namespace Lexora.Managers;

/// <summary>
/// Animates the merge of a found picture category into its icon tile and refills the board. The board model already
/// contains these changes. This class applies them to the tiles.
/// </summary>
public sealed class PictureCategoryManager
    : SceneSingleton<PictureCategoryManager>,
        IEventObserver<HomeButtonClickedEvent>
{
    private CancellationTokenSource? ongoing;

    private static AnimationData Timing => AnimationData.Current;

    private static WordManager Board => WordManager.Instance;

    private static GridController Grid => CategoryManager.Instance.gridController!;

    /// <summary>
    /// Starts the merge animation. The callback runs when all tiles are at rest or after an error, but not if the merge
    /// is canceled.
    /// </summary>
    public void CategoryFound(CategoryFoundEvent eventData, Action onCategoryAnimationFinished)
    {
        Log.Info($"[PictureCategoryManager] Category found: {eventData.categoryName}");
        CancelOngoingMerge();
        ongoing = CancellationTokenSource.CreateLinkedTokenSource(Destruction, Board.LevelEndToken);
        MergeAsync(eventData, onCategoryAnimationFinished, ongoing.Token).Forget();
    }

    public void CancelOngoingMerge() => ongoing?.Cancel();

    public void OnNotify(HomeButtonClickedEvent left) => CancelOngoingMerge();

    /// <summary>The words in the order in which they slide to the merge position.</summary>
    public static List<WordItem> GetOrderedWordsForReveal(IReadOnlyList<WordItem> words, int lastDraggedGridIndex)
    {
        var side = lastDraggedGridIndex % words.Count > 1 ? -1 : 1;
        return [.. words.OrderBy(word => side * word.GridIndex)];
    }

    private async Task MergeAsync(CategoryFoundEvent found, Action finished, CancellationToken token)
    {
        try
        {
            if (found.completionResult.Merge is { } merge)
            {
                await PlayMergeAsync(found, merge, token);
            }
            else
            {
                LogService.LogError(
                    $"[PictureCategoryManager] Missing Merge/Substitute op in completionResult for category: {found.categoryName}"
                );
            }
        }
        catch (Exception exception) when (exception is not OperationCanceledException)
        {
            LogService.LogException(exception);
        }

        finished();
    }

    private async Task PlayMergeAsync(CategoryFoundEvent found, BoardMergeResult merge, CancellationToken token)
    {
        await Frame.Delay(Timing.mergeStartAnimationDelay, token);
        var last = found.lastSwappedWord ?? found.wordsInCategory[^1];
        var ordered = GetOrderedWordsForReveal(found.wordsInCategory, last.GridIndex);
        ordered.Remove(last);

        AudioService.PlaySFX("merge_into_icon");
        var settled = StackAsync(found, merge, last, token);
        foreach (var word in ordered)
        {
            word.SlideToPosition(last.GridPosition, last.Object.Parent);
            await Frame.Delay(Timing.slideAnimationFrequency, token);
        }

        await settled;
    }

    /// <summary>
    /// Places the icon tile of a picture category as soon as the first tile has arrived at the merge position. The
    /// other tiles slide in below the icon tile. Then refills the board.
    /// </summary>
    private async Task StackAsync(
        CategoryFoundEvent found,
        BoardMergeResult merge,
        WordItem last,
        CancellationToken token
    )
    {
        await Frame.Delay(Timing.slideAnimationDuration, token);
        PlaceIconTile(found, merge, last);
        last.PlayMergeStackAnimation();
        await Frame.Delay(Timing.wordMoveDownAnimationDelay, token);
        EventManager.Instance.Notify(new PictureCategoryFoundEvent(last, found.categoryName, found.wordsInCategory));
        Board.RemoveCategory(found.categoryName);
        await Frame.Until(static () => !PopUpsManager.PopUpOpen, token);
        var moved = ApplyMergeOpsToGrid(merge);
        Board.MarkLegacyMergeConvergedWithoutFillGrid();
        await Frame.Until(() => moved.TrueForAll(static word => word.IsSettled), token);
    }

    private void PlaceIconTile(CategoryFoundEvent found, BoardMergeResult merge, WordItem last)
    {
        if (merge.Substitute is not { } substitute)
        {
            LogService.LogError(
                $"[PictureCategoryManager] Missing Substitute op in completionResult for category: {found.categoryName}"
            );
            return;
        }

        if (Board.PromoteHiddenWordBySequenceIndex(substitute.ReplacementSequenceIndex) is { } icon)
        {
            icon.MainCategory = last.Category;
            icon.UpdateColorForNewPictureTile(
                last.GetColorInfo(),
                ConfigController.Instance.GetConfig<ColorConfig>().GetColorInfo(ColorSetting.WordTextColor)
            );
            Grid.PlaceWordAtIndex(
                icon,
                substitute.GridIndex,
                playAnimation: false,
                WordMoveAnimationType.IconTile,
                TileSwapDirection.Down
            );
        }
    }

    /// <summary>
    /// Fills the gaps that a picture merge has left: moves the tiles above them down and adds new tiles at the top.
    /// Returns all moving tiles.
    /// </summary>
    private static List<WordItem> ApplyMergeOpsToGrid(BoardMergeResult merge)
    {
        var moved = new List<WordItem>();
        foreach (var move in merge.Gravities.OrderBy(static move => move.FromGridIndex))
        {
            if (Board.GetWordBySequenceIndex(move.SequenceIndex) is { } word)
            {
                Grid.PlaceWordAtIndex(
                    word,
                    move.ToGridIndex,
                    playAnimation: true,
                    WordMoveAnimationType.FillGrid,
                    TileSwapDirection.Down
                );
                moved.Add(word);
            }
            else
            {
                LogService.LogWarning($"[PictureCategoryManager] Missing word for gravity seq={move.SequenceIndex}.");
            }
        }

        if (moved.Count > 0)
        {
            CategoryManager.Instance.RenderCompletedCategoriesToBottom();
            AudioService.PlaySFX("tiles_move_down");
        }

        foreach (var promote in merge.Promotes.OrderBy(static promote => promote.ToGridIndex))
        {
            if (Board.PromoteHiddenWordBySequenceIndex(promote.SequenceIndex) is { } word)
            {
                word.IsNewTile = false;
                Grid.PlaceWordAtIndex(
                    word,
                    promote.ToGridIndex,
                    playAnimation: true,
                    WordMoveAnimationType.NewTile,
                    TileSwapDirection.Down
                );
                moved.Add(word);
            }
            else
            {
                LogService.LogWarning(
                    $"[PictureCategoryManager] Missing hidden word for promote seq={promote.SequenceIndex}."
                );
            }
        }

        return moved;
    }
}
