using System.Numerics;
using Lexora.Categories;
using Lexora.Configs;
using Lexora.Gameplay;
using Lexora.Gameplay.Domain;
using Lexora.Gameplay.Models;
using OrreryGames.Utils;
using Vex.DesignPatterns;

namespace Lexora.Managers;

/// <summary>Shows that categories were found, and knows which ones were.</summary>
public sealed partial class CategoryManager : SceneSingleton<CategoryManager>
{
    /// <summary>The strips of the level, one for each row that can be finished.</summary>
    public readonly List<WordCategory> wordCategories = [];

    public CategorySharedState sharedState { get; } = new();

    /// <summary>The categories found so far, in the order in which they were.</summary>
    public List<string> FoundCategories => [.. Board?.CompletedCategories ?? []];

    public int RemainingCategories => Board?.UncompletedCategories.Count ?? 0;

    public bool AllCategoriesFound => TotalCompletedCategories >= TotalCategoryCount;

    public int TotalCompletedCategories => Board?.CompletedCategories.Count ?? 0;

    public int TotalCategoryCount => Board?.AllCategories.Count ?? 0;

    private static BoardModel? Board => WordManager.Instance.BoardModel;

    /// <summary>Gives the categories of a level their colours and strips, and shows those that a resumed board has found already.</summary>
    public void InitializeCategories(IReadOnlyList<LevelCell> words, GameType gameType, int levelNumber, LevelType levelType)
    {
    }

    /// <summary>Shows a completed category; ends when it has been seen.</summary>
    public Task CompleteCategoryFromBoardResult(BoardCategoryCompleteResult completion) => Task.CompletedTask;

    public bool IsCategoryFound(string category) =>
        Board?.CompletedCategories.Contains(category, StringComparer.OrdinalIgnoreCase) == true;

    public bool IsAnyCategoryFound() => TotalCompletedCategories > 0;

    public bool IsPictureCategoryWord(string word) => Board?.AllPictureCategories.Contains(word) == true;

    /// <summary>The category's place in the level among those of its kind, or -1.</summary>
    public int GetCategoryIndex(string category, bool isPicture) =>
        (isPicture ? Board?.GetPictureCategoryIndex(category) : Board?.GetCategoryIndex(category)) ?? -1;

    public CategoryColorInfo? GetCategoryColorInfo(string category) => null;

    /// <summary>Where the strip of a row lies in the grid.</summary>
    public Vector2 GetCategoryPosition(int row) => default;

    public WordItem? GetLastSwappedWordByCategory(string category) => null;

    /// <summary>The side of the row from which its tiles light up: the one of the last move.</summary>
    public WordRevealDirection GetRevealDirection(WordItem? lastSwappedWord) => WordRevealDirection.Left;

    public List<WordItem> GetOrderedWordsForReveal(IReadOnlyList<WordItem> words, WordItem? lastSwappedWord) => [.. words];

    public void RaiseCategoryCompleteAnalyticsEvent(BoardCategoryCompleteResult completion, bool isExtraCategory)
    {
    }

    /// <summary>Sorts the board and shows every category as found, without winning the level.</summary>
    public void DebugRevealAllCategoriesWithoutCompletion()
    {
    }
}
