using Lexora.LevelCompiler.Words;

namespace Lexora.LevelCompiler.Checking;

/// <summary>
/// Finds rows that even a child sorts at once, such as four fruits: everybody knows the category, it has no clever rule,
/// none of its words could be in another row, and none is hidden in a picture. Late hard levels shouldn't have such rows.
/// </summary>
internal static class ObviousRows
{
    public static IEnumerable<Category> FindAll(IReadOnlyList<(Category Category, IReadOnlyList<Word> Words)> rows)
    {
        var misleading = MisleadingWords.FindAll(rows).SelectMany(pair => new[] { pair.Owner, pair.Lure }).ToHashSet();
        var pictures = rows.Select(row => row.Category)
            .Where(category => category.IsPicture)
            .Select(picture => picture.Name);
        return rows.Where(row =>
                row.Category.IsObvious
                && !misleading.Contains(row.Category)
                && !row.Words.Select(word => word.Text).Intersect(pictures).Any()
            )
            .Select(row => row.Category);
    }
}
