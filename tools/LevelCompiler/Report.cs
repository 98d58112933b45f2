using System.Globalization;
using Lexora.Gameplay.Models;
using Lexora.LevelCompiler.Making;
using Lexora.LevelCompiler.Playing;
using Lexora.LevelCompiler.Words;

namespace Lexora.LevelCompiler;

/// <summary>What the levels of a pack are like, for the person who edits the words.</summary>
internal sealed class Report(Pack pack, IEnumerable<Pack> all)
{
    private const int Columns = 10;

    /// <summary>The curve of what people win has a column for so many levels.</summary>
    private const int Step = 50;

    /// <summary>So often they play each level for it.</summary>
    private const int Plays = 100;

    /// <summary>By this level a player knows what coins are worth.</summary>
    private const int Rich = 100;

    private readonly Dictionary<string, Category> categories = pack.Language.Categories.ToDictionary(category =>
        category.Name
    );
    private readonly Dictionary<Level, LevelPlay?> solutions = pack
        .Levels.AsParallel()
        .Select(level => (level, Solver.Solve(level, 0)))
        .ToDictionary();

    public override string ToString()
    {
        var levels = pack.Levels;
        if (levels.Count == 0)
        {
            return $"{pack.Name}: {pack.Size}";
        }

        var used = levels.SelectMany(level => level.GetUniqueCategories()).ToHashSet();
        var words = levels.SelectMany(level => level.GetWords(), (_, word) => word.GetWordText()).ToHashSet();
        return $"""
            {pack.Name}: {pack.Size}, from {used.Count} categories with {words.Count} words
              {Count("hard", level => level.levelDifficulty == "hard")}, {Count("colour", level =>
                level.type == "color"
            )}, {Count("with pictures", level => level.GetPictureCategories().Count > 0)}, {Count("with glue", level =>
                level.HasGluedGroups()
            )}, {Count("with planks", level => level.HasScrewdriverLayout())}, {Count("with a fact", level =>
                level.QuoteText != ""
            )}, {Count("with a gift", level => level.type != "emoji" && solutions[level]?.AutoCompletedCount > 0)}
              {Curve()}
              {Wins()}
              {Traits()}
              categories that return within {pack.Collection.Rest} levels: {Repeats()}, with the same words: {SameWords()}, in another collection's level of the same number: {Overlaps()}
            """;
    }

    private string Count(string kind, Func<Level, bool> condition) => $"{pack.Levels.Count(condition)} {kind}";

    /// <summary>The way from the first levels to the last, in a few steps.</summary>
    private string Curve()
    {
        var steps = pack.Levels.Chunk((pack.Levels.Count + Columns - 1) / Columns).ToList();
        var moves = pack
            .Levels.Where(level => level.type != "color")
            .ToDictionary(level => level, level => (double)(solutions[level]?.Moves ?? 0));
        return string.Join(
            "\n  ",
            Row("up to level", "0", level => level.levelNumber, Enumerable.Max),
            Row("moves needed", "0.0", level => moves.GetValueOrDefault(level), Played),
            Row(
                "moves given per move",
                "0.00",
                level => moves.TryGetValue(level, out var needed) ? level.energy / needed : 0,
                Played
            ),
            Row(
                "  on hard levels",
                "0.00",
                level =>
                    level.levelDifficulty == "hard" && moves.TryGetValue(level, out var needed)
                        ? level.energy / needed
                        : 0,
                Played
            ),
            Row("words in play", "0.0", level => level.GetWords().Count, Enumerable.Average),
            Row("traps", "0.0", Traps, Enumerable.Average),
            Row(
                "difficulty of words",
                "0.0",
                level => level.GetUniqueCategories().Average(name => categories[name].Difficulty),
                Enumerable.Average
            )
        );

        string Row(string name, string format, Func<Level, double> value, Func<IEnumerable<double>, double> sum) =>
            $"{name, -22}"
            + string.Concat(
                steps.Select(step =>
                    $"{sum(step.Select(value)).ToString($"{format};;-", CultureInfo.InvariantCulture), 6}"
                )
            );

        static double Played(IEnumerable<double> values) => values.Where(value => value > 0).DefaultIfEmpty().Average();
    }

