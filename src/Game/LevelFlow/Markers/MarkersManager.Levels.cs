namespace Lexora.Managers;

/// <content>Sets up and restores the markers of a level.</content>
public sealed partial class MarkersManager
    : IEventObserver<LevelLoadedEvent>,
        IEventObserver<CategoryFoundEvent>,
        IEventObserver<HomeButtonClickedEvent>
{
    /// <summary>Cancels pending work when the level ends or the player leaves.</summary>
    private CancellationTokenSource level = new();

    private static bool IsPaintingTutorialDone => SaveManager.IsColorLevelCompleted || FTUEManager.Instance.skipFTUE;

    public void OnNotify(LevelLoadedEvent loaded)
    {
        level = CancellationTokenSource.CreateLinkedTokenSource(WordManager.Instance.LevelEndToken);
        Interactable = false;
        earlyClicks.Clear();
        var isColorLevel = LevelManager.IsCurrentColorLevel();
        if (Bar is { } bar)
        {
            bar.Active = isColorLevel;
            markers = bar.Get<MarkerBar>()!.ShowMarkers(WordManager.Instance.Grid.VisibleRows);
        }

        markers.ForEach(static marker => marker.Initialize());
        if (!isColorLevel)
        {
            return;
        }

        var isResumed = GameManager.Instance.IsLoadingSave;
        if (isResumed)
        {
            RestoreMarkerStates(loaded);
        }

        if (isResumed && IsPaintingTutorialDone)
        {
            SelectNewMarker();
            Interactable = true;
        }
        else
        {
            PlayWaveAnimationAsync(level.Token).Forget();
        }
    }

    public void OnNotify(CategoryFoundEvent found)
    {
        // Skip categories that were already found on a resumed board. RestoreMarkerStates assigns their markers later.
        if (LevelManager.IsCurrentColorLevel() && found.completionResult.Category.Length > 0)
        {
            Log.Info(
                $"[MarkersManager] OnNotify: CategoryFoundEvent: {found.remainingCategories} {found.categoryName}"
            );
            AssignFreeMarker(found.categoryName, found.wordsInCategory);
        }
    }

    public void OnNotify(HomeButtonClickedEvent left)
    {
        Log.Info("[MarkersManager] [BoardModel] Home pressed — cancelling pending marker timers.");
        level.Cancel();
    }

    protected override void OnEnabled()
    {
        Subscribe(OnHintShown, on => WordManager.OnHintShown += on, off => WordManager.OnHintShown -= off);
        var pointer = Object.Stage!.Pointer;
        Subscribe(OnPressMissed, on => pointer.PressMissed += on, off => pointer.PressMissed -= off);
    }

    private async Task PlayWaveAnimationAsync(CancellationToken token)
    {
        await Frame.Delay(Timing.markerWaveStartAnimationDelay, token);
        AudioService.PlaySFX("color_level_start");
        foreach (var marker in markers)
        {
            marker.PlayWaveAnimation();
            await Frame.Delay(Timing.markerWaveAnimationFrequency, token);
        }

        // In the tutorial, players select the first marker themselves.
        if (IsPaintingTutorialDone)
        {
            SelectNewMarker();
        }

        Interactable = true;
        ReplayEarlyClicks();
    }

    private void RestoreMarkerStates(LevelLoadedEvent loaded)
    {
        var states = SaveManager.Instance.GetMarkerStates(loaded.level, loaded.gameType);
        if (states.Count == 0)
        {
            Log.Info("[MarkersManager]: No saved data for markers");
        }

        foreach (var state in states)
        {
            if (markers.ElementAtOrDefault(state.index) is { } marker)
            {
                RestoreMarkerState(marker, state);
            }
        }

        // Assign markers to found categories without a marker. The game may have been closed before their rows were
        // revealed.
        foreach (var category in CategoryManager.Instance.FoundCategories)
        {
            AssignFreeMarker(category, WordManager.Instance.GetWordsInCategory(category));
        }
    }

    private void RestoreMarkerState(Marker marker, MarkerState state)
    {
        var words = (state.selectedWords ?? [])
            .Select(static saved => WordManager.Instance.GetWord(saved.word))
            .OfType<WordItem>()
            .ToList();
        foreach (var word in words)
        {
            if (state.isCompleted)
            {
                word.AssignMarker(marker);
                marker.SelectWordSilently(word);
            }
            else if (!CategoryManager.Instance.IsCategoryFound(word.Category))
            {
                marker.SelectWordSilently(word);
                word.AddPaint(marker, GetCategoryColorInfo(marker, word.Category));
            }
        }

        if (state.isCompleted)
        {
            marker.CompleteSilently();
            Log.Info(
                $"[MarkersManager] [BoardModel] Restored marker {marker.TargetColorIndex} as completed "
                    + $"(assigned marker to {words.Count} word(s), skipped paint UI — cells already revealed via BoardModel hydration)."
            );
        }
    }

    /// <summary>
    /// Assigns a marker to a category that was completed without painting, so that its row has a color too. Uses the
    /// marker with the fewest painted words.
    /// </summary>
    private void AssignFreeMarker(string category, IReadOnlyList<WordItem> words)
    {
        // Remove the words of the completed category from all open markers, so that these markers have room for other
        // words.
        var open = markers.FindAll(static marker => !marker.IsCompleted);
        foreach (var marker in open)
        {
            foreach (var word in words)
            {
                marker.DeselectWord(word);
            }
        }

        var hasColor = SaveManager
            .Instance.GetCategoryColorStates(GameType)
            .Exists(state => state.category.Equals(category, StringComparison.OrdinalIgnoreCase));
        if (
            hasColor
            || words.Count == 0
            || words.Any(static word => word.IsPictureCategory)
            || open.MinBy(static marker => marker.TotalSelectedWords) is not { } free
        )
        {
            return;
        }

        foreach (var word in free.SelectedWords.ToList())
        {
            word.RemovePaint(free);
            free.DeselectWord(word);
        }

        foreach (var word in words)
        {
            word.AssignMarker(free);
            free.SelectWordSilently(word);
            SaveManager.Instance.SaveMarkerState(free, word, GameType, isSelected: true, isHinted: false);
        }

        free.Complete();
    }
}
