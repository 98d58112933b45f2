using Lexora.LevelCompiler.Words;

namespace Lexora.LevelCompiler.Making;

/// <summary>Chooses the words of a level's categories, and the fact that is shown at the end of the level.</summary>
internal sealed partial class CategoryPicker
{
    /// <summary>
    /// When a category is used again, at least this many of its words differ from the last time, if it has enough
    /// words.
    /// </summary>
    private const int MinNewWords = 2;

    /// <summary>
    /// The same for pictures, which players remember better than words, and for categories of the previous event.
    /// </summary>
    private const int MinNewMemorableWords = 3;

    /// <summary>At most every third level ends with a surprising fact.</summary>
    private const int FactInterval = 3;

    /// <summary>Levels below this difficulty use the best-known words of their categories.</summary>
    private const double BestKnownWordsBelow = 1.1;

    /// <summary>
    /// The maximum number of other word combinations to try if an earlier level already uses the first one.
    /// </summary>
    private const int MaxCombinations = 20;

    private readonly Dictionary<Word, int> wordUses = [];
    private readonly HashSet<string> usedWordSets = [];

    /// <summary>
    /// For each category, its words in the next level that uses it. Only contains levels whose words are already known.
    /// </summary>
    private readonly Dictionary<Category, IReadOnlyList<Word>> nextWords = [];

    private readonly HashSet<Fact> usedFacts = [];
    private int lastFactLevel;

    /// <summary>How many words must differ from the last time when a category is used again.</summary>
    /// <param name="isInPreviousEvent">Whether the last time was in the previous event.</param>
    public static int GetMinNewWords(Category category, bool isInPreviousEvent) =>
        Math.Min(
            category.IsPicture || isInPreviousEvent ? MinNewMemorableWords : MinNewWords,
            category.Words.Count - LevelShape.Columns
        );

    private LevelContent AddWords(Draft draft, int number, LevelShape shape)
    {
        var fact = number - lastFactLevel < FactInterval ? null : FindFact(draft, shape);
        return new(
            [.. draft.Categories.Select(category => (category, PickWords(draft, category, fact?.Word, number, shape)))],
            fact
        );
    }

    private Fact? FindFact(Draft draft, LevelShape shape) =>
        draft
            .Categories.SelectMany(category =>
                category.Facts.Where(fact =>
                    !usedFacts.Contains(fact)
                    && (
                        fact.Word == null
                        || (
                            GetRecordedWords(shape, category)
                            ?? draft.GetRequiredWords(category).Concat(draft.GetUnambiguousWords(category))
                        ).Contains(fact.Word)
                    )
                )
            )
            .FirstOrDefault();

    private bool HasNewFact(Category category, LevelShape shape) =>
        category.Facts.Any(fact =>
            !usedFacts.Contains(fact) && (fact.Word == null || shape.GetPossibleWords(category).Contains(fact.Word))
        );

    /// <summary>The words that a category has in this level in <c>levels.generated</c>, or null.</summary>
    private static IReadOnlyList<Word>? GetRecordedWords(LevelShape shape, Category category) =>
        shape.Recorded?.Categories.FirstOrDefault(part => part.Category == category).Words;

    /// <summary>
    /// Chooses the words of a category for one level. Keeps the words from <c>levels.generated</c> if possible, and
    /// otherwise prefers those that the category didn't have the last time, and then those that were used least. Avoids
    /// combinations that were used before.
    /// </summary>
    /// <param name="factWord">The word that the level's fact is about.</param>
    private IReadOnlyList<Word> PickWords(Draft draft, Category category, Word? factWord, int number, LevelShape shape)
    {
        var required = draft.GetRequiredWords(category);
        var unambiguous = draft.GetUnambiguousWords(category);
        var recorded = GetRecordedWords(shape, category) ?? [];
        if (
            recorded.Count == LevelShape.Columns
            && required.TrueForAll(recorded.Contains)
            && recorded.Except(required).All(unambiguous.Contains)
            && category.Keys.All(recorded.Contains)
        )
        {
            return recorded;
        }

        var last = FindLastWords(category).SelectMany(words => words).ToHashSet();
        var combinations = Enumerable.Range(0, MaxCombinations + 1).Select(Combine);
        return combinations.FirstOrDefault(words => !IsRepeated(category, words))
            ?? combinations.MinBy(words => words.Intersect(last).Count())!;

        List<Word> Combine(int attempt) =>
            [
                .. required,
                .. unambiguous
                    .OrderBy(word => !word.IsKey)
                    .ThenBy(word => word != factWord)
                    .ThenBy(word => attempt > 0 || !recorded.Contains(word))
                    .ThenBy(word => attempt % 2 == 0 && last.Contains(word))
                    .ThenBy(word => attempt > 0 ? 0 : wordUses.GetValueOrDefault(word))
                    .ThenBy(word =>
                        attempt == 0 && shape.Difficulty < BestKnownWordsBelow
                            ? 0
                            : GetStableHash(word.Text, number + attempt * 1000)
                    )
                    .Take(LevelShape.Columns - required.Count),
            ];
    }

    /// <summary>
    /// Whether a category has had the same words before: exactly these in any other level, or too many of them in its
    /// previous or next level.
    /// </summary>
    private bool IsRepeated(Category category, IReadOnlyList<Word> words) =>
        usedWordSets.Contains(GetWordSetKey(category, words))
        || FindLastWords(category).Any(last => IsTooSimilar(category, words, last))
        || (nextWords.TryGetValue(category, out var next) && IsTooSimilar(category, words, next));

    private bool IsTooSimilar(Category category, IEnumerable<Word> words, IEnumerable<Word> other) =>
        words.Except(other).Count() < GetMinNewWords(category, previousEvent.ContainsKey(category));

    /// <summary>Updates <see cref="nextWords"/>.</summary>
    /// <param name="next">The planned content of the following levels.</param>
    private void FindNextWords(IEnumerable<LevelContent> next)
    {
        nextWords.Clear();
        foreach (var (category, words) in next.SelectMany(level => level.Categories))
        {
            if (words.Count == LevelShape.Columns)
            {
                nextWords.TryAdd(category, words);
            }
        }
    }

    /// <summary>
    /// The words of a category in the last level that has it, and those in the previous event. Empty if it is new.
    /// </summary>
    private IEnumerable<IReadOnlyList<Word>> FindLastWords(Category category)
    {
        if (history.TryGetValue(category, out var past))
        {
            yield return levels[past.LastLevel - 1].Categories.First(part => part.Category == category).Words;
        }

        if (previousEvent.TryGetValue(category, out var words))
        {
            yield return words;
        }
    }

    private static string GetWordSetKey(Category category, IEnumerable<Word> words) =>
        $"{category.Name}: {string.Join(", ", words.Select(word => word.Text).Order(StringComparer.Ordinal))}";
}
