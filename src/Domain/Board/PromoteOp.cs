namespace Lexora.Gameplay.Domain;

/// <summary>A hidden word that moved into the visible grid.</summary>
public readonly record struct PromoteOp(int SequenceIndex, int ToGridIndex, string WordText, string Category)
{
    public string WordText
    {
        get => field ?? "";
    } = WordText;
    public string Category
    {
        get => field ?? "";
    } = Category;
}
