/*
 * Reports completions in two groups, since only normal categories still have a row on the board;
 * null lists read as empty.
 */
namespace Lexora.Gameplay.Domain;

/// <summary>The categories that were already completed on a restored board.</summary>
public readonly record struct BoardHydrationResult(
    IReadOnlyList<int> NormalRows,
    IReadOnlyList<string> NormalCategories,
    IReadOnlyList<string> PictureMergeCategories
)
{
    public IReadOnlyList<int> NormalRows
    {
        get => field ?? [];
    } = NormalRows;
    public IReadOnlyList<string> NormalCategories
    {
        get => field ?? [];
    } = NormalCategories;
    public IReadOnlyList<string> PictureMergeCategories
    {
        get => field ?? [];
    } = PictureMergeCategories;

    /// <summary>
    /// Rows aren't added, because each belongs to a normal category: two normal categories and one
    /// merged picture category give 3, not 5.
    /// </summary>
    public int TotalCompletions => NormalCategories.Count + PictureMergeCategories.Count;

    public bool IsEmpty => TotalCompletions == 0;
}
