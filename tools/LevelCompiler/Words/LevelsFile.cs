namespace Lexora.LevelCompiler.Words;

/// <summary>What a language's <c>levels.json</c> says: how many levels it has, and the categories of the first ones.</summary>
internal sealed record LevelsFile
{
    public int Main { get; init; }

    /// <summary>Levels of the main game after those: players download them.</summary>
    public int Later { get; init; }

    public int Emoji { get; init; }

    /// <summary>For each event, how many levels it has.</summary>
    public IReadOnlyDictionary<string, int> Season { get; init; } = new Dictionary<string, int>();

    public IReadOnlyList<IReadOnlyList<string>> First { get; init; } = [];

    /// <summary>Word files whose categories have clever rules. Categories with a gap always do.</summary>
    public IReadOnlyList<string> Clever { get; init; } = [];

    /// <summary>The categories of the levels that have one theme.</summary>
    public IReadOnlyList<IReadOnlyList<string>> Themes { get; init; } = [];
}
