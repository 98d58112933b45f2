/*
 * Reports a completed category to analytics, combining the counts of the completion result with
 * the data of the current level and game type.
 */
namespace Lexora.Managers;

/// <content>Analytics for found categories.</content>
public sealed partial class CategoryManager
{
    public void RaiseCategoryCompleteAnalyticsEvent(BoardCategoryCompleteResult completion, bool isExtraCategory)
    {
        var gameType = GameManager.Instance.CurrentGameType;
        // The event data is built from the level, so without one only a warning is logged.
        if (LevelManager.Instance.GetCurrentLevel(gameType) is not { } level)
        {
            Log.Warning($"[CategoryManager] Category '{completion.Category}' can't be reported - no current level");
            return;
        }

        // The day affects only the log. The event below is sent with or without it.
        if (GameMode.Of(gameType).Day is { } day)
        {
            this.Log($"Raising category complete analytics event for Daily Challenge with day: {day}");
        }

        // CreateEventData supplies the level's data, and the with expression sets the category
        // fields on a copy. With 3 completed and 1 remaining category, the total is 4.
        AnalyticsHelpers.Send<LevelCategoryCompletedAnalyticsEvent, LevelCategoryCompletedEventData>(() =>
            LevelManager.Instance.CreateEventData<LevelCategoryCompletedEventData>(level, gameType) with
            {
                categoriesTotalNumber = completion.CompletedCategories.Count + completion.RemainingCategories.Count,
                categoriesCompletedNumber = completion.CompletedCategories.Count,
                wordsCompletedNumber = completion.CompletedWordsCount,
                categoryName = completion.Category,
                categoryType = isExtraCategory ? "extra" : "default",
                allWordsAvailable = completion.WasAllWordsAvailableOnStart,
            }
        );
    }
}
