/*
 * Collects error lines about three subjects: pictures with too few words, categories that an event
 * takes over from the event before it, and main levels that are too easy. Pictures are checked
 * once per language, the rest once per pack, with the checks chosen by the pack's collection. The
 * private methods are lazy, but FindMissing spreads their results into one collection, so every
 * check has run when it returns. An empty result means that nothing is missing.
 */
using Lexora.LevelCompiler.Making;
using Lexora.LevelCompiler.Words;

namespace Lexora.LevelCompiler.Checking;

/// <summary>
/// Finds what an editor has to add to a language so that its levels stay varied for months and keep getting harder.
/// </summary>
internal static class VarietyAims
{
    /// <summary>The minimum number of words in a picture category.</summary>
    private const int MinPictureWords = 8;

    /// <summary>
    /// The main game is divided into this many steps. Each must have harder categories than the one before.
    /// </summary>
    private const int DifficultySteps = 5;

    /// <summary>Describes everything that is missing, with the file, the category and the level concerned.</summary>
    /// <param name="packs">All levels of the language.</param>
    public static IEnumerable<string> FindMissing(Language language, IReadOnlyList<Pack> packs) =>
        [
            .. FindShortPictures(language),
            .. packs.Where(pack => pack.Collection.Event != null).SelectMany(pack => FindReturns(pack, packs)),
            .. packs
                .Where(pack => pack.Collection == Collection.Main)
                .SelectMany(pack => FindEasyHardLevels(pack).Concat(FindEasyLevels(pack))),
        ];

    /// <summary>
    /// Grouping by theme gives one message per word file, which lists all its short pictures with
    /// their word counts. A picture with 7 words is listed, one with 8 isn't.
    /// </summary>
    private static IEnumerable<string> FindShortPictures(Language language) =>
        language
            .Categories.Where(category => category.IsPicture && category.Words.Count < MinPictureWords)
            .GroupBy(category => category.Theme)
            .Select(file =>
                $"{language.Code}/{file.Key}.txt: error: pictures with fewer than {MinPictureWords} words: "
                + string.Join(", ", file.Select(category => $"{category.Name} ({category.Words.Count})"))
            );

    private static IEnumerable<string> FindReturns(Pack pack, IReadOnlyList<Pack> packs)
    {
        // Without a pack of the previous event there is nothing to compare, so the check ends
        // without a message.
        if (packs.FirstOrDefault(other => other.Collection == pack.Collection.PreviousEvent) is not { } previous)
        {
            yield break;
        }

        // The share is judged for the whole pack and the common words for each row, so a pack
        // within the first limit can still get messages about single rows.
        var returns = new EventReturns(pack, previous);
        if (returns.Share > EventReturns.MaxShare)
        {
            // Both shares are fractions, rounded here to whole percent, so a share just above the
            // limit may print the same number as the limit.
            yield return $"{pack.Name}: error: {100 * returns.Share:0} % of the rows have a category of {previous.Name}, more than {100 * EventReturns.MaxShare:0} %: add categories to the {pack.Collection.Event} files";
        }

        foreach (
            var (category, level, words) in returns.Rows.Where(row =>
                row.CommonWords.Count > EventReturns.MaxCommonWords
            )
        )
        {
            yield return $"{pack.Language.Code}/{category.Theme}.txt: error: {category.Name} ({category.Words.Count} words): {string.Join(" and ", words)} return in level {level} of {pack.Name}, a month after {previous.Name}";
        }
    }

    /// <summary>Finds late levels that only have easy categories, and steps that aren't harder than the one before.</summary>
    private static IEnumerable<string> FindEasyLevels(Pack pack)
    {
        // Category names must be unique within the language, because ToDictionary throws on a
        // duplicate key.
        var difficulties = pack.Language.Categories.ToDictionary(
            category => category.Name,
            category => category.Difficulty
        );
        var levels = pack
            .Levels.Select(level =>
                (Number: level.levelNumber, Rows: level.GetUniqueCategories().ConvertAll(name => difficulties[name]))
            )
            .ToList();
        // Skip counts positions in the pack, not level numbers, so the levels must be in playing
        // order.
        foreach (var (number, rows) in levels.Skip(LevelPlan.HarderWordsAfter))
        {
            if (rows.TrueForAll(difficulty => difficulty == 1))
            {
                yield return $"{pack.Name}: error: level {number} only has easy categories";
            }
        }

        // The division rounds down, and Take drops the remainder: 103 levels give five steps of
        // 20, and the last 3 are in no step. With fewer than five levels the quotient is 0, which
        // Chunk rejects, hence the minimum of 1.
        var steps = levels.Chunk(Math.Max(1, levels.Count / DifficultySteps)).Take(DifficultySteps).ToList();
        foreach (var (before, step) in steps.Zip(steps.Skip(1)))
        {
            // An equal average also counts as not harder. Packs that end before harder words begin
            // are exempt.
            if (levels.Count > LevelPlan.HarderWordsAfter && GetAverage(step) <= GetAverage(before))
            {
                yield return FormattableString.Invariant(
                    $"{pack.Name}: error: levels {step[0].Number} to {step[^1].Number} aren't harder than those before them: the average difficulty of their categories is {GetAverage(step):0.00} after {GetAverage(before):0.00}"
                );
            }
        }

        // Each level weighs the same, however many rows it has: difficulties 1, 1 and 3, 3, 3, 3
        // average 2, not 2.33.
        static double GetAverage(IEnumerable<(int Number, List<int> Rows)> step) =>
            step.Average(level => level.Rows.Average());
    }

    private static IEnumerable<string> FindEasyHardLevels(Pack pack)
    {
        var categories = pack.Language.Categories.ToDictionary(category => category.Name);
        // Shapes and levels are paired by position, so the plan must list them in the same order
        // as the pack. Zip stops at the end of the shorter one.
        foreach (var (shape, level) in pack.Collection.Plan(pack.Language.Requests).Zip(pack.Levels))
        {
            if (!shape.AvoidsObviousRows)
            {
                continue;
            }

            var rows = MisleadingWords.GetRows(level, categories);
            var misleading = MisleadingWords.FindAll(rows).Count();
            if (misleading < shape.MinMisleadingWords)
            {
                yield return $"{pack.Name}: error: hard level {level.levelNumber} has {misleading} misleading words instead of {shape.MinMisleadingWords}. Its rows are {Describe(rows.Select(row => row.Category).Where(category => !category.IsPicture))}";
            }

            // This check doesn't depend on the one above, so one level can get both messages.
            var obvious = ObviousRows.FindAll(rows).ToList();
            if (obvious.Count > 0)
            {
                yield return $"{pack.Name}: error: hard level {level.levelNumber} has rows that a child sorts at once: {Describe(obvious)}";
            }
        }

        static string Describe(IEnumerable<Category> categories) =>
            string.Join(", ", categories.Select(category => $"{category.Name} ({category.Theme}.txt)"));
    }
}
