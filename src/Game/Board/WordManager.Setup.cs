/*
 * Builds a level's tiles and board model from its cells, and tears them down again.
 * InitializeWords clears the old board, sets up the grid and spawns the tiles, and only then
 * builds the model, because the model takes its order from the slots the tiles occupy. Glue and
 * planks come last, since on a restored board their data is replaced by what the model hydration
 * returns. All steps share the three tile lists and the level's cancellation source, which
 * ClearExistingWords empties or replaces.
 */
namespace Lexora.Managers;

/// <content>Creates and removes the tiles of a level.</content>
public sealed partial class WordManager
{
    /// <summary>
    /// Counted from the moment the presentation queue lets the entrance wave start, not from
    /// InitializeWords.
    /// </summary>
    private const float DELAY_BEFORE_LEVEL_START_SFX = 0.6f;

    /// <summary>How much larger short words may be than the longest word of the level.</summary>
    private const float MaxWordSizeRatio = 1.15f;

    /// <summary>Creates the tiles of a new or restored level.</summary>
    /// <param name="initSequence">The initial arrangement of the level.</param>
    /// <param name="playerSequence">The arrangement to show: the saved one on a restored board.</param>
    public void InitializeWords(
        IReadOnlyList<LevelCell> levelCells,
        IReadOnlyList<int>? initSequence,
        IReadOnlyList<int>? playerSequence,
        List<string> pictureCategories,
        (int rows, int columns) gridDimensions,
        GameType gameType,
        LevelType levelType,
        LevelModeUI levelModeUI,
        List<GluedGroupData> gluedData,
        ScrewdriverLevelData screwdriverData
    )
    {
        Log.Info($"[WordManager] Initializing with {levelCells.Count} level cells");
        // Returns before anything is cleared, so the previous tiles and model stay in place.
        if (levelCells.Count == 0)
        {
            LogService.LogError("[WordManager] Cannot initialize with null or empty level cells");
            return;
        }

        ClearExistingWords();
        // Tiles read their words from the board model, so remove the previous level's model first.
        BoardModel = null;
        Grid.ConfigureGrid(gridDimensions, levelModeUI);
        // Without a saved arrangement the cells are used in their own order: 3 cells give 0, 1, 2.
        var sequence = playerSequence is { Count: > 0 } ? playerSequence : [.. Enumerable.Range(0, levelCells.Count)];
        foreach (var (position, index) in sequence.Index())
        {
            // A skipped entry leaves no gap, because SpawnWord takes the slot from the number of
            // tiles so far. With 3 cells, the sequence 2, 9, 0 puts cell 2 in slot 0 and cell 0 in
            // slot 1.
            if (index < 0 || index >= levelCells.Count)
            {
                LogService.LogError($"[WordManager] Invalid sequence index {index} at position {position}");
                continue;
            }

            SpawnWord(levelCells[index], index, pictureCategories, levelType);
        }

        Log.Info($"[WordManager] Successfully spawned {words.Count} word objects");
        BalanceWordSizes();
        PlayLevelStartWave().Forget();
        if (!IsResuming)
        {
            // Must run before BuildBoardModel, which reads the grid index of every tile, hidden
            // ones included.
            FillService.RearrangeHiddenWords(Grid.VisibleColumns);
        }

        BuildBoardModel(levelCells, gridDimensions, initSequence);
        if (IsResuming)
        {
            (gluedData, screwdriverData) = HydrateBoardModelFromSave(gluedData, screwdriverData);
        }

        ApplyGlueDirectionsToWords(gluedData, instant: IsResuming, waitForLevelStart: !IsResuming);
        ApplyScrewdriverDataToWords(screwdriverData, init: true, instant: IsResuming, waitForLevelStart: !IsResuming);
        Hints.RestoreHintsIfAnyAsync(gameType).Forget();
        words.ForEach(static word => word.PlayStartAnimation());
    }

    /// <summary>Returns all tiles to their pool and cancels everything still pending on the board.</summary>
    public void ClearExistingWords()
    {
        // Cancel before replacing the source: tokens already handed out belong to the old one, and
        // the next level needs one that isn't canceled.
        level.Cancel();
        level = new();
        words.ForEach(static word => word.RemoveWord());
        // Empty the lists in place, because the hint and fill services hold references to these
        // instances.
        words.Clear();
        visibleWords.Clear();
        hiddenWords.Clear();
        Hints.ClearRecentHints();
        Object.Stage?.Pointer.DiscardDrags();
        Log.Info("[WordManager] Cleared existing words");
    }

