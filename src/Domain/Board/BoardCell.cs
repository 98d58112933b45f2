namespace Lexora.Gameplay.Domain;

/// <summary>One word on the board: where it is, what it says and what has happened to it.</summary>
/// <param name="GridIndex">Row times columns plus column; from rows times columns on the word waits hidden.</param>
/// <param name="WordText">The word as the level stores it; for an icon tile the name of its picture category.</param>
/// <param name="IsRevealed">Its row completed in place: the word never moves again.</param>
/// <param name="SequenceIndex">The word's place in the level's word list, which names it for its whole life.</param>
/// <param name="PaintColorIndex">The marker colour painted on the word, or -1.</param>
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
