namespace Lexora.Managers;

/// <content>Painting words, and evaluating a full row of painted words.</content>
public sealed partial class MarkersManager
{
    private Routine? completion;

    /// <summary>Whether a full row of painted words is being moved together or cleared.</summary>
    public bool IsCompletingPaint => completion is { IsRunning: true };

    public void OnWordSelected(Marker marker, WordItem word, bool isHinted)
    {
        Log.Info($"[MarkersManager] OnWordSelected: Marker: {marker.TargetColorIndex} WordItem: {word.WordText}");
        foreach (var other in markers.Where(other => other != marker))
        {
            other.DeselectWord(word);
        }

        OnMarkerUpdated?.Invoke(marker, word);
        SaveManager.Instance.SaveMarkerState(marker, word, GameType, isSelected: true, isHinted);
    }

    public void OnWordDeselected(Marker marker, WordItem word)
    {
        Log.Info($"[MarkersManager] OnWordDeselected: Marker: {marker.TargetColorIndex} WordItem: {word.WordText}");
        SaveManager.Instance.SaveMarkerState(marker, word, GameType, isSelected: false, isHinted: false);
    }

    /// <summary>Paints the words of a hint, without counting a move.</summary>
    public void OnHintShown(WordItem word1, WordItem? word2, CategoryColorInfo color)
    {
        if (
            LevelManager.IsCurrentColorLevel()
            && markers.Find(marker => GetCategoryColorInfo(marker, "") == color) is { } marker
        )
        {
            word1.ShowHintColorLevel(marker, isHinted: true);
            word2?.ShowHintColorLevel(marker, isHinted: true);
        }
    }

    /// <summary>
    /// Evaluates a full row of painted words. If the words belong to one category, moves them into a row. Otherwise,
    /// removes their paint.
    /// </summary>
    public void OnMarkerPaintThresholdReached(Marker marker)
    {
        if (WordManager.Instance.BoardModel is not { } board)
        {
            Log.Warning("[MarkersManager] [BoardModel] BoardModel unavailable — cannot evaluate paint completion.");
            Release(marker);
            return;
        }

        // Keep the words that hints have painted. If hints have painted all of the marker's words, clear them too,
        // because the marker would stay full forever.
        var hinted = marker
            .SelectedWords.Where(word => SaveManager.Instance.IsHintedWord(word, GameType))
            .Select(static word => word.SequenceIndex)
            .ToHashSet();
        var keepsHints = hinted.Count < marker.TotalSelectedWords;
        var delta = board.TryCompletePaintedCategory(marker.TargetColorIndex, keepsHints ? hinted : []);
        if (delta.PaintCompletion is not { } paint)
        {
            Log.Info(
                $"[MarkersManager] [BoardModel] Paint threshold on marker color {marker.TargetColorIndex}: domain returned no completion plan "
                    + "(threshold not reached, invalid color, or all painted cells preserved)."
            );
            marker
                .SelectedWords.Where(word => board.GetPaintColor(word.GridIndex) != marker.TargetColorIndex)
                .ToList()
                .ForEach(marker.DeselectWord);
            Release(marker);
            return;
        }

        var found = WordManager.Instance.CompleteCategories(delta.CategoryCompletions);
        if (paint.Kind == BoardPaintCompleteKind.Reset)
        {
            Log.Info(
                $"[MarkersManager] [BoardModel] Paint completion = Reset. Marker color={marker.TargetColorIndex}, "
                    + $"clearedCells=[{string.Join(",", paint.ClearedCellGridIndices)}] (seq=[{string.Join(",", paint.ClearedCellSequenceIndices)}])."
            );
            SaveManager.IncrementColorLevelResetsCount(GameType);
            SaveManager.Instance.ResetMarkerState(marker, GameType, force: !keepsHints);
            RunAnimations(marker, token => DriveResetAnimationsAsync(marker, paint, token));
            return;
        }

        Log.Info(
            $"[MarkersManager] [BoardModel] Paint completion = Gather. Marker color={marker.TargetColorIndex}, category='{paint.Category}', "
                + $"targetRow={paint.TargetRow}, paintedCells=[{string.Join(",", paint.PaintedCellGridIndices)}], swaps={paint.Swaps.Count}."
        );
        if (paint.IsPictureCategoryGather)
        {
            SaveManager.Instance.ResetMarkerState(marker, GameType, force: true);
        }
        else
        {
            marker.Complete();
        }

        if (board.UncompletedCategories.Count == 0)
        {
            // The level is won, so don't let the player restart it before the win is shown.
            GameManager.Input.Block(nameof(MarkersManager));
        }

        RunAnimations(marker, token => DriveGatherSwapsAsync(paint, found, token));
    }

