using Lexora.LevelCompiler.Words;

namespace Lexora.LevelCompiler.Making;

/// <summary>
/// Finds words from several rows of a level that together form another category, which isn't in the level. Most of
/// these words must belong to the category itself, not just to its "also fits" list. Otherwise nearly every level would
/// be reported, because four of its words fit a broad category such as round things.
/// </summary>
internal sealed class AccidentalRows(IEnumerable<Category> categories)
{
    /// <summary>
    /// At least this many of the words must be listed in the category itself. The others only have to fit it.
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
