namespace Lexora.Managers;

/// <content>Analytics events about level attempts.</content>
public sealed partial class LevelManager
{
    /// <summary>
    /// Data of the current attempt, captured before a language change. The change resets the data before the attempt
    /// ends.
    /// </summary>
    private LevelOverEventData? attemptSnapshot;

    /// <summary>
    /// Captures the data of the current attempt before a language change. The attempt ends once the new levels are
    /// loaded.
    /// </summary>
    public void SnapshotAttempt() =>
        attemptSnapshot = CreateEventData<LevelOverEventData>(CurrentLoadedLevel, GameType);

    /// <summary>Reports the start of a new attempt.</summary>
    public void RaiseLevelStartEvent()
    {
        SaveManager.IncrementLevelAttempts(GameType, 1);
        LogChallengeDay("LevelStartEvent");
        AnalyticsHelpers.Send<LevelStartAnalyticsEvent, LevelStartEventData>(() =>
            CreateEventData<LevelStartEventData>(CurrentLoadedLevel, GameType)
        );
    }

    /// <summary>Reports that a saved attempt was resumed.</summary>
    public void RaiseLevelContinuedEvent()
    {
        LogChallengeDay("LevelContinuedEvent");
        AnalyticsHelpers.Send<LevelContinuedAnalyticsEvent, LevelContinueEventData>(() =>
            CreateEventData<LevelContinueEventData>(CurrentLoadedLevel, GameType)
        );
    }

    /// <summary>Reports the end of the current attempt to analytics.</summary>
    /// <param name="language">
    /// The language in which the level was played, if the attempt ended because the player changed the language. If
    /// null, the current language is reported.
    /// </param>
    public void RaiseLevelOverEvent(LevelOverType levelOverType, string? language)
    {
        LogChallengeDay("LevelOverEvent");
        var snapshot = levelOverType == LevelOverType.LanguageChanged ? attemptSnapshot : null;
        attemptSnapshot = null;
        AnalyticsHelpers.Send<LevelOverAnalyticsEvent, LevelOverEventData>(() =>
            (snapshot ?? CreateEventData<LevelOverEventData>(CurrentLoadedLevel, GameType)) with
            {
                levelOverReason = levelOverType,
                language = language ?? Locally.SelectedLanguage,
                coinsReward =
                    levelOverType == LevelOverType.Over && EconomyManager.Instance.IsFeatureUnlocked()
                        ? LevelCompleteRewardHandler.Instance.TotalBaseReward
                        : 0,
            }
        );
    }

    /// <summary>Reports the end of a saved attempt whose level isn't loaded.</summary>
    public void RaiseLevelOverFromBoardState(LevelOverType levelOverType, GameType gameType, string? language)
    {
        var level = GetCurrentLevel(gameType);
        var board = SaveManager.Instance.GetBoardState(gameType);
        if (level == null || board.level != CurrentLevelIndex(gameType) || board.playerSequence is not { Count: > 0 })
        {
            Log.Info(
                $"[LevelManager] RaiseLevelOverFromBoardState skipped — no active attempt. gameType={gameType}, reason={levelOverType}"
            );
            return;
        }

        language ??= Locally.SelectedLanguage;
        AnalyticsHelpers.Send<LevelOverAnalyticsEvent, LevelOverEventData>(() =>
            CreateEventDataFromSave(level, gameType, levelOverType, language) with
            {
                dcLevelDay = null,
            }
        );
        Log.Info(
            $"[LevelManager] LevelOver (from board state) raised. gameType={gameType}, reason={levelOverType}, language={language}"
        );
    }

