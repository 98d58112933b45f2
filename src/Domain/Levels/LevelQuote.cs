namespace Lexora.Gameplay.Models;

/// <summary>A quote shown with a level, and who said it.</summary>
public class LevelQuote
{
    public string? q = "";
    public string? a = "";

    public LevelQuote() { }

    public LevelQuote(string quote, string author) => (q, a) = (quote, author);

    public string GetText() => q ?? "";

    public string GetAuthor() => a ?? "";
}
