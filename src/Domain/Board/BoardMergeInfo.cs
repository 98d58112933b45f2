namespace Lexora.Gameplay.Domain;

/// <summary>A completed row, as it is before a merge moves any words.</summary>
/// <param name="PictureTileGridIndex">Cell of the row's last picture word, or -1.</param>
/// <param name="LastSwappedGridIndex">The cell in which a merge places the icon tile.</param>
public readonly record struct BoardMergeInfo(
    bool IsPictureCategoryMerge,
    bool IsNormalCompletion,
    string MergedCategory,
    int CompletedRow,
    int PictureTileGridIndex,
    int LastSwappedGridIndex
)
{
    /// <summary>The value for a row that isn't complete.</summary>
    public static readonly BoardMergeInfo None = new(false, false, "", -1, -1, -1);

    public string MergedCategory
    {
        get => field ?? "";
    } = MergedCategory;
}