    /// <summary>How often people win at the first try, and how many moves they have left when they do.</summary>
    private string Wins()
    {
        var steps = pack.Levels.Chunk(Step).ToList();
        var plays = pack
            .Levels.AsParallel()
            .AsOrdered()
            .Select(level =>
                (level, Moves: CasualPlayer.Play(level, new(level, name => categories[name]), Plays, lot: 1))
            )
            .ToDictionary(play => play.level, play => play.Moves);
        var left = plays.ToDictionary(
            play => play.Key,
            play => play.Value.FindAll(moves => moves <= play.Key.energy).ConvertAll(moves => play.Key.energy - moves)
        );
        var kinds = new (string Name, Func<Level, bool> IsOne)[]
        {
            ("ordinary", level => level.type != "color" && level.levelDifficulty != "hard"),
            ("hard", level => level.levelDifficulty == "hard"),
            ("colour", level => level.type == "color"),
        };
        return string.Join(
            "\n  ",
            kinds
                .Where(kind => pack.Levels.Any(kind.IsOne))
                .SelectMany(kind =>
                    new[]
                    {
                        Row($"people win, {kind.Name}", kind.IsOne, levels =>
                            100.0 * levels.Sum(level => left[level].Count) / levels.Count / Plays
                        ),
                        Row("  moves left", kind.IsOne, levels =>
                            levels.SelectMany(level => left[level]).DefaultIfEmpty().Average()
                        ),
                    }
                )
                .Concat(pack.Collection == Collection.Main ? Coins(new(Rich, plays)) : [])
        );

        string Row(string name, Func<Level, bool> isOne, Func<List<Level>, double> value) =>
            $"{name, -22}"
            + string.Concat(
                steps
                    .Select(step => step.Where(isOne).ToList())
                    .Select(levels =>
                        levels.Count == 0 ? $"{"-", 6}" : FormattableString.Invariant($"{value(levels), 6:0}")
                    )
            );
    }

    private static IEnumerable<string> Coins(CoinBudget wallet)
    {
        return
        [
            Row("buys moves at each loss", wallet.WhenBuyingMoves()),
            Row("takes hints every tenth level", wallet.WhenBuyingHints()),
        ];

        static string Row(string who, (double Earned, double Paid) coins) =>
            FormattableString.Invariant(
                $"coins up to level {Rich} of who {who}: {coins.Earned:0} earned, {coins.Paid:0} paid, {coins.Earned / coins.Paid:0.00} for each"
            );
    }

    /// <summary>What might tire: on how many levels it stands, and on how many in a row at the longest.</summary>
    private string Traits()
    {
        var levels = pack
            .Levels.Select(level => level.GetUniqueCategories().SelectMany(name => categories[name].Traits).ToHashSet())
            .ToList();
        var uses = levels
            .SelectMany(habits => habits)
            .Distinct()
            .Select(habit =>
                (
                    Habit: habit,
                    Share: 100 * levels.Count(level => level.Contains(habit)) / levels.Count,
                    InARow: InARow(habit)
                )
            )
            .ToList();
        var alike = uses.Where(use => use.Habit != CategoryTrait.Gap && use.Habit != CategoryTrait.Guess).ToList();
        return $"names that begin alike: {Most(alike)}, with a gap: {Most(uses.Where(use => use.Habit == CategoryTrait.Gap))}, pictures to be named: {Most(uses.Where(use => use.Habit == CategoryTrait.Guess))}";

        int InARow(CategoryTrait habit)
        {
            var (run, longest) = (0, 0);
            foreach (var level in levels)
            {
                run = level.Contains(habit) ? run + 1 : 0;
                longest = Math.Max(longest, run);
            }

            return longest;
        }

        static string Most(IEnumerable<(CategoryTrait Habit, int Share, int InARow)> uses) =>
            $"{uses.Select(use => use.Share).DefaultIfEmpty().Max()} % of the levels, {uses.Select(use => use.InARow).DefaultIfEmpty().Max()} in a row";
    }

    /// <summary>The words that stand in two categories of the level.</summary>
    private double Traps(Level level)
    {
        var there = level
            .GetUniqueCategories()
            .ConvertAll(name => categories[name])
            .FindAll(category => !category.IsPicture);
        return level.GetWords().Count(word => there.Count(category => category.Find(word.GetWordText()) != null) > 1);
    }

    private int Repeats() =>
        Uses(pack)
            .GroupBy(use => use.Category, use => use.Number)
            .Sum(numbers =>
                numbers.Zip(numbers.Skip(1)).Count(pair => pair.Second - pair.First < pack.Collection.Rest)
            );

    private int SameWords() =>
        pack
            .Levels.SelectMany(level => level.GetWords().GroupBy(word => word.GetCategoryText()))
            .Select(words => words.Key + string.Join(',', words.Select(word => word.GetWordText()).Order()))
            .CountBy(words => words)
            .Count(words => words.Value > 1);

    private int Overlaps() =>
        all.Where(other => other != pack && other.Language == pack.Language)
            .Sum(other => Uses(pack).Intersect(Uses(other)).Count());

    private static IEnumerable<(string Category, int Number)> Uses(Pack pack) =>
        pack.Levels.SelectMany(
            level => level.GetUniqueCategories(),
            (level, category) => (category, level.levelNumber)
        );
}
