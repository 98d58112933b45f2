using Lexora.LevelCompiler.Checking;
using Lexora.LevelCompiler.Words;

namespace Lexora.LevelCompiler.Making;

/// <summary>
/// Finds rows of recorded levels that players would find repetitive, and replaces only these rows.
/// </summary>
internal sealed partial class CategoryPicker
{
    /// <summary>
    /// Penalty for each reason why a row is repetitive, such as a category that was used too recently. A row that
    /// is too obvious and a missing point of difficulty each have a penalty of 1.
    /// </summary>
    private const int RepetitionPenalty = 10;

    /// <summary>Penalty for each misleading word that is missing.</summary>
    private const int MisleadingWordPenalty = 3;

    /// <summary>
    /// Penalty for a category of the previous event. It is lower, because the same category twice in one event is worse.
    /// </summary>
    private const int PreviousEventPenalty = 5;

    /// <summary>The maximum number of replacements to compare for the same row.</summary>
    private const int Choices = 10;

    /// <summary>
    /// Words that have misled players in this collection, each with the category that it seemed to fit.
    /// </summary>
    private readonly HashSet<(string Word, Category Lure)> usedLures = [];

    /// <summary>
    /// The misleading words of all levels that were generated earlier for this collection. New levels use others.
    /// </summary>
    private readonly HashSet<(string Word, Category Lure)> plannedLures = [];

