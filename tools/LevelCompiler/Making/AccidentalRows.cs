using Lexora.LevelCompiler.Words;

namespace Lexora.LevelCompiler.Making;

/// <summary>
/// Finds rows that nobody has meant: words of several categories of a level that also make up one which isn't there. Nearly every level has
/// four words that could be called brown or round. What people see are the words that such a category itself has.
/// </summary>
internal sealed class AccidentalRows(IEnumerable<Category> categories)
{
    /// <summary>So many of its own words must be there, and others that also fit may complete them.</summary>
    private const int MinOwnWords = LevelShape.Columns - 1;

    private readonly ILookup<string, Category> holders = categories
        .Where(category => !category.IsPicture && !category.IsGap)
        .SelectMany(
            category => category.Words.Select(word => word.Root).Distinct(),
            (category, root) => (category, root)
        )
        .ToLookup(holder => holder.root, holder => holder.category);

    /// <summary>The category that a level has by chance, and the words that make it up with the categories they are meant for, or nothing.</summary>
    public (Category Category, IReadOnlyList<(Word Word, Category Owner)> Words)? In(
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
