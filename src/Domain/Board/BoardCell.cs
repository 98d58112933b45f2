namespace Lexora.Gameplay.Domain;

/// <summary>A word on the board, with its position and state.</summary>
/// <param name="GridIndex">
/// Row times number of columns, plus column. Hidden words have indexes beyond the visible grid.
/// </param>
/// <param name="WordText">The word as stored in the level. For an icon tile, the name of its picture category.</param>
/// <param name="IsRevealed">Whether the word is in a completed row. Such a word never moves again.</param>
/// <param name="SequenceIndex">Index in the level's word list, which identifies the word permanently.</param>
/// <param name="PaintColorIndex">Index of the marker color painted on the word, or -1.</param>
public readonly record struct BoardCell(
    int GridIndex,
    string WordText,
    string LocalizedWordText,
    string Category,
    string LocalizedCategory,
    bool IsRevealed,
    bool IsHidden,
    bool IsPictureCategory,
    bool IsExtraCategory,
    int SequenceIndex,
    int PaintColorIndex
)
{
    public string WordText
    {
        get => field ?? "";
        init;
    } = WordText ?? "";
    public string LocalizedWordText
    {
        get => field ?? "";
        init;
    } = LocalizedWordText ?? "";
    public string Category
    {
        get => field ?? "";
        init;
    } = Category ?? "";
    public string LocalizedCategory
    {
        get => field ?? "";
        init;
    } = LocalizedCategory ?? "";

    public BoardCell WithGridIndex(int newGridIndex) => this with { GridIndex = newGridIndex };

    public BoardCell WithRevealed(bool revealed) => this with { IsRevealed = revealed };

    public BoardCell WithHidden(bool hidden) => this with { IsHidden = hidden };

    public BoardCell WithPaint(int paintColorIndex) => this with { PaintColorIndex = paintColorIndex };
}
