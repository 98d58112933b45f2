/*
 * Builds a plain-text summary of one pack: its content, misleading words, closeness of related
 * categories, repetitions, and tables of difficulty and win rates. ToString is the way in; it
 * collects lines from the Describe methods in a fixed order and joins them with an indent. Two
 * lookups filled at construction, categories by name and moves needed by level, are shared by
 * these methods. The other figures are worked out again on each call, including the simulated
 * plays, so a call can be expensive.
 */
using System.Globalization;
using Lexora.Gameplay.Models;
using Lexora.LevelCompiler.Checking;
using Lexora.LevelCompiler.Making;
using Lexora.LevelCompiler.Playing;
using Lexora.LevelCompiler.Words;

namespace Lexora.LevelCompiler;

/// <summary>Describes the levels of a pack for the person who edits the words.</summary>
/// <param name="all">All packs of the same language, in their order.</param>
internal sealed class Report(Pack pack, IReadOnlyList<Pack> all)
{
    /// <summary>
    /// The upper limit for the columns of the progress table; rounding in DescribeProgress can give
    /// fewer.
    /// </summary>
    private const int Columns = 10;

    /// <summary>The maximum number of examples for each problem.</summary>
    private const int MaxExamples = 3;

    /// <summary>The number of levels that each column of the win rates covers.</summary>
    private const int LevelsPerWinRate = 50;

    /// <summary>How often each level is played to find out how many players win it.</summary>
    private const int Plays = 100;

    /// <summary>The last level for which the report estimates the earned and spent coins.</summary>
    private const int CoinLevel = 100;

    /// <summary>
    /// Levels refer to categories by name, and this turns a name into its Category. Names must be
    /// unique within the language, because ToDictionary throws on a duplicate key, and a lookup
    /// throws if a level uses a name that the language lacks.
    /// </summary>
    private readonly Dictionary<string, Category> categories = pack.Language.Categories.ToDictionary(category =>
        category.Name
    );
    /// <summary>
    /// Solves the levels in parallel while the report is constructed. The order of results doesn't
    /// matter, since they are looked up by level. A level for which the solver returns null is
    /// stored as 0.
    /// </summary>
    private readonly Dictionary<Level, int> movesNeeded = pack
        .Levels.AsParallel()
        .Select(level => (level, Solver.Moves(level, 0) ?? 0))
        .ToDictionary();

    /// <summary>
    /// An empty pack gets only the heading, because the methods below divide by the number of
    /// levels or take averages, which needs at least one level.
    /// </summary>
    public override string ToString() =>
        pack.Levels.Count == 0
            ? $"{pack.Name}: {pack.Size}"
            : string.Join(
                "\n  ",
                [
                    $"{pack.Name}: {pack.Size}",
                    DescribeContent(),
                    .. DescribeMisleadingWords(),
                    DescribeCleverRows(),
                    DescribeRelatedCategories(),
                    DescribeRepetitions(),
                    .. DescribeReturnsFromPreviousEvent(),
                    DescribeNames(),
                    .. DescribeProgress(),
                    .. DescribeWinRates(),
                ]
            );

    private string DescribeContent()
    {
        // A category counts once, however many levels use it.
        var used = pack.Levels.SelectMany(level => level.GetUniqueCategories()).Distinct().Count();
        // Words are compared by their text, so a word that appears in two categories or levels
        // counts once.
        var words = pack
            .Levels.SelectMany(level => level.GetWords(), (_, word) => word.GetWordText())
            .Distinct()
            .Count();
        // These kinds overlap: a hard level with glue is counted under both, so the numbers
        // needn't add up to the size of the pack.
        return $"{used} categories with {words} words; levels: {Count("hard", IsHard)}, {Count("color", IsColor)}, "
            + $"{Count("with pictures", level => level.GetPictureCategories().Count > 0)}, "
            + $"{Count("with glue", level => level.HasGluedGroups())}, "
            + $"{Count("with planks", level => level.HasScrewdriverLayout())}, "
            + $"{Count("with a fact", level => level.QuoteText != "")}";

        string Count(string kind, Func<Level, bool> condition) => $"{pack.Levels.Count(condition)} {kind}";
    }

    private static bool IsHard(Level level) => level.levelDifficulty == "hard";

    private static bool IsColor(Level level) => level.type == "color";

    /// <summary>The levels that may have misleading words: all except the first ones of the main game.</summary>
    private IEnumerable<Level> LaterLevels =>
        pack.Levels.Where(level => pack.Collection != Collection.Main || level.levelNumber > LevelPlan.GentleUpTo);

