namespace Lexora.Managers;

/// <content>Sets up the colors of a level's categories and the strips that show their names.</content>
public sealed partial class CategoryManager
{
    /// <summary>
    /// Assigns colors to the categories of a level, and builds the strips that show their names. On a restored board,
    /// also reveals the categories that were already found.
    /// </summary>
    public void InitializeCategories(
        IReadOnlyList<LevelCell> words,
        GameType gameType,
        int levelNumber,
        LevelType levelType
    )
    {
        CancelReveals();
        Colors.ClearCategoryColorInfo();
        Colors.Initialize(gameType, levelNumber, levelType);
        sharedState.LastSwappedWord1 = null;
        sharedState.LastSwappedWord2 = null;
        if (words.Count == 0 || Board is not { } board)
        {
            LogService.LogError("[CategoryManager] Cannot initialize with null or empty level cells");
            return;
        }

        SetupCategoriesUI(levelType);
        ShowResumedCategories();
        EventManager.Instance.Notify(
            new CategoriesInitializedEvent([.. board.AllCategories], TotalCategoryCount, RemainingCategories)
        );
    }

    /// <summary>
    /// Adds a hidden strip to every row that can be completed. It appears with the category's name when the row is
    /// complete.
    /// </summary>
    private void SetupCategoriesUI(LevelType levelType)
    {
        wordCategories.Clear();
        var (rows, columns) = sharedState.GridDimensions;
        for (var row = 0; row < Math.Min(TotalCategoryCount, rows); row++)
        {
            var strip = WordCategory.Build(levelType, columns, gridController!.CategorySize);
            strip.Name = $"Category_{row}";
            gridController.GetCategoryParent(row).Add(strip);
            var category = strip.Get<WordCategory>()!;
            category.Initialize(GetCategoryPosition(row), gridController.CategorySize);
            category.SkipAnimations(GameManager.Instance.IsLoadingSave);
            wordCategories.Add(category);
        }
    }

    /// <summary>
    /// Reveals the categories that were found before the level was saved. Skips merged picture categories, because
    /// their tiles are no longer on the board.
    /// </summary>
    private void ShowResumedCategories()
    {
        if (WordManager.Instance.LastHydrationResult is not { IsEmpty: false } found)
        {
            return;
        }

        foreach (var category in found.NormalCategories)
        {
            var words = WordManager.Instance.GetWordsInCategory(category);
            if (words.Count == 0)
            {
                Log.Warning(
                    $"[CategoryManager] [BoardModel] Hydration skipped '{category}': WordManager.GetWordsInCategory returned no WordItems."
                );
                continue;
            }

            var (row, _) = gridController!.GetRowAndColumnFromGridIndex(words[0].GridIndex);
            EventManager.Instance.Notify(
                new CategoryFoundEvent(
                    category,
                    words[0].wordData!.GetLocalizedCategory(),
                    words,
                    null,
                    row,
                    RemainingCategories,
                    TotalCategoryCount,
                    default
                )
            );
            Log.Info(
                $"[CategoryManager] [BoardModel] Hydrated reveal fired: category='{category}', row={row}, "
                    + $"wordCount={words.Count}, remaining={RemainingCategories}/{TotalCategoryCount}."
            );
        }

        Log.Info(
            $"[CategoryManager] [BoardModel] Hydration complete: fired {found.NormalCategories.Count} CategoryFoundEvent(s) for "
                + $"normal categories, skipped {found.PictureMergeCategories.Count} picture merge(s). "
                + $"Total BoardModel completions: {TotalCompletedCategories}/{TotalCategoryCount}."
        );
    }
}