    /// <summary>
    /// Improves the next level if it repeats categories or words of earlier levels, or has too few misleading words.
    /// Changes as few rows as possible.
    /// </summary>
    /// <param name="next">The planned content of the following levels.</param>
    /// <param name="canReplace">
    /// Whether the first category can be replaced with the second one. The second category is null in the question
    /// whether it can be replaced at all.
    /// </param>
    /// <param name="isUnwanted">
    /// Whether the category should be replaced, for example because one of the following levels must have it.
    /// </param>
    public LevelContent Repair(
        LevelShape shape,
        LevelContent level,
        IReadOnlyList<LevelContent> next,
        Func<Category, Category?, bool> canReplace,
        Func<Category, bool> isUnwanted
    )
    {
        while (FindChanges().Select(FindBest).FirstOrDefault(found => found != null) is { } better)
        {
            level = better;
        }

        return level;

        // Returns what to change: the categories to replace, if any, and the rows whose words are kept. The smallest
        // changes come first.
        IEnumerable<(List<Category> Replaced, LevelContent Kept, RestRules Rules)> FindChanges()
        {
            // Start with unwanted rows. Otherwise, they could be replaced together with a row of the event.
            foreach (
                var row in level
                    .Categories.Where(row => GetRowPenalty(row) > 0)
                    .OrderByDescending(row => isUnwanted(row.Category))
                    .ToList()
            )
            {
                if (HasSameWordsAsBefore(row) || HasTooFewNewWords(row))
                {
                    yield return ([], WithoutWords(row.Category), RestRules.OneRow);
                }

                if (canReplace(row.Category, null))
                {
                    yield return ([row.Category], level, RestRules.OneRow);
                    foreach (
                        var other in level
                            .Categories.Select(other => other.Category)
                            .Where(other => other != row.Category && canReplace(row.Category, other))
                    )
                    {
                        yield return ([row.Category, other], level, RestRules.OneRow);
                    }

                    yield return ([row.Category], level, RestRules.OneRow with { Divisor = 2 });
                    if (IsResting(row.Category, RestRules.Strict with { Divisor = 2 }))
                    {
                        yield return ([row.Category], level, RestRules.OneRow with { IgnoresNextLevels = true });
                    }
                }
            }

            var isTooEasy = GetMissingDifficulty(level) > 0;
            if (
                MisleadingWords.FindAll(level.Categories).Count() >= shape.MinMisleadingWords
                && CountObviousRows(level) == 0
                && !isTooEasy
            )
            {
                yield break;
            }

            yield return ([], level, RestRules.OneRow);
            var replaceable = level
                .Categories.Where(row =>
                    (shape.IsHard || isTooEasy) && !HasPicture(row) && canReplace(row.Category, null)
                )
                .Select(row => row.Category)
                .OrderBy(category => isTooEasy ? category.Difficulty : 0)
                .ToList();
            foreach (var category in replaceable)
            {
                yield return ([category], level, RestRules.OneRow);
            }

            foreach (var (place, category) in replaceable.Index())
            {
                foreach (var other in replaceable.Skip(place + 1).Where(other => canReplace(category, other)))
                {
                    yield return ([category, other], level, RestRules.OneRow);
                }
            }

            if (shape.AvoidsObviousRows)
            {
                yield return (replaceable, level, RestRules.OneRow);
            }
        }

        // Tries several replacements for the same rows. Returns the best level, or null if none is better than before.
        LevelContent? FindBest((List<Category> Replaced, LevelContent Kept, RestRules Rules) change)
        {
            LevelContent? best = null;
            var lowest = GetPenalty(level);
            var excluded = change.Replaced.ToHashSet();
            var changed = shape with
            {
                Difficulty = GetMissingDifficulty(level) > 0 ? shape.MaxDifficulty : shape.Difficulty,
                Recorded = change.Kept,
                RequiredCategories =
                [
                    .. level
                        .Categories.Select(row => row.Category)
                        .Except(change.Replaced)
                        .Select(category => category.Name),
                ],
            };
            for (var choice = 0; choice < Choices && lowest > 0; choice++)
            {
                if (Pick(changed, next, IsFree, change.Rules) is not { } other)
                {
                    break;
                }

                if (GetPenalty(other) is var penalty && penalty < lowest && IsValid(other))
                {
                    best = other;
                    lowest = penalty;
                }

                if (change.Replaced.Count == 0)
                {
                    break;
                }

                excluded.UnionWith(
                    other.Categories.Select(row => row.Category).Except(level.Categories.Select(row => row.Category))
                );
            }

            return best;

            bool IsFree(Category category) =>
                !excluded.Contains(category) && change.Replaced.Exists(replaced => canReplace(replaced, category));
        }

        int GetPenalty(LevelContent content) =>
            content.Categories.Sum(GetRowPenalty)
            + MisleadingWordPenalty
                * Math.Max(0, shape.MisleadingWords - MisleadingWords.FindAll(content.Categories).Count())
            + CountObviousRows(content)
            + GetMissingDifficulty(content);

        int GetMissingDifficulty(LevelContent content) =>
            Math.Max(
                0,
                (int)Math.Ceiling((shape.MinDifficulty - content.Difficulty) * content.Categories.Count - 0.001)
            );

        int CountObviousRows(LevelContent content) =>
            shape.AvoidsObviousRows ? ObviousRows.FindAll(content.Categories).Count() : 0;

        int GetRowPenalty((Category Category, IReadOnlyList<Word> Words) row) =>
            RepetitionPenalty
                * new[]
                {
                    IsResting(row.Category, RestRules.Strict),
                    IsResting(row.Category, RestRules.Strict with { Divisor = 2 }),
                    isUnwanted(row.Category),
                    HasSameWordsAsBefore(row),
                    HasTooFewNewWords(row),
                }.Count(isRepetitive => isRepetitive)
            + (previousEvent.ContainsKey(row.Category) ? PreviousEventPenalty : 0);

        // Whether the level has a single solution, and stays the same when it is read from the file.
        bool IsValid(LevelContent content) =>
            AlternativeSolutions.FindAll(content.Categories) == null
            && accidentalRows.Find(content.Categories) == null
            && ReuseLevel(shape with { Recorded = content }, next) is { } reused
            && reused
                .Categories.Zip(content.Categories)
                .All(pair => pair.First.Words.ToHashSet().SetEquals(pair.Second.Words));

        bool HasPicture((Category Category, IReadOnlyList<Word> Words) row) =>
            row.Category.IsPicture
            || level.Categories.Any(other =>
                other.Category.IsPicture && row.Words.Any(word => word.Text == other.Category.Name)
            );

        LevelContent WithoutWords(Category category) =>
            level with
            {
                Categories = [.. level.Categories.Select(row => row.Category == category ? (category, []) : row)],
            };
    }

    /// <summary>Whether a category can't be in the next level, because an earlier one of this collection has it.</summary>
    private bool IsResting(Category category, RestRules rules) =>
        history.TryGetValue(category, out var past)
        && past.LastLevel > earlierLevels
        && levels.Count + 1 - past.LastLevel < rest(category) / rules.Divisor;

    private bool HasTooFewNewWords((Category Category, IReadOnlyList<Word> Words) row) =>
        FindLastWords(row.Category).Any(last => IsTooSimilar(row.Category, row.Words, last));

    private bool HasSameWordsAsBefore((Category Category, IReadOnlyList<Word> Words) row) =>
        levels
            .SelectMany(level => level.Categories)
            .Any(other =>
                other.Category == row.Category
                && other.Words.Count == row.Words.Count
                && !other.Words.Except(row.Words).Any()
            );

    /// <summary>
    /// Returns the misleading words of a level that can't be used again. In daily challenges, all can.
    /// </summary>
    private static IEnumerable<(string Word, Category Lure)> GetMisleadingPairs(LevelContent level) =>
        MisleadingWords
            .FindAll(level.Categories)
            .Where(pair => !pair.Lure.IsEmoji)
            .Select(pair => (pair.Word.Text, pair.Lure));
}
