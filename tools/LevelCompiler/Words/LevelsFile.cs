namespace Lexora.LevelCompiler.Words;

/// <summary>A language's <c>levels.json</c>: the number of its levels, and the categories of some of them.</summary>
internal sealed record LevelsFile
{
    /// <summary>The number of main game levels that are shipped with the game.</summary>
    public int Main { get; init; }

    /// <summary>The number of additional main game levels, which players download.</summary>
    public int Later { get; init; }

    /// <summary>The number of daily challenge levels, which are of the type "emoji".</summary>
    public int Emoji { get; init; }

    /// <summary>The number of levels for each event.</summary>
    public IReadOnlyDictionary<string, int> Season { get; init; } = new Dictionary<string, int>();

    /// <summary>The required categories of the first levels of the main game, starting with level 1.</summary>
    public IReadOnlyList<IReadOnlyList<string>> First { get; init; } = [];

    /// <summary>
    /// The names of the word files whose categories have a clever rule, such as a play on letters. Categories with a
    /// gap in their name, such as ___ CHAIR, always count as clever.
    /// </summary>
    public IReadOnlyList<string> Clever { get; init; } = [];

    /// <summary>
    /// The names of the word files whose categories players remember for a long time, such as jokes, riddles and plays
    /// on letters. These categories aren't used as often as others.
    /// </summary>
    public IReadOnlyList<string> Memorable { get; init; } = [];

    /// <summary>The categories of the levels that have a theme: level 25, 50, 75 and so on of the main game.</summary>
    public IReadOnlyList<IReadOnlyList<string>> Themes { get; init; } = [];
}
