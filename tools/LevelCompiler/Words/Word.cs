namespace Lexora.LevelCompiler.Words;

/// <summary>A word with its emoji, if it has one, and the grammar of its language.</summary>
internal sealed record Word(string Text, string? Emoji, Grammar Grammar)
{
    /// <summary>What it has in common with its other forms.</summary>
    public string Root { get; } = Grammar.RootOf(Text);

    /// <summary>Whether a part of it is too long to be read at a glance on one line.</summary>
    public bool IsLong { get; } = Text.Split(' ', '-').Max(Letters.Count) > Lines.MaxUnbrokenLength;

    /// <summary>Where it breaks into two lines, if its file says so.</summary>
    public int? Break { get; init; }

    /// <summary>Whether its row is never without it, since nobody would know what the others mean.</summary>
    public bool IsKey { get; init; }
}
