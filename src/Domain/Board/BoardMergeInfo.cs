namespace Lexora.Gameplay.Domain;

/// <summary>What a completed row is, before anything moves.</summary>
/// <param name="PictureTileGridIndex">The row's last picture word, or -1.</param>
/// <param name="LastSwappedGridIndex">Where the icon tile of a merge lands.</param>
public readonly record struct BoardMergeInfo(
    bool IsPictureCategoryMerge,
    bool IsNormalCompletion,
    string MergedCategory,
    int CompletedRow,
    int PictureTileGridIndex,
    int LastSwappedGridIndex
)
{
    /// <summary>The answer for a row that did not complete.</summary>
    public static readonly BoardMergeInfo None = new(false, false, "", -1, -1, -1);

    public string MergedCategory
    {
        get => field ?? "";
    } = MergedCategory;
}
