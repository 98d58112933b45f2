namespace Lexora.Managers;

/// <content>What analytics learns of a found category.</content>
public sealed partial class CategoryManager
{
    public void RaiseCategoryCompleteAnalyticsEvent(BoardCategoryCompleteResult completion, bool isExtraCategory)
    {
        var gameType = GameManager.Instance.CurrentGameType;
        var levels = LevelManager.Instance;
        if (levels.GetCurrentLevel(gameType) is not { } level)
        {
            Log.Warning($"[CategoryManager] Category '{completion.Category}' can't be reported - no current level");
            return;
        }

        var day = gameType == GameType.DailyChallenge
            ? DailyChallengeManager.ActiveLevel?.GetDay().ToString("yyyy-MM-dd", CultureInfo.InvariantCulture)
            : null;
        if (gameType == GameType.DailyChallenge)
        {
            this.Log($"Raising category complete analytics event for Daily Challenge with day: {day}");
        }

        AnalyticsHelpers.Send<LevelCategoryCompletedAnalyticsEvent, LevelCategoryCompletedEventData>(() => new()
        {
            level = LevelManager.CurrentLevelIndex(GameType.MainGame),
            levelLocaleNumber = levels.GetCurrentLevel(GameType.MainGame)?.levelNumber ?? 0,
            levelId = level.levelId.ToString(CultureInfo.InvariantCulture),
            levelStartId = level.guid,
            levelType = levels.GetAnalyticsLevelType(level.type, gameType).ToAnalyticsString(),
            levelDifficulty = level.levelDifficulty,
            wordsTotalNumber = level.GetWords().Count,
            categoriesTotalNumber = completion.CompletedCategories.Count + completion.RemainingCategories.Count,
            wordsCompletedNumber = completion.CompletedWordsCount,
            swipesMade = SaveManager.GetSwipesMade(gameType),
            categoryName = completion.Category,
            categoryType = isExtraCategory ? "extra" : "default",
            attempt = SaveManager.GetLevelAttempts(gameType),
            playtime = (int)SaveManager.GetCurrentLevelPlayTime(gameType),
            boosterHintUsed = SaveManager.GetHintUsedInLevel(gameType),
            allWordsAvailable = completion.WasAllWordsAvailableOnStart,
            is_looped_level = levels.IsLoopedLevel(gameType),
            categoriesCompletedNumber = completion.CompletedCategories.Count,
            language = Locally.SelectedLanguage,
            tooltipUsedTotal = SaveManager.GetTooltipUsedTotal(gameType),
            tooltipNames = SaveManager.GetTooltipNames(gameType),
            colorLevelResetsCount = SaveManager.GetColorLevelResetsCount(gameType),
            localisedFirstCategory = WordManager.Instance.GetFirstWord()?.wordData?.GetLocalizedCategory() ?? "",
            energyStart = level.energy,
            energySpent = SaveManager.GetEnergySpentInLevelAttempt(gameType),
            addEnergy = SaveManager.GetEnergyAddedInLevelAttempt(gameType),
            energyAdWatched = SaveManager.GetOutOfEnergyAdsWatchedInLevelAttempt(gameType),
            addEnergyCoins = SaveManager.AddEnergyCoinsInLevelAttempt,
            addEnergyAds = SaveManager.AddEnergyAdsInLevelAttempt,
            energyCoinsSpent = SaveManager.EnergyCoinsSpentInLevelAttempt,
            addEnergyBuysCount = SaveManager.AddEnergyBuysCountInLevelAttempt,
            gridSize = level.GetSize(),
            dcLevelDay = day,
        });
    }
}
