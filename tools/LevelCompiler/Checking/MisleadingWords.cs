using Lexora.Gameplay.Models;
using Lexora.LevelCompiler.Words;

namespace Lexora.LevelCompiler.Checking;

/// <summary>Finds the words of a level that fit two of its rows.</summary>
internal static class MisleadingWords
{
    /// <summary>
    /// Finds words that also fit another category of the level. Returns each word with the category to which it belongs
    /// and the other one that it fits. Picture categories don't count.
    /// </summary>
    public static IEnumerable<(Word Word, Category Owner, Category Lure)> FindAll(
        IReadOnlyList<(Category Category, IReadOnlyList<Word> Words)> rows
    ) =>
        from owner in rows
        where !owner.Category.IsPicture
        from word in owner.Words
        from lure in rows
        where lure.Category != owner.Category && !lure.Category.IsPicture && lure.Category.CanLure(word)
        select (word, owner.Category, lure.Category);

    public static IEnumerable<(Word Word, Category Owner, Category Lure)> FindAll(
        Level level,
        IReadOnlyDictionary<string, Category> categories
    ) => FindAll(GetRows(level, categories));

    /// <summary>The categories of a level with their words.</summary>
    public static List<(Category Category, IReadOnlyList<Word> Words)> GetRows(
        Level level,
        IReadOnlyDictionary<string, Category> categories
    ) =>
        level
            .GetUniqueCategories()
            .ConvertAll(name =>
                (
                    categories[name],
                    (IReadOnlyList<Word>)
                        [.. level.GetCellsByCategory(name).Select(cell => categories[name].Find(cell.GetWordText())!)]
                )
            );
}
