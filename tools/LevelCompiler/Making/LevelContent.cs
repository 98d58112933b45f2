using Lexora.LevelCompiler.Words;

namespace Lexora.LevelCompiler.Making;

/// <summary>
/// The categories of a level, each with as many words as the grid has columns, and the fact that is shown at its end.
/// </summary>
internal sealed record LevelContent(
    IReadOnlyList<(Category Category, IReadOnlyList<Word> Words)> Categories,
    Fact? Fact
)
{
    /// <summary>The average difficulty of the categories, from 1 to 3.</summary>
    public double Difficulty => Categories.Average(row => row.Category.Difficulty);
}
