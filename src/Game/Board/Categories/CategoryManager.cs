using Lexora.Gameplay.Domain;
using Vex.DesignPatterns;

namespace Lexora.Managers;

/// <summary>Shows that categories were found, and knows which ones were.</summary>
public sealed partial class CategoryManager : SceneSingleton<CategoryManager>
{
    /// <summary>Shows a completed category; ends when it has been seen.</summary>
    public Task CompleteCategoryFromBoardResult(BoardCategoryCompleteResult completion) => Task.CompletedTask;

    public void RaiseCategoryCompleteAnalyticsEvent(BoardCategoryCompleteResult completion, bool isExtraCategory)
    {
    }

    public bool IsCategoryFound(string category) =>
        WordManager.Instance.BoardModel?.CompletedCategories.Contains(category, StringComparer.OrdinalIgnoreCase) == true;

    public bool IsPictureCategoryWord(string word) => WordManager.Instance.BoardModel?.AllPictureCategories.Contains(word) == true;

    /// <summary>The category's place in the level among those of its kind, or -1.</summary>
    public int GetCategoryIndex(string category, bool isPicture) => WordManager.Instance.BoardModel is not { } board
        ? -1
        : isPicture ? board.GetPictureCategoryIndex(category) : board.GetCategoryIndex(category);
}
