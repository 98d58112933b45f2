using Lexora.LevelCompiler.Words;

namespace Lexora.LevelCompiler.Making;

/// <summary>
/// Finds words from several rows of a level that together form another category, which isn't in the level. Nearly every
/// level has four words that fit a broad category, such as brown or round things. So most of the words must be the
/// category's own, not just listed under "also fits".
/// </summary>
internal sealed class AccidentalRows(IEnumerable<Category> categories)
{
    /// <summary>
    /// The minimum number of the category's own words in the level. Words that only fit the category may complete the
    /// row.
    /// </summary>
    private const int MinOwnWords = LevelShape.Columns - 1;

    private readonly ILookup<string, Category> holders = categories
        .Where(category => !category.IsPicture && !category.IsGap)
        .SelectMany(
            category => category.Words.Select(word => word.Root).Distinct(),
            (category, root) => (category, root)
        )
        .ToLookup(holder => holder.root, holder => holder.category);

    /// <summary>
    /// Returns a category that isn't in the level but could be formed from its words, with these words and their actual
    /// categories. Returns null if there is none.
    /// </summary>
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
