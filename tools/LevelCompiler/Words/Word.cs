namespace Lexora.LevelCompiler.Words;

/// <summary>A word with its emoji, if it has one.</summary>
internal sealed record Word(string Text, string? Emoji)
{
    /// <summary>What it has in common with its plural and its longer form: EGG, EGGS and THE EGGS are one word to a player.</summary>
    public string Root { get; } = RootOf(Text);

    private static string RootOf(string text)
    {
        text = text.Replace('-', ' ');
        text = text.StartsWith("THE ", StringComparison.Ordinal) ? text[4..] : text;
        return text.Length > 3 && text[^1] == 'S' && text[^2] != 'S' ? text[..^1] : text;
    }
}