    /// <summary>Saves a completed marker and selects the next one.</summary>
    public async Task OnMarkerComplete(Marker marker)
    {
        Log.Info($"[MarkersManager] [BoardModel] OnMarkerComplete: Marker: {marker.TargetColorIndex}");
        SaveManager.Instance.CompleteMarker(marker, GameType);
        SaveManager.Instance.SaveCategoryColorState(marker.GetCategory(), marker.TargetColorIndex, GameType);
        await Frame.Delay(Timing.autoSelectNewMarkerDelay, level.Token);
        if (selectedMarker is { IsCompleted: false })
        {
            return;
        }

        if (earlyClicks is [Marker { IsCompleted: false } clicked, ..])
        {
            SelectMarker(clicked);
        }
        else
        {
            SelectNewMarker();
        }
    }

    /// <summary>
    /// Runs the animations after a full row of painted words was evaluated. Painting is disabled until they end or
    /// fail.
    /// </summary>
    private void RunAnimations(Marker marker, Func<CancellationToken, Task> show) =>
        completion = Routine.Start(
            async token =>
            {
                try
                {
                    await show(token);
                }
                finally
                {
                    GameManager.Input.Release(nameof(MarkersManager));

                    // Don't release the marker after a cancellation, because it may already belong to the next level.
                    if (!token.IsCancellationRequested)
                    {
                        Release(marker);
                    }
                }
            },
            level.Token
        );

    private async Task DriveGatherSwapsAsync(
        BoardColorCompleteResult gather,
        IReadOnlyList<BoardCategoryCompleteResult> categoryCompletions,
        CancellationToken token
    )
    {
        var board = WordManager.Instance;
        await Frame.Delay(Timing.delayBeforeMovingPaintedTiles, token);
        foreach (var swap in gather.Swaps)
        {
            var gatherer = board.GetWordAtGridIndex(swap.GathererGridIndex);
            var vacator = board.GetWordAtGridIndex(swap.VacatorGridIndex);
            if (gatherer == null || vacator == null)
            {
                Log.Error(
                    $"[MarkersManager] [BoardModel] Gather swap lookup failed: gathererGridIndex={swap.GathererGridIndex} (found={gatherer != null}), "
                        + $"vacatorGridIndex={swap.VacatorGridIndex} (found={vacator != null}). Skipping."
                );
                continue;
            }

            await board.SwapWordsViewStaggeredAsync(gatherer, vacator, Timing.delayBeforeWordsSwapAnimation / 100);
            await Frame.Delay(Timing.wordsSwapAnimationDelay, token);
        }

        await board.RevealCategories(categoryCompletions);
    }

    private async Task DriveResetAnimationsAsync(Marker marker, BoardColorCompleteResult reset, CancellationToken token)
    {
        await Frame.Delay(Timing.delayBeforeShakingPaintedTiles, token);
        AudioService.PlaySFX("tile_refused");

        // Remove the paint while the refusal animation covers it, so that the old color isn't visible again afterwards.
        var cleared = marker
            .SelectedWords.Where(word => reset.ClearedCellSequenceIndices.Contains(word.SequenceIndex))
            .ToList();
        cleared.ForEach(static word => word.PlayWrongPaintAnimation());
        await Frame.Until(() => cleared.TrueForAll(static word => word.IsShowingRefusal || word.IsSettled), token);
        cleared.ForEach(word => word.RemovePaint(marker, playAnimation: !word.IsShowingRefusal));
        await Frame.Until(() => cleared.TrueForAll(static word => word.IsSettled), token);
        cleared.ForEach(word => marker.RemoveSelectedWord(word));
    }

    private void Release(Marker marker)
    {
        marker.IsInteractable = !marker.IsCompleted;
        Interactable = true;
        ReplayEarlyClicks();
    }
}
