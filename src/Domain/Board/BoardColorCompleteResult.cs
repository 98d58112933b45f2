/*
 * Holds either of two outcomes in one value, distinguished by Kind. Gather and Reset each fill the
 * members of their own outcome and give the others neutral values, so readers should check Kind
 * before using the row or the lists. The getters replace null with an empty string or list, so
 * these members can be read even on a default value.
 */
namespace Lexora.Gameplay.Domain;

/// <summary>
/// The result after the player has painted enough words for a full row with one marker color. Either the words were
/// gathered in one row, or their paint was cleared.
/// </summary>
/// <param name="PaintedCellGridIndices">Cells of the words before they were gathered.</param>
/// <param name="Swaps">The swaps that gathered the words, in order.</param>
public readonly record struct BoardColorCompleteResult(
    BoardPaintCompleteKind Kind,
    int MarkerColorIndex,
    string Category,
    string LocalizedCategory,
    int TargetRow,
    IReadOnlyList<int> PaintedCellGridIndices,
    IReadOnlyList<int> PaintedCellSequenceIndices,
    IReadOnlyList<BoardPaintGatherSwap> Swaps,
    IReadOnlyList<int> ClearedCellGridIndices,
    IReadOnlyList<int> ClearedCellSequenceIndices,
    bool IsPictureCategoryGather
)
{
    /// <summary>
    /// A default struct skips the constructor and its initializers, which leaves the backing field
    /// null; the getter covers that case.
    /// </summary>
    public string Category
    {
        get => field ?? "";
    } = Category;
    public string LocalizedCategory
    {
        get => field ?? "";
    } = LocalizedCategory;
    public IReadOnlyList<int> PaintedCellGridIndices
    {
        get => field ?? [];
    } = PaintedCellGridIndices;
    public IReadOnlyList<int> PaintedCellSequenceIndices
    {
        get => field ?? [];
    } = PaintedCellSequenceIndices;
    /// <summary>
    /// The order matters: a later swap may move a word that an earlier one has already moved.
    /// </summary>
    public IReadOnlyList<BoardPaintGatherSwap> Swaps
    {
        get => field ?? [];
    } = Swaps;
    public IReadOnlyList<int> ClearedCellGridIndices
    {
        get => field ?? [];
    } = ClearedCellGridIndices;
    public IReadOnlyList<int> ClearedCellSequenceIndices
    {
        get => field ?? [];
    } = ClearedCellSequenceIndices;

    /// <summary>
    /// Leaves both cleared lists empty, since the words keep their place in this result as painted
    /// cells.
    /// </summary>
    public static BoardColorCompleteResult Gather(
        int markerColorIndex,
        string category,
        string localizedCategory,
        int targetRow,
        IReadOnlyList<int> paintedCellGridIndices,
        IReadOnlyList<int> paintedCellSequenceIndices,
        IReadOnlyList<BoardPaintGatherSwap> swaps,
        bool isPictureCategoryGather
    ) =>
        new(
            BoardPaintCompleteKind.Gather,
            markerColorIndex,
            category,
            localizedCategory,
            targetRow,
            paintedCellGridIndices,
            paintedCellSequenceIndices,
            swaps,
            [],
            [],
            isPictureCategoryGather
        );

    /// <summary>
    /// No row is involved, so TargetRow is -1, which can't be mistaken for row 0. The category
    /// names and the gather lists are empty, and only the marker color and the cleared cells carry
    /// information.
    /// </summary>
    public static BoardColorCompleteResult Reset(
        int markerColorIndex,
        IReadOnlyList<int> clearedCellGridIndices,
        IReadOnlyList<int> clearedCellSequenceIndices
    ) =>
        new(
            BoardPaintCompleteKind.Reset,
            markerColorIndex,
            "",
            "",
            -1,
            [],
            [],
            [],
            clearedCellGridIndices,
            clearedCellSequenceIndices,
            false
        );
}
