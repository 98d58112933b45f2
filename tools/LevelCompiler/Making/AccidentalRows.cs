using Lexora.LevelCompiler.Words;

namespace Lexora.LevelCompiler.Making;

/// <summary>
/// Finds words of several rows of a level that together form another category, which isn't in the level. Nearly every
/// level has four words that could be called brown or round, so only the words that such a category has itself count.
/// </summary>
internal sealed class AccidentalRows(IEnumerable<Category> categories)
{
    /// <summary>
    /// The category's own words that must be in the level. Others that also fit may complete the row.
    /// </summary>
    private const int MinOwnWords = LevelShape.Columns - 1;

    private readonly ILookup<string, Category> holders = categories
        .Where(category => !category.IsPicture && !category.IsGap)
        .SelectMany(
            category => category.Words.Select(word => word.Root).Distinct(),
            (category, root) => (category, root)
        )
        .ToLookup(holder => holder.root, holder => holder.category);

    /// <summary>Returns such a category with its words and their own categories, or null.</summary>
    public (Category Category, IReadOnlyList<(Word Word, Category Owner)> Words)? Find(
        IReadOnlyList<(Category Category, IReadOnlyList<Word> Words)> level
    )
    {
        foreach (
            var (category, own) in level
                .SelectMany(part => part.Words)
                .SelectMany(word => holders[word.Root])
                .CountBy(category => category)
        )
        {
            if (own >= MinOwnWords && level.All(part => part.Category != category))
            {
                var rows = level
                    .Select(part => part.Words.Where(category.Claims).Select(word => (word, part.Category)).ToList())
                    .ToList();
                if (
                    rows.Sum(row => row.Count) >= LevelShape.Columns
                    && rows.Max(row => row.Count) < (own > MinOwnWords ? LevelShape.Columns : MinOwnWords)
                )
                {
                    return (category, [.. rows.SelectMany(row => row)]);
                }
            }
        }

        return null;
    }
}
