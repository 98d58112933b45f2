namespace Lexora.Gameplay.Domain;

/// <summary>The icon tile that replaced a merged row.</summary>
/// <param name="PictureSequenceIndex">Sequence index of the last picture word in the row; -1 if it is unknown.</param>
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