    private IEnumerable<string> DescribeMisleadingWords()
    {
        // Hard and other levels get a line each. A kind without levels forms no group, so the
        // division and the average below always have at least one value.
        foreach (var kind in LaterLevels.GroupBy(IsHard))
        {
            var words = kind.Select(CountMisleadingWords).ToList();
            // With counts of 0, 2 and 1, this gives 67 % of the levels and 1.0 per level.
            yield return FormattableString.Invariant(
                $"misleading words on {100.0 * words.Count(count => count > 0) / words.Count:0} % of the {(kind.Key ? "hard" : "ordinary")} levels, {words.Average():0.0} per level"
            );
        }

        // Pairs the planned shapes with the levels by position, so both must be in the same order;
        // Zip stops at the shorter one. Unlike the percentages above, this also checks the first
        // levels of the main game. A level 12 with one misleading word where two are planned
        // appears as "12 (1 of 2)".
        var few = pack
            .Collection.Plan(pack.Language.Requests)
            .Zip(pack.Levels, (shape, level) => (shape.MinMisleadingWords, level, Count: CountMisleadingWords(level)))
            .Where(level => level.Count < level.MinMisleadingWords)
            .Select(level => $"{level.level.levelNumber} ({level.Count} of {level.MinMisleadingWords})")
            .ToList();
        if (few.Count > 0)
        {
            yield return $"  levels with too few: {string.Join(", ", few)}";
        }
    }

    private int CountMisleadingWords(Level level) => MisleadingWords.FindAll(level, categories).Count();

    private string DescribeCleverRows()
    {
        // One flag per level, in pack order, which the count of successive levels below relies on.
        var levels = LaterLevels
            .Select(level => level.GetUniqueCategories().Exists(name => categories[name].IsClever))
            .ToList();
        return $"clever rows on {100 * levels.Count(has => has) / levels.Count} % of the levels, up to {CountInARow(levels, false)} in a row without one";
    }

    /// <summary>
    /// Returns the length of the longest unbroken run of a value, or 0 if it doesn't occur. For
    /// true, false, false, true, false and the value false, the result is 2.
    /// </summary>
    private static int CountInARow(IEnumerable<bool> values, bool value)
    {
        var longest = 0;
        var current = 0;
        foreach (var each in values)
        {
            // Any other value ends the run, so counting starts again from 0.
            current = each == value ? current + 1 : 0;
            longest = Math.Max(longest, current);
        }

        return longest;
    }

    /// <summary>Describes how many levels are between related categories.</summary>
    private string DescribeRelatedCategories()
    {
        var uses = pack
            .Levels.Select(level => level.GetUniqueCategories().ConvertAll(name => categories[name]))
            .ToList();
        // Compares each level only with the RelatedDistance - 1 levels after it, so a pair of
        // levels is seen once and the distance is at least 1. The numbers in the text are
        // positions in the pack counted from 1, not level numbers.
        var pairs = (
            from one in uses.Index()
            from next in uses.Index().Skip(one.Index + 1).Take(CategoryPicker.RelatedDistance - 1)
            from category in one.Item
            let related = pack.Language.Index.FindRelated(category)
            from other in next.Item
            where other != category && related.Contains(other)
            select (
                Distance: next.Index - one.Index,
                Text: $"{category.Name} ({one.Index + 1}) and {other.Name} ({next.Index + 1})"
            )
        ).ToList();
        // Without pairs, distances 1 to RelatedDistance - 1 are ruled out, which is why the text
        // can say "at least".
        return pairs.Count == 0
            ? $"related categories are at least {CategoryPicker.RelatedDistance} levels apart"
            : $"related categories are only {pairs.Min(pair => pair.Distance)} to {pairs.Max(pair => pair.Distance)} levels apart in {pairs.Count} cases: {Examples(pairs.Select(pair => pair.Text))}";
    }

    private string DescribeRepetitions()
    {
        var repetitions = new Repetitions(pack);
        return $"categories that return too early: {Describe(repetitions.EarlyReturns)}; with too few new words: {CountRepeatedWords()}; "
            + $"with the same words: {repetitions.SameRows.Count}; misleading words that return: {repetitions.SameMisleadingWords.Count}";

        // The gap is the difference between the two levels: a return in 20 after 12 counts as 8.
        // Min throws on an empty list, so that case is answered first.
        static string Describe(IReadOnlyList<(string Item, int LastLevel, int Level)> uses) =>
            uses.Count == 0
                ? "0"
                : $"{uses.Count}, after at least {uses.Min(use => use.Level - use.LastLevel)} levels ({Examples(uses.Select(use => $"{use.Item} in {use.LastLevel} and {use.Level}"))})";
    }

