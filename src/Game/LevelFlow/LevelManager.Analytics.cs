namespace Lexora.Managers;

/// <content>What analytics learns of the life of an attempt.</content>
public sealed partial class LevelManager
{
    /// <summary>The attempt on the board as it was when a change began that takes its numbers away before it ends.</summary>
    private LevelOverEventData? attemptSnapshot;

    /// <summary>The player chooses another language: the attempt ends as soon as its levels are there, with the numbers that it has now.</summary>
    public void SnapshotAttempt() =>
        attemptSnapshot = CreateEventData<LevelOverEventData>(CurrentLoadedLevel, GameType);

    /// <summary>A new attempt begins and is counted.</summary>
    public void RaiseLevelStartEvent()
    {
        SaveManager.IncrementLevelAttempts(GameType, 1);
        LogChallengeDay("LevelStartEvent");
        AnalyticsHelpers.Send<LevelStartAnalyticsEvent, LevelStartEventData>(() =>
            CreateEventData<LevelStartEventData>(CurrentLoadedLevel, GameType)
        );
    }

    /// <summary>A saved attempt goes on.</summary>
    public void RaiseLevelContinuedEvent()
    {
        LogChallengeDay("LevelContinuedEvent");
        AnalyticsHelpers.Send<LevelContinuedAnalyticsEvent, LevelContinueEventData>(() =>
            CreateEventData<LevelContinueEventData>(CurrentLoadedLevel, GameType)
        );
    }

    /// <summary>The attempt on the board has ended.</summary>
    /// <param name="language">The language of the attempt, when the player has just chosen another.</param>
    public void RaiseLevelOverEvent(LevelOverType levelOverType, string? language)
    {
        LogChallengeDay("LevelOverEvent");
        var left = levelOverType == LevelOverType.LanguageChanged ? attemptSnapshot : null;
        attemptSnapshot = null;
        AnalyticsHelpers.Send<LevelOverAnalyticsEvent, LevelOverEventData>(() =>
            (left ?? CreateEventData<LevelOverEventData>(CurrentLoadedLevel, GameType)) with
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

    /// <summary>A saved attempt has ended that is not on the board.</summary>
    public void RaiseLevelOverFromBoardState(LevelOverType levelOverType, GameType gameType, string? language)
    {
        var (level, board) = (GetCurrentLevel(gameType), SaveManager.Instance.GetBoardState(gameType));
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

    /// <summary>The end of an attempt that is not on the board, as its saved board tells it.</summary>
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
        };
    }

    /// <summary>The attempt has ended without a win, and what was counted for it is forgotten.</summary>
    public void LevelRestarted(LevelOverType levelOverType, GameType gameType, string? language)
    {
        RaiseLevelOverEvent(levelOverType, language);
        SaveManager.Instance.LevelRestarted(gameType);
        Log.Info($"[LevelManager] Level restarted: {levelOverType}, gameType: {gameType}");
    }

    /// <summary>An attempt at a level as analytics learns of it, with the board as it lies.</summary>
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
            levelType = GetAnalyticsLevelType(level?.type ?? "", gameType).ToAnalyticsString(),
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

            // The event may have to wait until the services have started, and this list goes on.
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
