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

    /// <summary>The required categories of the first main game levels, by level.</summary>
    public IReadOnlyList<IReadOnlyList<string>> First { get; init; } = [];

    /// <summary>Word files whose categories have clever rules. Categories with a gap always do.</summary>
    public IReadOnlyList<string> Clever { get; init; } = [];

    /// <summary>The categories of the main game levels with a theme, by level.</summary>
    public IReadOnlyList<IReadOnlyList<string>> Themes { get; init; } = [];
}