    /// <summary>
    /// Gives no line if none of the packs belongs to the previous event's collection.
    /// </summary>
    private IEnumerable<string> DescribeReturnsFromPreviousEvent() =>
        all.Where(other => other.Collection == pack.Collection.PreviousEvent)
            .Select(previous => (previous.Collection, Returns: new EventReturns(pack, previous)))
            .Select(found =>
                $"rows with a category of {found.Collection.Folder}: {100 * found.Returns.Share:0} %, "
                + $"with more than {EventReturns.MaxCommonWords} of the same words: {found.Returns.Rows.Count(row => row.CommonWords.Count > EventReturns.MaxCommonWords)}"
            );

    /// <summary>The first of several texts.</summary>
    private static string Examples(IEnumerable<string> texts) =>
        string.Join(", ", texts.Take(MaxExamples)) + (texts.Skip(MaxExamples).Any() ? ", ..." : "");

    private string DescribeNames() =>
        $"names that start alike are on up to {GetMaxShare(trait => trait != CategoryTrait.Gap && trait != CategoryTrait.Guess)} % of the levels, gaps on {GetMaxShare(trait => trait == CategoryTrait.Gap)} %";

    /// <summary>
    /// Counts how often a category is used again with mostly the same words as the last time. In an event, the last
    /// time can be in an earlier set of levels.
    /// </summary>
    private int CountRepeatedWords()
    {
        // Maps a category's name to the words of its latest use, so a row is compared with that
        // use only and not with older ones.
        var last = new Dictionary<string, List<string>>();
        var repeated = 0;
        // Join keeps the calendar's order and drops collections without a pack, so earlier sets of
        // the event are read before this one.
        var packs =
            pack.Collection.Event == null
                ? [pack]
                : Collection
                    .Calendar.Where(other => other.Event == pack.Collection.Event)
                    .Join(all, collection => collection, other => other.Collection, (_, other) => other);
        foreach (var other in packs)
        {
            foreach (
                var row in other.Levels.SelectMany(level => level.GetWords().GroupBy(word => word.GetCategoryText()))
            )
            {
                var words = row.Select(word => word.GetWordText()).ToList();
                // Earlier packs only fill the dictionary; repetitions are counted in this pack
                // alone. If a row has A, B, C, D and the last one had A, B, C, E, only D is new,
                // so the row counts when at least two new words are required.
                if (
                    other == pack
                    && last.TryGetValue(row.Key, out var before)
                    && words.Except(before).Count() < CategoryPicker.GetMinNewWords(categories[row.Key], false)
                )
                {
                    repeated++;
                }

                // Must come after the comparison, or the row would be compared with itself.
                last[row.Key] = words;
            }

            // Later sets can't change the count, so the loop ends here.
            if (other == pack)
            {
                break;
            }
        }

        return repeated;
    }

    /// <summary>
    /// Returns the share of levels for the single most frequent trait, not for all matching traits
    /// together. Distinct lets a trait count once per level. A trait on 7 of 60 levels gives 11, as
    /// the integer division drops the fraction; without matching traits the result is 0.
    /// </summary>
    private int GetMaxShare(Func<CategoryTrait, bool> condition) =>
        pack
            .Levels.SelectMany(level =>
                level.GetUniqueCategories().SelectMany(name => categories[name].Traits).Where(condition).Distinct()
            )
            .CountBy(trait => trait)
            .Select(uses => 100 * uses.Value / pack.Levels.Count)
            .DefaultIfEmpty()
            .Max();

    /// <summary>
    /// Describes how moves, words and difficulty change from the first levels to the last, as a table.
    /// </summary>
    private IEnumerable<string> DescribeProgress()
    {
        // Rounds the chunk size up so that there are never more than Columns chunks: 95 levels
        // give 10 chunks, the last with 5 levels, while 25 levels give chunks of 3 and thus 9
        // columns.
        var steps = pack.Levels.Chunk((pack.Levels.Count + Columns - 1) / Columns).ToList();
        return
        [
            Row("up to level", "0", _ => true, level => level.levelNumber, Enumerable.Max),
            Row("moves needed", "0.0", level => !IsColor(level), level => movesNeeded[level], Enumerable.Average),
            Row(
                "moves given per move",
                "0.00",
                level => !IsHard(level) && !IsColor(level),
                GetRatio,
                Enumerable.Average
            ),
            Row("  on hard levels", "0.00", IsHard, GetRatio, Enumerable.Average),
            Row("  on color levels", "0.00", IsColor, GetRatio, Enumerable.Average),
            Row("words in play", "0.0", _ => true, level => level.GetWords().Count, Enumerable.Average),
            Row(
                "difficulty of words",
                "0.0",
                _ => true,
                level => level.GetUniqueCategories().Average(name => categories[name].Difficulty),
                Enumerable.Average
            ),
        ];

        // The cast keeps the fraction: 30 moves given for 24 needed are 1.25.
        double GetRatio(Level level) => (double)level.energy / movesNeeded[level];

        // Fixed widths of 22 and 6 characters keep the columns aligned across rows. A chunk
        // without counted levels shows a dash, because Average and Max throw on an empty sequence.
        string Row(
            string name,
            string format,
            Func<Level, bool> isCounted,
            Func<Level, double> value,
            Func<IEnumerable<double>, double> sum
        ) =>
            $"{name, -22}"
            + string.Concat(
                steps
                    .Select(step => step.Where(isCounted).Select(value).ToList())
                    .Select(values =>
                        $"{(values.Count == 0 ? "-" : sum(values).ToString(format, CultureInfo.InvariantCulture)), 6}"
                    )
            );
    }

