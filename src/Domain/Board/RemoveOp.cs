namespace Lexora.Gameplay.Domain;

/// <summary>A word that was removed from the board by a picture merge.</summary>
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
