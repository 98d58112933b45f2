namespace Lexora.Managers;

/// <content>The markers from the start of a level to its last category.</content>
public sealed partial class MarkersManager
    : IEventObserver<LevelLoadedEvent>,
        IEventObserver<CategoryFoundEvent>,
        IEventObserver<HomeButtonClickedEvent>
{
    /// <summary>Ends what is still to come in the level: with its board, or when the player leaves.</summary>
    private CancellationTokenSource level = new();

    /// <summary>In the lesson the player picks the first marker; without it nobody asks for that.</summary>
    private static bool IsPaintingTutorialDone => SaveManager.IsColorLevelCompleted || FTUEManager.Instance.skipFTUE;

    public void OnNotify(LevelLoadedEvent loaded)
    {
        level = CancellationTokenSource.CreateLinkedTokenSource(WordManager.Instance.LevelEndToken);
        Interactable = false;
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
        // The markers of a resumed board come later, and see for themselves what was found before.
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

    protected override void OnEnabled() => WordManager.OnHintShown += OnHintShown;

    protected override void OnDisabled() => WordManager.OnHintShown -= OnHintShown;

    private async Task PlayWaveAnimationAsync(CancellationToken token)
    {
        await Frame.Delay(Timing.markerWaveStartAnimationDelay, token);
        AudioService.PlaySFX("color_level_start");
        foreach (var marker in markers)
        {
            marker.PlayWaveAnimation();
            await Frame.Delay(Timing.markerWaveAnimationFrequency, token);
        }

        // In their first colour level players learn to choose a marker themselves.
        if (IsPaintingTutorialDone)
        {
            SelectNewMarker();
        }

        Interactable = true;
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

        // Rows that a gather completed on its way have no marker yet when the game ended before they were shown.
        foreach (var category in CategoryManager.Instance.FoundCategories)
        {
            AssignFreeMarker(category, WordManager.Instance.GetWordsInCategory(category));
        }
    }

    private void RestoreMarkerState(Marker marker, MarkerState state)
    {
        foreach (
            var word in (state.selectedWords ?? [])
                .Select(static saved => WordManager.Instance.GetWord(saved.word))
                .OfType<WordItem>()
        )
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
        }
    }

    /// <summary>A category that nobody has gathered takes the marker that has painted least, so that its row has a colour too.</summary>
    private void AssignFreeMarker(string category, IReadOnlyList<WordItem> words)
    {
        // Found words are painted no more. A marker that still counted them would never have room for a full row.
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