    /// <summary>
    /// Describes how many simulated players win on the first try, how many moves the winners have left, and how many words
    /// mislead players on hard levels.
    /// </summary>
    private IEnumerable<string> DescribeWinRates()
    {
        var steps = pack.Levels.Chunk(LevelsPerWinRate).ToList();
        // Holds the number of moves of the simulated plays for each level. DescribeCoins reuses
        // them, so the levels aren't played a second time.
        var plays = pack
            .Levels.AsParallel()
            .AsOrdered()
            .Select(level =>
                (level, Moves: CasualPlayer.Play(level, new(level, name => categories[name]), Plays, seed: 1))
            )
            .ToDictionary(play => play.level, play => play.Moves);
        // Keeps only the wins, as the moves left over. With an energy of 30, a play of 28 moves
        // leaves 2, one of 30 still wins with 0, and one of 33 is dropped. The length of a list is
        // therefore the number of wins.
        var left = plays.ToDictionary(
            play => play.Key,
            play => play.Value.FindAll(moves => moves <= play.Key.energy).ConvertAll(moves => play.Key.energy - moves)
        );
        var kinds = new (string Name, Func<Level, bool> IsOne)[]
        {
            ("ordinary", level => !IsColor(level) && !IsHard(level)),
            ("hard", IsHard),
            ("color", IsColor),
        };
        // Kinds that the pack lacks get no rows. Two levels with 80 and 60 wins in 100 plays give
        // 70 %. Moves left are averaged over wins rather than levels, so easily won levels weigh
        // more, and 0 is shown if nobody wins.
        return kinds
            .Where(kind => pack.Levels.Any(kind.IsOne))
            .SelectMany(kind =>
                new[]
                {
                    Row($"wins in %, {kind.Name}", kind.IsOne, levels =>
                        100.0 * levels.Sum(level => left[level].Count) / levels.Count / Plays
                    ),
                    Row("  moves left", kind.IsOne, levels =>
                        levels.SelectMany(level => left[level]).DefaultIfEmpty().Average()
                    ),
                }
            )
            .Prepend(Row("up to level", _ => true, levels => levels[^1].levelNumber))
            .Append(Row("misleading, hard", IsHard, levels => levels.Average(CountMisleadingWords), "0.0"))
            .Concat(pack.Collection == Collection.Main ? DescribeCoins(new(CoinLevel, plays)) : []);

        // Passes the whole list of levels to the function, because win rates pool plays across
        // levels. The dash also protects functions that read the last level or divide by the
        // count.
        string Row(string name, Func<Level, bool> isOne, Func<List<Level>, double> value, string format = "0") =>
            $"{name, -22}"
            + string.Concat(
                steps
                    .Select(step => step.Where(isOne).ToList())
                    .Select(levels =>
                        $"{(levels.Count == 0 ? "-" : value(levels).ToString(format, CultureInfo.InvariantCulture)), 6}"
                    )
            );
    }

    /// <summary>
    /// Applies two spending habits to the same budget, so the lines can be compared directly.
    /// </summary>
    private static IEnumerable<string> DescribeCoins(CoinBudget budget)
    {
        return
        [
            Row("buys moves after each loss", budget.WhenBuyingMoves()),
            Row("buys hints every tenth level", budget.WhenBuyingHints()),
        ];

        static string Row(string habit, (double Earned, double Paid) coins) =>
            FormattableString.Invariant(
                $"coins up to level {CoinLevel} of a player who {habit}: {coins.Earned:0} earned, {coins.Paid:0} paid"
            );
    }
}
