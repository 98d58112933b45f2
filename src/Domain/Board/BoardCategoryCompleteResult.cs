namespace Lexora.Gameplay.Domain;

/// <summary>A completed category.</summary>
/// <param name="CompletedCellGridIndices">The row's cells in column order, as they were before any merge.</param>
/// <param name="Merge">The changes made by a picture merge, or null for any other category.</param>
/// <param name="CompletedCategories">The board's completed categories, this one last.</param>
/// <param name="WasAllWordsAvailableOnStart">
/// Whether all words of the category were visible when the level started.
/// </param>
/// <param name="CompletedWordsCount">Number of words in all completed categories, including this one.</param>
public readonly record struct BoardCategoryCompleteResult(
    BoardCategoryCompleteKind Kind,
    int CompletedRow,
    string Category,
    string LocalizedCategory,
    int LastSwappedGridIndex,
    IReadOnlyList<int> CompletedCellGridIndices,
    BoardMergeResult? Merge,
    IReadOnlyList<string> CompletedCategories,
    IReadOnlyList<string> RemainingCategories,
    bool WasAllWordsAvailableOnStart,
    int CompletedWordsCount
)
{
    public string Category
    {
        get => field ?? "";
    } = Category;
    public string LocalizedCategory
    {
        get => field ?? "";
    } = LocalizedCategory;
    public IReadOnlyList<int> CompletedCellGridIndices
    {
        get => field ?? [];
    } = CompletedCellGridIndices;
    public IReadOnlyList<string> CompletedCategories
    {
        get => field ?? [];
    } = CompletedCategories;
    public IReadOnlyList<string> RemainingCategories
    {
        get => field ?? [];
    } = RemainingCategories;

    public static BoardCategoryCompleteResult Normal(
        int completedRow,
        string category,
        string localizedCategory,
        int lastSwappedGridIndex,
        IReadOnlyList<int> completedCellGridIndices,
        IReadOnlyList<string> completedCategories,
        IReadOnlyList<string> remainingCategories,
        bool wasAllWordsAvailableOnStart,
        int completedWordsCount
    ) =>
        new(
            BoardCategoryCompleteKind.NormalCategory,
            completedRow,
            category,
            localizedCategory,
            lastSwappedGridIndex,
            completedCellGridIndices,
            null,
            completedCategories,
            remainingCategories,
            wasAllWordsAvailableOnStart,
            completedWordsCount
        );

    public static BoardCategoryCompleteResult Picture(
        int completedRow,
        string category,
        string localizedCategory,
        int lastSwappedGridIndex,
        IReadOnlyList<int> completedCellGridIndices,
        BoardMergeResult merge,
        IReadOnlyList<string> completedCategories,
        IReadOnlyList<string> remainingCategories,
        bool wasAllWordsAvailableOnStart,
        int completedWordsCount
    ) =>
        new(
            BoardCategoryCompleteKind.PictureMerge,
            completedRow,
            category,
            localizedCategory,
            lastSwappedGridIndex,
            completedCellGridIndices,
            merge,
            completedCategories,
            remainingCategories,
            wasAllWordsAvailableOnStart,
            completedWordsCount
        );
}
