namespace Lexora.Managers;

/// <summary>Tracks the categories found in the current level and reveals them on the board.</summary>
public sealed partial class CategoryManager
    : SceneSingleton<CategoryManager>,
        IEventObserver<GridConfiguredEvent>,
        IEventObserver<CategoryFoundEvent>,
        IEventObserver<LevelStartedEvent>,
        IEventObserver<CategoryRevealedEvent>,
        IEventObserver<HomeButtonClickedEvent>
{
    /// <summary>The category strips, indexed by row.</summary>
    public readonly List<WordCategory> wordCategories = [];

    public CategorySharedState sharedState { get; } = new();

    /// <summary>The board's grid, or null before the first level.</summary>
    public GridController? gridController { get; private set; }

    /// <summary>The categories found so far, in the order in which they were found.</summary>
    public List<string> FoundCategories => [.. Board?.CompletedCategories ?? []];

    public int RemainingCategories => Board?.UncompletedCategories.Count ?? 0;

    /// <summary>
    /// Whether the level is won according to the board model. Becomes true before the last reveal animation starts.
    /// </summary>
    public bool AllCategoriesFound => Board is { UncompletedCategories.Count: 0 };

    public int TotalCompletedCategories => Board?.CompletedCategories.Count ?? 0;

    public int TotalCategoryCount => Board?.AllCategories.Count ?? 0;

    private static BoardModel? Board => WordManager.Instance.BoardModel;

    private ColorConfig Colors => ConfigController.ConfigNullChecker(ref field);

    private static AnimationData Timing => AnimationData.Current;

    public bool IsCategoryFound(string category) =>
        Board?.CompletedCategories.Contains(category, StringComparer.OrdinalIgnoreCase) == true;

    public bool IsAnyCategoryFound() => TotalCompletedCategories > 0;

    public bool IsPictureCategoryWord(string word) => Board?.AllPictureCategories.Contains(word) == true;

    /// <summary>Index among the picture categories, or among all categories. -1 if the category is missing.</summary>
    public int GetCategoryIndex(string category, bool isPicture) =>
        (isPicture ? Board?.GetPictureCategoryIndex(category) : Board?.GetCategoryIndex(category)) ?? -1;

    public CategoryColorInfo? GetCategoryColorInfo(string category)
    {
        var isPicture = IsPictureCategoryWord(category);
        return Colors.GetCategoryColorInfo(category, GetCategoryIndex(category, isPicture), isPicture);
    }

    /// <summary>The position of a row's category strip in the grid.</summary>
    public Vector2 GetCategoryPosition(int row) => gridController!.GetCategoryPosition(row);

    public void OnNotify(GridConfiguredEvent configured)
    {
        gridController = configured.gridController;
        sharedState.GridDimensions = (configured.visibleRows, configured.totalColumns);
    }

    public void OnNotify(LevelStartedEvent started) =>
        wordCategories.ForEach(static strip => strip.SkipAnimations(false));

    protected override void OnEnabled() => ResumeReveals();

    protected override void OnDisabled() => reveals.Cancel();
}