    /// <summary>Creates the event data for the end of a saved attempt whose level isn't loaded.</summary>
    public LevelOverEventData CreateEventDataFromSave(
        Level level,
        GameType gameType,
        LevelOverType levelOverType,
        string language
    )
    {
        var board = SaveManager.Instance.GetBoardState(gameType);
        var found = SaveManager.FoundCategoriesFromBoardState(level, board);
        return CreateEventData<LevelOverEventData>(level, gameType) with
        {
            levelOverReason = levelOverType,
            language = language,
            wordsCompletedNumber = SaveManager.CompletedWordsFromBoardState(level, board),
            categoriesCompletedNumber = found.Count,
            categoriesCompleted = found,
            localisedFirstCategory = SaveManager.GetFirstCategoryFromBoardState(level, board) ?? "",
            isScrewdriverLevel =
                level.HasScrewdriverLayout() && ScrewdriverManager.Instance.Unlocked && !board.startedWithoutPlanks,
        };
    }

    /// <summary>Ends an attempt without a win, and resets its statistics.</summary>
    public void LevelRestarted(LevelOverType levelOverType, GameType gameType, string? language)
    {
        RaiseLevelOverEvent(levelOverType, language);
        SaveManager.Instance.LevelRestarted(gameType);
        Log.Info($"[LevelManager] Level restarted: {levelOverType}, gameType: {gameType}");
    }

    /// <summary>Creates event data about an attempt, with the current state of the board.</summary>
    public T CreateEventData<T>(Level? level, GameType gameType)
        where T : LevelEventData, new()
    {
        var added = SaveManager.Instance.GetBoardState(gameType).addedMoves;
        return new()
        {
            level = CurrentLevelIndex(GameType.MainGame),
            levelLocaleNumber = GetCurrentLevel(GameType.MainGame)?.levelNumber ?? 0,
            levelId = level?.levelId.ToString(CultureInfo.InvariantCulture) ?? "",
            levelStartId = level?.guid ?? "",
            levelType = GetAnalyticsLevelType(level?.type, gameType).ToAnalyticsString(),
            levelDifficulty = level?.levelDifficulty,
            wordsTotalNumber = level?.GetWords().Count ?? 0,
            categoriesTotalNumber = GetTotalCategories(level),
            wordsCompletedNumber = WordManager.Instance.CompletedWords,
            categoriesCompletedNumber = CategoryManager.Instance.TotalCompletedCategories,
            categoriesCompleted = CategoryManager.Instance.FoundCategories,
            swipesMade = SaveManager.GetSwipesMade(gameType),
            attempt = SaveManager.GetLevelAttempts(gameType),
            playtime = (int)SaveManager.GetCurrentLevelPlayTime(gameType),
            boosterHintUsed = SaveManager.GetHintUsedInLevel(gameType),
            is_looped_level = IsLoopedLevel(gameType),
            language = Locally.SelectedLanguage,
            tooltipUsedTotal = SaveManager.GetTooltipUsedTotal(gameType),

            // Copy the list, because it can change while the event is queued until the services have started.
            tooltipNames = [.. SaveManager.GetTooltipNames(gameType)],
            colorLevelResetsCount = SaveManager.GetColorLevelResetsCount(gameType),
            localisedFirstCategory = WordManager.Instance.GetFirstWord()?.wordData?.GetLocalizedCategory() ?? "",
            energyStart = level?.energy ?? 0,
            energySpent = SaveManager.GetEnergySpentInLevelAttempt(gameType),
            addEnergy = SaveManager.GetEnergyAddedInLevelAttempt(gameType),
            energyAdWatched = SaveManager.GetOutOfEnergyAdsWatchedInLevelAttempt(gameType),
            addEnergyCoins = added.addEnergyCoinsInLevelAttempt,
            addEnergyAds = added.addEnergyAdsInLevelAttempt,
            energyCoinsSpent = added.energyCoinsSpentInLevelAttempt,
            addEnergyBuysCount = added.addEnergyBuysCountInLevelAttempt,
            gridSize = level?.GetSize() ?? "",
            isScrewdriverLevel = IsScrewdriverLevel(level),
            isGluedTilesLevel = IsGluedTilesLevel(level),
            dcLevelDay = GameMode.Of(gameType).Day,
        };
    }

    private static void LogChallengeDay(string name)
    {
        if (GameMode.Current.Day is { } day)
        {
            Log.Info($"Raising {name} for Daily Challenge with day: {day}");
        }
    }
}
