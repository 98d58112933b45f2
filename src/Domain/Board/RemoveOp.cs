namespace Lexora.Gameplay.Domain;

/// <summary>A word that a picture merge took off the board.</summary>
public readonly record struct RemoveOp(int SequenceIndex, int FromGridIndex, string WordText, string Category)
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
