namespace Lexora.Gameplay.Models;

/// <summary>A quote that is shown after a level is completed, and its author.</summary>
public class LevelQuote
{
    public string? q = "";
    public string? a = "";

    public LevelQuote() { }

    public LevelQuote(string quote, string author) => (q, a) = (quote, author);

    public string GetText() => q ?? "";

    public string GetAuthor() => a ?? "";
}
