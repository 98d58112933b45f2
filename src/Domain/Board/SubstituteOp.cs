namespace Lexora.Gameplay.Domain;

/// <summary>The icon tile that replaced a merged row.</summary>
/// <param name="PictureSequenceIndex">The last picture word of the row, or -1.</param>
public readonly record struct SubstituteOp(
    int PictureSequenceIndex,
    int ReplacementSequenceIndex,
    int GridIndex,
    string ReplacementWordText,
    string ReplacementCategory
)
{
    public string ReplacementWordText
    {
        get => field ?? "";
    } = ReplacementWordText;
    public string ReplacementCategory
    {
        get => field ?? "";
    } = ReplacementCategory;
}
