namespace Lexora.LevelCompiler.Words;

/// <summary>A word, with its emoji if it has one.</summary>
internal sealed record Word(string Text, string? Emoji, Grammar Grammar)
{
    /// <summary>The root of the word, which is the same for all its forms, such as singular and plural.</summary>
    public string Root { get; } = Grammar.RootOf(Text);

    /// <summary>Whether any part of the word is too long for a single line.</summary>
    public bool IsLong { get; } = Text.Split(' ', '-').Max(Letters.Count) > Lines.MaxUnbrokenLength;

    /// <summary>The index at which the word breaks into two lines, if its file specifies one.</summary>
    public int? Break { get; init; }

    /// <summary>
    /// Whether every row of the category has this word, because players couldn't understand the other words without it.
    /// </summary>
    public bool IsKey { get; init; }

    /// <summary>
    /// Whether another text is the same word with an ending or an article, as in MOON, MOONS and THE MOON. Different
    /// words can have the same root, such as the German RUDER and RÜDE.
    /// </summary>
    public bool IsFormOf(Word other) =>
        Root == other.Root
        && (Text.Contains(other.Text, StringComparison.Ordinal) || other.Text.Contains(Text, StringComparison.Ordinal));
}