    /// <summary>Creates a tile in the next slot. Tiles beyond the visible grid are hidden.</summary>
    private void SpawnWord(LevelCell cell, int sequenceIndex, List<string> pictureCategories, LevelType levelType)
    {
        var data = new WordItemData(
            cell.GetWordText(),
            cell.GetLocalizedWordText(),
            cell.GetCategoryText(),
            cell.GetLocalizedCategoryText(),
            words.Count,
            cell.IsPictureCategory,
            cell.IsExtraCategory,
            sequenceIndex
        );
        // The slot is the tile count before this tile is added. With 16 visible cells, slot 15 is
        // still visible and slot 16 is hidden.
        var isVisible = data.viewGridIndex < Grid.VisibleCells;
        var word = WordItem.Take(
            levelType,
            isVisible ? Grid.GetRowParent(data.viewGridIndex) : Grid.ExtraTileContainer
        );
        word.Object.Name = $"{data.word}-{data.category}-{data.isPictureCategory}";
        var colors = ConfigController.Instance.GetConfig<ColorConfig>();
        word.Initialize(
            data,
            pictureCategories.Contains(data.word),
            Grid.DragParent,
            Grid.SwapParent,
            Grid.Object,
            Grid,
            colors.GetColorSettingInfo(ColorSetting.WordTextColor)!,
            colors.GetColorSettingInfo(ColorSetting.NormalTile)!
        );
        // Stays on until the LevelStartedEvent handler switches animations back on for all tiles.
        if (IsResuming)
        {
            word.SkipAnimations(true);
        }

        Grid.ResizeWord(word);
        words.Add(word);
        if (isVisible)
        {
            Grid.PlaceWordAtIndex(
                word,
                data.viewGridIndex,
                playAnimation: false,
                WordMoveAnimationType.Place,
                TileSwapDirection.Down
            );
            visibleWords.Add(word);
        }
        else
        {
            // Stays inactive and unplaced until PromoteHiddenWordBySequenceIndex moves it to the
            // visible list.
            word.Object.Active = false;
            hiddenWords.Add(word);
        }
    }

    /// <summary>
    /// Caps tile sizes relative to the smallest one: if that is 20, each tile is balanced against
    /// 1.15 * 20 = 23. Needs all tiles spawned, or the minimum could be too high.
    /// </summary>
    private void BalanceWordSizes()
    {
        if (words.Min(static word => word.WordSize) is { } smallest)
        {
            words.ForEach(word => word.BalanceWordSize(MaxWordSizeRatio * smallest));
        }
    }

    private void BuildBoardModel(
        IReadOnlyList<LevelCell> levelCells,
        (int rows, int columns) gridDimensions,
        IReadOnlyList<int>? initSequence
    )
    {
        // These values describe the previous board and must not carry over to the new model.
        pendingLegacyMerges = 0;
        releases.Clear();
        LastHydrationResult = null;
        // Lists the cell index found in each slot, in slot order. If slots 0, 1, 2 hold cells 2,
        // 0, 1, the result is 2, 0, 1.
        var sequence = words.OrderBy(static word => word.GridIndex).Select(static word => word.SequenceIndex).ToList();
        BoardModel = BoardModel.FromLevelCells(levelCells, sequence, gridDimensions, initSequence, obstacles: this);
        Log.Info($"{BoardLogFormatter.Start(BoardModel)}");
    }

    /// <summary>Plays the entrance animation of a new board, row by row from the top.</summary>
    private async Task PlayLevelStartWave()
    {
        if (IsResuming)
        {
            return;
        }

        // Read once, so that the wave stays bound to this level even after ClearExistingWords has
        // installed a new source.
        var token = LevelEndToken;
        await Frame.Next(token);
        await PresentationQueue.Instance.Free(PresentationPriority.Tiles, token);
        // Not awaited, so the sound's delay runs alongside the rows instead of holding them up.
        PlayLevelStartSound(token).Forget();
        // With 4 rows of 4 columns, the tiles at grid indexes 12 to 15 bounce first and 0 to 3
        // last.
        for (var row = Grid.VisibleRows - 1; row >= 0; row--)
        {
            GetWordsAtRow(row, Grid.VisibleColumns).ForEach(static word => word.PlayLevelStartBounceAnimation());
            await Frame.Delay(Timing.wordSpawnAnimationDelay, token);
        }
    }

    private static async Task PlayLevelStartSound(CancellationToken token)
    {
        // Unscaled time keeps the delay the same when the game's time scale changes.
        await Frame.Delay(DELAY_BEFORE_LEVEL_START_SFX, Time.Unscaled, token);
        AudioService.PlaySFX("level_start");
    }
}
