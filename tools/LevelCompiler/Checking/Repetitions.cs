using Lexora.Gameplay.Models;
using Lexora.LevelCompiler.Making;

namespace Lexora.LevelCompiler.Checking;

/// <summary>Finds categories and words that return while players still remember them.</summary>
internal sealed class Repetitions
{
    /// <summary>The maximum number of rows whose category was in an earlier level of the same event.</summary>
    private const int MaxReturnsInEvent = 8;

    private readonly Collection collection;

    public Repetitions(Pack pack)
    {
        collection = pack.Collection;
        var categories = pack.Language.Categories.ToDictionary(category => category.Name);
        var getRest = collection.GetRest(pack.Language);
        EarlyReturns =
        [
            .. FindReturns(pack.Levels, level => level.GetUniqueCategories())
                .Where(use => use.Level - use.LastLevel < getRest(categories[use.Item])),
        ];
        SameRows = FindReturns(pack.Levels, level =>
            level.GetUniqueCategories().Select(category => $"{category} = {GetWords(level, category)}")
        );
        SameMisleadingWords = FindReturns(pack.Levels, level =>
            MisleadingWords.FindAll(level, categories).Select(pair => $"{pair.Word.Text} in {pair.Lure.Name}")
        );
    }

    /// <summary>Categories that return before their rest is over.</summary>
    public IReadOnlyList<(string Item, int LastLevel, int Level)> EarlyReturns { get; }

    /// <summary>Rows with the same words as in an earlier level.</summary>
    public IReadOnlyList<(string Item, int LastLevel, int Level)> SameRows { get; }

    /// <summary>Words that seem to fit the same category as in an earlier level.</summary>
    public IReadOnlyList<(string Item, int LastLevel, int Level)> SameMisleadingWords { get; }

    /// <summary>Describes the repetitions that aren't allowed.</summary>
    public IEnumerable<string> FindViolations()
    {
        if (collection.Event != null)
        {
            foreach (var (category, last, level) in EarlyReturns.Where(use => IsWithin(EventRows.MinDistance, use)))
            {
                yield return DescribeReturn(category, last, level);
            }

            if (EarlyReturns.Count > MaxReturnsInEvent)
            {
                yield return $"{EarlyReturns.Count} rows have a category of an earlier level, more than {MaxReturnsInEvent}";
            }
        }
        else
        {
            foreach (var (category, last, level) in EarlyReturns.Where(use => IsWithin(collection.MinRest, use)))
            {
                yield return DescribeReturn(category, last, level);
            }

            foreach (var (row, last, level) in SameRows)
            {
                yield return $"level {level} has the same row as level {last}: {row}";
            }
        }

        if (collection == Collection.Main)
        {
            foreach (var (word, last, level) in SameMisleadingWords)
            {
                yield return $"level {level} misleads players in the same way as level {last}: {word}";
            }
        }

        static bool IsWithin(int distance, (string Item, int LastLevel, int Level) use) =>
            use.Level - use.LastLevel < distance;

        static string DescribeReturn(string category, int last, int level) =>
            $"level {level} has {category} again, only {level - last} levels later";
    }

    private static string GetWords(Level level, string category) =>
        string.Join(
            ", ",
            level.GetCellsByCategory(category).Select(cell => cell.GetWordText()).Order(StringComparer.Ordinal)
        );

    /// <summary>Returns everything that is in several levels, with the previous level each time that it returns.</summary>
    private static List<(string Item, int LastLevel, int Level)> FindReturns(
        IEnumerable<Level> levels,
        Func<Level, IEnumerable<string>> getItems
    ) =>
        [
            .. levels
                .SelectMany(getItems, (level, item) => (level.levelNumber, item))
                .GroupBy(use => use.item, use => use.levelNumber)
                .SelectMany(uses => uses.Zip(uses.Skip(1), (last, level) => (uses.Key, last, level)))
                .OrderBy(use => use.level),
        ];
}
