using Lexora.Gameplay.Models;
using Lexora.LevelCompiler.Words;

namespace Lexora.LevelCompiler.Checking;

/// <summary>Finds rows of an event whose category was also in the previous event, a month before.</summary>
/// <param name="pack">The levels of the event.</param>
/// <param name="previous">The levels of the event before it in the calendar.</param>
internal sealed class EventReturns(Pack pack, Pack previous)
{
    /// <summary>The maximum share of rows with a category of the previous event, from 0 to 1.</summary>
    public const double MaxShare = 0.15;

    /// <summary>The maximum number of words that such a row has in common with the previous event.</summary>
    public const int MaxCommonWords = 1;

    /// <summary>The returning categories, each with its level and the words that it already had.</summary>
    public IReadOnlyList<(Category Category, int Level, IReadOnlyList<string> CommonWords)> Rows { get; } =
        FindRows(pack, previous);

    /// <summary>The share of all rows whose category was in the previous event, from 0 to 1.</summary>
    public double Share => (double)Rows.Count / Math.Max(1, pack.Levels.Sum(level => level.themeCount));

    private static List<(Category, int, IReadOnlyList<string>)> FindRows(Pack pack, Pack previous)
    {
        var categories = pack.Language.Categories.ToDictionary(category => category.Name);
        var before = previous
            .Levels.SelectMany(level => level.GetWords())
            .ToLookup(word => word.GetCategoryText(), word => word.GetWordText());
        return
        [
            .. pack.Levels.SelectMany(
                level => level.GetUniqueCategories().Where(before.Contains),
                (level, name) => (categories[name], level.levelNumber, FindCommonWords(level, name))
            ),
        ];

        IReadOnlyList<string> FindCommonWords(Level level, string name) =>
            [.. level.GetCellsByCategory(name).Select(word => word.GetWordText()).Intersect(before[name])];
    }
}
