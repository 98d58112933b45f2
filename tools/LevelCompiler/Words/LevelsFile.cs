namespace Lexora.LevelCompiler.Words;

/// <summary>A language's <c>levels.json</c>: the number of its levels, and the categories of some of them.</summary>
internal sealed record LevelsFile
{
    /// <summary>Levels of the main game that are shipped.</summary>
    public int Main { get; init; }

    /// <summary>Further levels of the main game, which players download.</summary>
    public int Later { get; init; }

    /// <summary>Levels of the daily challenge.</summary>
    public int Emoji { get; init; }

    /// <summary>The number of levels for each event.</summary>
    public IReadOnlyDictionary<string, int> Season { get; init; } = new Dictionary<string, int>();

    /// <summary>The categories of the first levels.</summary>
    public IReadOnlyList<IReadOnlyList<string>> First { get; init; } = [];

    /// <summary>Word files whose categories have clever rules. Categories with a gap always do.</summary>
    public IReadOnlyList<string> Clever { get; init; } = [];

    /// <summary>The categories of the levels that have a theme.</summary>
    public IReadOnlyList<IReadOnlyList<string>> Themes { get; init; } = [];
}
