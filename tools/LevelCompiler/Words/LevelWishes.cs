namespace Lexora.LevelCompiler.Words;

/// <summary>What a language's <c>levels.json</c> says: how many levels it has, and the categories of the first ones.</summary>
internal sealed record LevelWishes
{
    public int Main { get; init; }

    /// <summary>Levels of the main game after those: players download them.</summary>
    public int Later { get; init; }

    public int Emoji { get; init; }

    public int Season { get; init; }

    public IReadOnlyList<IReadOnlyList<string>> First { get; init; } = [];
}
