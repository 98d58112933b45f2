using Lexora.Gameplay.Domain;
using Lexora.LevelCompiler.Checking;
using Lexora.LevelCompiler.Words;

namespace Lexora.LevelCompiler.Making;

/// <summary>
/// Chooses the categories and words of one level after another, so that all categories and words are used about equally
/// often. The random numbers of a level don't depend on other levels, so correcting a word leaves most levels
/// unchanged.
/// </summary>
/// <param name="seed">Makes the levels of this collection differ from those of others.</param>
/// <param name="rest">Returns the number of levels for which a category isn't used again ("rests").</param>
/// <param name="known">
/// Categories that players probably know from other levels. At most half of a level's categories are known, not
/// counting required ones.
/// </param>
internal sealed partial class CategoryPicker(
    IReadOnlyList<Category> categories,
    CategoryIndex index,
    int seed,
    Func<Category, int> rest,
    IReadOnlySet<string> known
)
{
    /// <summary>
    /// Related categories are at least this many levels apart, so that three levels are between them.
    /// </summary>
    public const int RelatedDistance = 4;

    private const int MaxAttempts = 300;

    /// <summary>
    /// The maximum number of attempts to replace one particular category of a recorded level. It is lower than
    /// <see cref="MaxAttempts"/>, because the level's other categories can be replaced instead.
    /// </summary>
    private const int MaxReplacementAttempts = 20;

    /// <summary>
    /// After this many failed attempts to generate a level, its required categories may have the same words as in an
    /// earlier level.
    /// </summary>
    private const int AttemptsForNewWords = 60;

    private readonly Dictionary<Category, (int LastLevel, int Uses)> history = [];
    private readonly List<LevelContent> levels = [];

    /// <summary>
    /// For each picture and each category that its icon tile can belong to: the number of the last level that combined
    /// them.
    /// </summary>
    private readonly Dictionary<(Category Picture, Category Host), int> pictureHosts = [];
    private readonly Dictionary<string, Category> byName = categories.ToDictionary(category => category.Name);
    private readonly AccidentalRows accidentalRows = new(categories);

    /// <summary>The number of levels in all previous collections.</summary>
    private int earlierLevels;

    /// <summary>
    /// The categories of the previous event with their words. Empty if the collection doesn't belong to an event.
    /// </summary>
    private Dictionary<Category, IReadOnlyList<Word>> previousEvent = [];

    /// <summary>Prepares for the next event. Returns the categories of the previous one, which should rest.</summary>
    /// <param name="recorded">The recorded levels of the previous event, in case that it isn't generated yet.</param>
    /// <param name="isLast">
    /// Whether this is the last event of the calendar. The first one then follows it, so its categories rest too.
    /// </param>
    public IReadOnlySet<Category> StartEvent(IEnumerable<LevelContent> recorded, bool isLast)
    {
        previousEvent = (levels.Count == 0 ? recorded : levels.Skip(earlierLevels))
            .Concat(isLast ? levels.Take(LevelPlan.LevelsPerVisit) : [])
            .SelectMany(level => level.Categories)
            .GroupBy(row => row.Category, row => row.Words)
            .ToDictionary(
                rows => rows.Key,
                rows => (IReadOnlyList<Word>)[.. rows.SelectMany(words => words).Distinct()]
            );
        return previousEvent.Keys.ToHashSet();
    }

    /// <summary>
    /// Starts the next collection. Its first levels may repeat words from the end of the previous collection.
    /// </summary>
    /// <param name="planned">
    /// The levels that were generated earlier for this collection. New levels don't get the same combinations of words.
    /// </param>
    public void StartCollection(IReadOnlyCollection<LevelContent> planned)
    {
        earlierLevels = levels.Count;
        usedLures.Clear();
        plannedLures.Clear();
        plannedLures.UnionWith(planned.SelectMany(GetMisleadingPairs));
        usedWordSets.UnionWith(
            planned
                .SelectMany(level => level.Categories)
                .Where(part => part.Words.Count == LevelShape.Columns)
                .Select(part => GetWordSetKey(part.Category, part.Words))
        );
    }

    /// <summary>
    /// Generates the next level, without adding it to the history. Returns null if too many categories were used recently,
    /// or if the remaining ones can't be combined.
    /// </summary>
    /// <param name="next">The planned content of the following levels.</param>
    /// <param name="isFree">Whether a category can be used in this level.</param>
    public LevelContent? Pick(
        LevelShape shape,
        IReadOnlyList<LevelContent> next,
        Func<Category, bool> isFree,
        RestRules rules
    )
    {
        FindNextWords(next);
        var number = levels.Count + 1;
        var available = FindAvailableCategories(number, shape, next, isFree, rules);
        var excludedWords = GetNeighboringWords(shape, next);
        var postponedThemes = themes.Where(theme => IsPostponed(theme, number, shape)).ToHashSet();
        var familiarity = available.ToDictionary(
            category => category,
            category => GetFamiliarity(category, number, postponedThemes)
        );
        var failures = 0;
        while (failures < (shape.Recorded == null ? MaxAttempts : MaxReplacementAttempts))
        {
            var random = new SeededRandom(GetStableHash($"{available.Count} {failures}", number));
            if (DrawCategories(number, shape, available, familiarity, excludedWords, rules, random) is not { } draft)
            {
                failures++;
                continue;
            }

            var content = AddWords(draft, number, shape);
            if (
                content
                    .Categories.FirstOrDefault(part =>
                        part.Words != GetRecordedWords(shape, part.Category) && IsRepeated(part.Category, part.Words)
                    )
                    .Category is
                { } repeated
            )
            {
                if (!shape.RequiredCategories.Contains(repeated.Name))
                {
                    available.Remove(repeated);
                    familiarity.Remove(repeated);
                    continue;
                }

                // This category is required, so keep it and try again to get other words for it. Don't do this for a
                // level that was generated earlier, because its categories should keep their words.
                if (!shape.HasSingleTheme && shape.Recorded == null && failures < AttemptsForNewWords)
                {
                    failures++;
                    continue;
                }
            }

            if (!shape.HasSingleTheme && FindUnfairWord(content, draft) is { } unfair)
            {
                excludedWords.Add(unfair.Root);
                failures++;
                continue;
            }

            return content;
        }

        return null;
    }

    /// <summary>
    /// Reuses the level that was recorded in <c>levels.generated</c>. Replaces words that now also fit another category
    /// of the level, that form a category by chance, or that have misled players into the same category before. Returns
    /// null if the file doesn't contain the level, or if its categories can't be in the same level anymore.
    /// </summary>
    public LevelContent? ReuseLevel(LevelShape shape, IReadOnlyList<LevelContent> next)
    {
        FindNextWords(next);
        var excludedWords = GetNeighboringWords(shape, next);
        while (shape.Recorded != null)
        {
            var draft = new Draft(shape, excludedWords, index, usedLures);
            if (!draft.TryAddAll(shape.Recorded.Categories) || !draft.IsFull || draft.Pictures != shape.Pictures)
            {
                break;
            }

            var content = AddWords(draft, levels.Count + 1, shape);
            if (FindUnfairWord(content, draft) is not { } unfair)
            {
                return content;
            }

            excludedWords.Add(unfair.Root);
        }

        return null;
    }

    private List<Category> FindAvailableCategories(
        int number,
        LevelShape shape,
        IReadOnlyList<LevelContent> next,
        Func<Category, bool> isFree,
        RestRules rules
    )
    {
        var overusedTraits = FindOverusedTraits([.. levels.Skip(earlierLevels)], next);
        var levelsUntilNextUse = next.Index()
            .SelectMany(level => level.Item.Categories, (level, part) => (part.Category, Distance: level.Index + 1))
            .GroupBy(use => use.Category, use => use.Distance)
            .ToDictionary(uses => uses.Key, uses => uses.Min());
        var distance = rules.RelatedDistance - 1;
        var related = levels
            .Skip(Math.Max(earlierLevels, levels.Count - distance))
            .Concat(next.Take(distance))
            .SelectMany(level => level.Categories)
            .SelectMany(part => index.FindRelated(part.Category))
            .ToHashSet();
        return
        [
            .. categories.Where(category => shape.RequiredCategories.Contains(category.Name) || IsAvailable(category)),
        ];

        bool IsAvailable(Category category) =>
            category.Difficulty <= shape.MaxDifficulty
            && !IsResting(category, rules)
            && !(rules.Divisor == 1 && previousEvent.ContainsKey(category))
            && !(
                !rules.IgnoresNextLevels
                && levelsUntilNextUse.TryGetValue(category, out var levelsLeft)
                && levelsLeft < rest(category) / rules.Divisor
            )
            && !category.Traits.Any(overusedTraits.Contains)
            && !related.Contains(category)
            && isFree(category);
    }

    /// <summary>
    /// Finds the traits that are already so frequent, in the surrounding levels or in all levels, that no other
    /// category of this level may have them.
    /// </summary>
    private static HashSet<CategoryTrait> FindOverusedTraits(
        IReadOnlyList<LevelContent> before,
        IReadOnlyList<LevelContent> after
    )
    {
        var total = before.Count + 1 + after.Count;
        return
        [
            .. before
                .Append(new([], null))
                .Concat(after)
                .Index()
                .SelectMany(
                    level => level.Item.Categories.SelectMany(part => part.Category.Traits).Distinct(),
                    (level, trait) => (trait, level.Index)
                )
                .GroupBy(use => use.trait, use => use.Index)
                .Where(uses => IsOverused(uses.Key, [.. uses]))
                .Select(uses => uses.Key),
        ];

        bool IsOverused(CategoryTrait trait, List<int> uses) =>
            (uses.Count + 1) * trait.WindowSize > total * trait.MaxUses
            || Enumerable
                .Range(before.Count - trait.WindowSize + 1, trait.WindowSize)
                .Any(first => uses.Count(use => use >= first && use < first + trait.WindowSize) >= trait.MaxUses);
    }

    /// <summary>
    /// Returns the roots and emojis of all words in the previous and the next level, because successive levels must not
    /// have a word in common. If the words of the next level aren't chosen yet, all words of its categories are
    /// included, except for those that this level's required categories may need.
    /// </summary>
    private HashSet<string> GetNeighboringWords(LevelShape shape, IReadOnlyList<LevelContent> next)
    {
        var required = shape.RequiredCategories.Select(name => byName[name]).ToList();
        return (levels.Count == earlierLevels ? [] : levels[^1].Categories.SelectMany(part => part.Words))
            .Concat(
                next.Take(1)
                    .SelectMany(level => level.Categories)
                    .SelectMany(part =>
                        part.Words.Count > 0
                            ? part.Words
                            : part.Category.Words.Where(word => !required.Exists(category => category.Claims(word)))
                    )
            )
            .SelectMany(word => new[] { word.Root, word.Emoji ?? word.Root })
            .ToHashSet();
    }

    /// <summary>
    /// Returns a word that allows a second solution, or one of four words of different rows that happen to form another
    /// category. If there are several, returns the one with the most possible replacements. Returns null if the level
    /// is fair, or if none of these words can be replaced.
    /// </summary>
    private Word? FindUnfairWord(LevelContent content, Draft draft) =>
        (
            accidentalRows.Find(content.Categories)?.Words
            ?? AlternativeSolutions
                .FindAll(content.Categories)
                ?.Select(step =>
                    (step.Word, Owner: content.Categories.First(part => part.Words.Contains(step.Word)).Category)
                )
                .ToList()
        )
            ?.Where(word => !word.Word.IsKey && !draft.GetRequiredWords(word.Owner).Contains(word.Word))
            .OrderByDescending(word => draft.GetUnambiguousWords(word.Owner).Count)
            .Select(word => word.Word)
            .FirstOrDefault();

    /// <summary>Explains why a level can't have the categories of its theme.</summary>
    public string DescribeThemeError(int number, LevelShape shape)
    {
        var draft = new Draft(shape, new HashSet<string>(), index);
        var invalid = shape.RequiredCategories.FirstOrDefault(name => !draft.TryAdd(byName[name]));
        return invalid == null
            ? $"levels.json: error: level {number} can't have its theme, because it has words of the levels next to it"
            : $"levels.json: error: in the theme of level {number} too many words of {invalid} fit other categories";
    }

    /// <summary>Adds a level to the history.</summary>
    public void Add(LevelContent level)
    {
        var number = levels.Count + 1;
        foreach (var (category, words) in level.Categories)
        {
            if (
                category.IsPicture
                && level.Categories.FirstOrDefault(part => part.Words.Any(word => word.Text == category.Name))
                    is { Category: { } host }
            )
            {
                pictureHosts[(category, host)] = number;
            }

            history[category] = (number, history.GetValueOrDefault(category).Uses + 1);
            usedWordSets.Add(GetWordSetKey(category, words));
            foreach (var word in words)
            {
                wordUses[word] = wordUses.GetValueOrDefault(word) + 1;
            }
        }

        if (level.Fact != null)
        {
            usedFacts.Add(level.Fact);
            lastFactLevel = number;
        }

        usedLures.UnionWith(GetMisleadingPairs(level));
        levels.Add(level);
    }

    /// <summary>A pseudo-random number that only depends on the text, the level and the collection.</summary>
    private int GetStableHash(string text, int level)
    {
        var sum = unchecked(seed * 397 + level);
        foreach (var letter in text)
        {
            sum = unchecked(sum * 31 + letter);
        }

        return new SeededRandom(sum).Next(int.MaxValue);
    }
}
