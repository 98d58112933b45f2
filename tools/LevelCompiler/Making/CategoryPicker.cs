using Lexora.Gameplay.Domain;
using Lexora.LevelCompiler.Checking;
using Lexora.LevelCompiler.Words;

namespace Lexora.LevelCompiler.Making;

/// <summary>
/// Chooses the categories and words of one level after another, so that all take their turn. Every level draws its own lots,
/// so that a mended word leaves most other levels as they are.
/// </summary>
/// <param name="rest">Among so many levels in a row a category stands once.</param>
/// <param name="known">Categories that the player has probably met elsewhere: in no level are they more than half of those it needn't have.</param>
internal sealed class CategoryPicker(
    IReadOnlyList<Category> categories,
    CategoryIndex index,
    int seed,
    Func<Category, int> rest,
    IReadOnlySet<string> known
)
{
    /// <summary>When a category returns, at least this many of its words are new, if it has as many to spare.</summary>
    private const int NewWords = 2;

    /// <summary>Related categories are at least this many levels apart, so that three levels are between them.</summary>
    public const int RelatedDistance = 4;

    /// <summary>After this many failed attempts, categories that must be in the level may return with the same words.</summary>
    private const int AttemptsForNewWords = 60;

    /// <summary>For a misleading word only the most suitable categories are tried.</summary>
    private const int MaxOwners = 100;

    /// <summary>For so many levels the themes keep to the odd or the even ones.</summary>
    private const int Season = 20;

    /// <summary>Every so many levels have something to tell.</summary>
    private const int FactInterval = 3;

    /// <summary>Below this difficulty a level has the best-known words of its categories.</summary>
    private const double WellKnownBelow = 1.1;

    /// <summary>For so many it comes back only if others suit less.</summary>
    private const int LongRest = 60;

    /// <summary>So often other words are looked for.</summary>
    private const int OtherWords = 20;

    private const int MaxAttempts = 300;

    /// <summary>What is dealt anew in place of something known has other ways to come about.</summary>
    private const int MaxReplacementAttempts = 20;

    /// <summary>More than a player sees of a category: whoever has this added to it comes after all others.</summary>
    private const int LowPriority = 1 << 20;

    private readonly Dictionary<Category, (int LastLevel, int Uses)> history = [];
    private readonly List<LevelContent> picked = [];
    private readonly Dictionary<Word, int> wordUses = [];
    private readonly HashSet<string> usedWordSets = [];
    private readonly Dictionary<(Category Picture, Category Host), int> couples = [];
    private readonly HashSet<Fact> usedFacts = [];
    private readonly List<string> themes =
    [
        .. categories.Select(category => category.Theme).Distinct().Order(StringComparer.Ordinal),
    ];
    private readonly ILookup<string, Category> holders = categories
        .Where(category => !category.IsPicture)
        .SelectMany(category => category.Words, (category, word) => (category, word.Text))
        .ToLookup(entry => entry.Text, entry => entry.category);

    private readonly Dictionary<string, Category> byName = categories.ToDictionary(category => category.Name);
    private readonly AccidentalRows chances = new(categories);

    /// <summary>The words of each category that fit another one, with that category.</summary>
    private readonly Dictionary<Category, List<(Word Word, Category Lure)>> lures = [];

    private int lastFactLevel;
    private int pause;

    /// <summary>What was seen last may return: some time passes before the next levels.</summary>
    /// <param name="planned">How they were dealt before: the words that stand together there don't elsewhere.</param>
    public void Begin(IEnumerable<LevelContent> planned)
    {
        pause = picked.Count;
        usedWordSets.UnionWith(
            planned
                .SelectMany(level => level.Categories)
                .Where(part => part.Words.Count == LevelShape.Columns)
                .Select(part => WordSetKey(part.Category, part.Words))
        );
    }

    /// <summary>What stands in the next level; nothing when too many categories rest or don't go together.</summary>
    /// <param name="next">What the levels after it shall have.</param>
    /// <param name="isFree">Whether a category may stand in this level.</param>
    /// <param name="rules">How long categories rest.</param>
    public LevelContent? Pick(
        LevelShape shape,
        IReadOnlyList<LevelContent> next,
        Func<Category, bool> isFree,
        RestRules rules
    )
    {
        var number = picked.Count + 1;
        var crowded = FindOverusedTraits([.. picked.Skip(pause)], next);
        var promised = next.Index()
            .SelectMany(level => level.Item.Categories, (level, part) => (category: part.Category, level.Index))
            .GroupBy(promise => promise.category)
            .ToDictionary(promise => promise.Key, promise => promise.Min(level => level.Index) + 1);
        var distance = rules.RelatedDistance - 1;
        var related = picked
            .Skip(Math.Max(pause, picked.Count - distance))
            .Concat(next.Take(distance))
            .SelectMany(level => level.Categories)
            .SelectMany(part => index.FindRelated(part.Category))
            .ToHashSet();
        var rested = categories
            .Where(category =>
                (
                    category.Difficulty <= shape.MaxDifficulty
                    && !(
                        history.TryGetValue(category, out var past)
                        && number - past.LastLevel < rest(category) / rules.Divisor
                    )
                    && !(promised.TryGetValue(category, out var levels) && levels < rest(category) / rules.Divisor)
                    && !category.Traits.Any(crowded.Contains)
                    && !related.Contains(category)
                    && isFree(category)
                ) || shape.RequiredCategories.Contains(category.Name)
            )
            .ToList();

        var resting = GetRecentWords(shape, next);
        var offTurn = themes.Where(theme => IsOffTurn(theme, number, shape)).ToHashSet();
        var familiarity = rested.ToDictionary(category => category, category => Familiarity(category, number, offTurn));
        var misfortunes = 0;
        while (misfortunes < (shape.Before == null ? MaxAttempts : MaxReplacementAttempts))
        {
            if (
                Draw(
                    number,
                    shape,
                    rested,
                    familiarity,
                    resting,
                    rules,
                    new(StableHash($"{rested.Count} {misfortunes}", number))
                )
                is not { } draft
            )
            {
                misfortunes++;
                continue;
            }

            var content = Fill(draft, number, shape);
            if (content.Categories.FirstOrDefault(part => IsStale(part.Category, part.Words)).Category is { } stale)
            {
                if (!shape.RequiredCategories.Contains(stale.Name))
                {
                    // It would return with the words that it had before.
                    rested.Remove(stale);
                    familiarity.Remove(stale);
                    continue;
                }

                if (!shape.HasSingleTheme && misfortunes < AttemptsForNewWords)
                {
                    misfortunes++;
                    continue;
                }
            }

            if (!shape.HasSingleTheme && FindUnfairWord(content, draft) is { } invalid)
            {
                resting.Add(invalid.Root);
                misfortunes++;
                continue;
            }

            return Take(content);
        }

        return shape.HasSingleTheme ? throw new WordFileException([DescribeThemeError(number, shape)]) : null;
    }

    /// <summary>
    /// The next level as it was dealt before. A word that has come to fit another of its categories makes way, and so does one without which
    /// there is no row by chance; nothing when the categories themselves don't go together any more.
    /// </summary>
    public LevelContent? ReuseLevel(LevelShape shape, IReadOnlyList<LevelContent> next)
    {
        var resting = GetRecentWords(shape, next);
        while (shape.Before != null)
        {
            var draft = new Draft(shape, resting, index);
            if (!draft.TryAddAll(shape.Before))
            {
                break;
            }

            var content = Fill(draft, picked.Count + 1, shape);
            if (FindUnfairWord(content, draft) is not { } invalid)
            {
                return Take(content);
            }

            resting.Add(invalid.Root);
        }

        return null;
    }

    /// <summary>
    /// A word that makes a second solution possible, or that completes a row by chance whose category isn't in the level. Of several,
    /// the one is returned whose category has most other words. Null if the level is fair, or if no such word can be replaced.
    /// </summary>
    private Word? FindUnfairWord(LevelContent content, Draft draft) =>
        (
            chances.In(content.Categories)?.Words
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

    /// <summary>
    /// The words of the level before and of the next one, since no word is on two levels in a row. If the next level's words aren't
    /// chosen yet, its categories keep all of theirs, except for those that categories required here have as well.
    /// </summary>
    private HashSet<string> GetRecentWords(LevelShape shape, IReadOnlyList<LevelContent> next) =>
        (picked.Count == pause ? [] : picked[^1].Categories.SelectMany(part => part.Words))
            .Concat(
                next.Take(1)
                    .SelectMany(level => level.Categories)
                    .SelectMany(part =>
                        part.Words.Count > 0
                            ? part.Words
                            : part.Category.Words.Where(word =>
                                !GetRequiredCategories(shape).Any(other => other.Claims(word))
                            )
                    )
            )
            .SelectMany(word => new[] { word.Root, word.Emoji ?? word.Root })
            .ToHashSet();

    private IEnumerable<Category> GetRequiredCategories(LevelShape shape) =>
        shape.RequiredCategories.Select(name => byName[name]);

    private LevelContent Fill(Draft draft, int number, LevelShape shape)
    {
        var fact = number - lastFactLevel < FactInterval ? null : NewFact(draft, shape);
        return new(
            [.. draft.Categories.Select(category => (category, PickWords(draft, category, fact?.Word, number, shape)))],
            fact
        );
    }

    /// <summary>The habits of which one more between the levels before and after would be too many, among its neighbours or in all.</summary>
    private static HashSet<CategoryTrait> FindOverusedTraits(
        IReadOnlyList<LevelContent> before,
        IReadOnlyList<LevelContent> after
    )
    {
        var levels = before.Count + 1 + after.Count;
        return
        [
            .. before
                .Append(new([], null))
                .Concat(after)
                .Index()
                .SelectMany(
                    level => level.Item.Categories.SelectMany(part => part.Category.Traits).Distinct(),
                    (level, habit) => (habit, level.Index)
                )
                .GroupBy(use => use.habit, use => use.Index)
                .Where(uses => IsCrowded(uses.Key, [.. uses]))
                .Select(uses => uses.Key),
        ];

        bool IsCrowded(CategoryTrait habit, List<int> uses) =>
            (uses.Count + 1) * habit.WindowSize > levels * habit.MaxUses
            || Enumerable
                .Range(before.Count - habit.WindowSize + 1, habit.WindowSize)
                .Any(first => uses.Count(use => use >= first && use < first + habit.WindowSize) >= habit.MaxUses);
    }

    /// <summary>Which of the categories that shall stand together does not.</summary>
    private string DescribeThemeError(int number, LevelShape shape)
    {
        var draft = new Draft(shape, new HashSet<string>(), index);
        var invalid = shape.RequiredCategories.FirstOrDefault(name =>
            !draft.TryAdd(categories.First(category => category.Name == name))
        );
        return invalid == null
            ? $"levels.json: error: a category of level {number}'s theme stood in a level before it"
            : $"levels.json: error: in the theme of level {number} too many words of {invalid} fit other categories";
    }

    /// <summary>Categories that go together; none when the lot has fallen on some that leave no room for others.</summary>
    private Draft? Draw(
        int number,
        LevelShape shape,
        List<Category> rested,
        Dictionary<Category, int> familiarity,
        HashSet<string> resting,
        RestRules rules,
        SeededRandom random
    )
    {
        var draft = new Draft(shape, resting, index);
        var luck = random.Next(int.MaxValue);
        var candidates = InOrder(rested, category => unchecked((category.StableHash ^ luck) * 0x2545F491));
        var pictures = candidates.FindAll(category => category.IsPicture);
        var plain = candidates.FindAll(category => !category.IsPicture && category.IsEmoji == (shape.Type == "emoji"));
        var wanted = candidates.FindAll(category => shape.RequiredCategories.Contains(category.Name));

        // A picture comes with the category that has its name.
        var isDrawn = wanted.Exists(category => category.IsPicture) || HasWanted();
        for (var picture = 0; picture < shape.Pictures; picture++)
        {
            isDrawn &= Turn(pictures)
                .Exists(category =>
                    WithWord(category.Name)
                        .Exists(host =>
                            !(couples.TryGetValue((category, host), out var last) && number - last < rules.PictureRest)
                            && draft.TryAddPicture(category, host)
                        )
                );
        }

        if (!isDrawn || !HasWanted())
        {
            return null;
        }

        if (shape.HasCleverRow && !draft.Categories.Any(category => category.IsClever))
        {
            Turn(plain).Exists(category => category.IsClever && draft.TryAdd(category));
        }

        // A language with few words that have several meanings makes do with fewer misleading ones.
        while (draft.MisleadingWords < shape.MisleadingWords && TryAddMisleadingWord()) { }

        if (number - lastFactLevel >= FactInterval && NewFact(draft, shape) == null && !draft.IsFull)
        {
            Turn(plain)
                .Exists(category =>
                    category.Facts.Any(fact =>
                        !usedFacts.Contains(fact)
                        && (fact.Word == null || shape.GetPossibleWords(category).Contains(fact.Word))
                    ) && draft.TryAdd(category)
                );
        }

        while (isDrawn && !draft.IsFull)
        {
            isDrawn = Turn(plain).Exists(draft.TryAdd);
        }

        return isDrawn ? draft : null;

        bool HasWanted() =>
            wanted.TrueForAll(category =>
                draft.Categories.Contains(category) || (!category.IsPicture && draft.TryAdd(category))
            );

        // Those of about the wanted difficulty that the player has seen least of first.
        List<Category> Turn(List<Category> among)
        {
            var difficulty = (int)(shape.Difficulty + random.Next(100) / 100.0);
            var others = draft.Categories.Where(category => !shape.RequiredCategories.Contains(category.Name)).ToList();
            var hasKnown = others.Count(category => known.Contains(category.Name)) * 2 >= others.Count;
            return InOrder(among, category =>
                Math.Abs(category.Difficulty - difficulty)
                + familiarity[category]
                + (wanted.Contains(category) ? 0 : LowPriority)
                + (hasKnown && known.Contains(category.Name) ? LowPriority / 2 : 0)
            );
        }

        bool TryAddMisleadingWord() =>
            (draft.IsFull ? draft.Categories : Turn(plain))
                .Where(index.IsWellDefined)
                .Take(MaxOwners)
                .Any(owner =>
                    FindLures(owner)
                        .Where(pair => familiarity.ContainsKey(pair.Lure))
                        .OrderBy(pair => !draft.Categories.Contains(pair.Lure))
                        .ThenBy(pair => familiarity[pair.Lure])
                        .ThenBy(pair => pair.Lure.StableHash ^ luck)
                        .Any(pair => draft.TryAddMisleadingWord(pair.Word, owner, pair.Lure))
                );

        List<Category> WithWord(string text) =>
            [
                .. holders[text]
                    .Where(category => familiarity.ContainsKey(category) && category.IsEmoji == (shape.Type == "emoji"))
                    .OrderBy(category => !shape.RequiredCategories.Contains(category.Name))
                    .ThenBy(category => familiarity[category]),
            ];
    }

    private List<(Word Word, Category Lure)> FindLures(Category owner) =>
        lures.TryGetValue(owner, out var pairs)
            ? pairs
            : lures[owner] = [
                .. owner.Words.SelectMany(
                    word =>
                        index
                            .FindFitting(word)
                            .Where(lure =>
                                lure != owner
                                && !lure.IsPicture
                                && lure.IsEmoji == owner.IsEmoji
                                && !lure.HasInName(word)
                            ),
                    (word, lure) => (word, lure)
                ),
            ];

    /// <summary>Those with the lowest rank first, and else as they were. Most of the time goes by here.</summary>
    private static List<Category> InOrder(List<Category> among, Func<Category, int> rankOf)
    {
        var ranks = new long[among.Count];
        for (var place = 0; place < ranks.Length; place++)
        {
            ranks[place] = ((long)rankOf(among[place]) << 32) + place;
        }

        Array.Sort(ranks);
        return [.. ranks.Select(rank => among[(int)rank])];
    }

    /// <summary>A number that depends on the two and on the collection, and not on what else there is.</summary>
    private int StableHash(string name, int level)
    {
        var sum = unchecked(seed * 397 + level);
        foreach (var letter in name)
        {
            sum = unchecked(sum * 31 + letter);
        }

        return new SeededRandom(sum).Next(int.MaxValue);
    }

    /// <summary>How much the player has seen of a category and its like.</summary>
    private int Familiarity(Category category, int number, HashSet<string> offTurn)
    {
        var (lastLevel, uses) = history.GetValueOrDefault(category, (-LongRest, 0));
        return uses + (number - lastLevel < LongRest ? 1 : 0) + (offTurn.Contains(category.Theme) ? 1 : 0);
    }

    /// <summary>
    /// A theme has its day where there is a rhythm. Elsewhere half of them prefer the odd levels, so that no level is much like the one
    /// before it.
    /// </summary>
    private bool IsOffTurn(string theme, int number, LevelShape shape) =>
        shape.ThemeCycle is { } rhythm
            ? themes.IndexOf(theme) % rhythm.Days != rhythm.Day
            : StableHash(theme, number / Season) % 2 != number % 2;

    private Fact? NewFact(Draft draft, LevelShape shape) =>
        draft
            .Categories.SelectMany(category =>
                category.Facts.Where(fact =>
                    !usedFacts.Contains(fact)
                    && (
                        fact.Word == null
                        || (
                            WordsBefore(shape, category)
                            ?? draft.GetRequiredWords(category).Concat(draft.GetUnambiguousWords(category))
                        ).Contains(fact.Word)
                    )
                )
            )
            .FirstOrDefault();

    /// <summary>What a category had in this level when it was dealt last, if it was there.</summary>
    private static IReadOnlyList<Word>? WordsBefore(LevelShape shape, Category category) =>
        shape.Before?.Categories.FirstOrDefault(part => part.Category == category).Words;

    /// <summary>The words it had here before, or those that were seen least. If they stood together before, a lot looks for others that did not.</summary>
    private IReadOnlyList<Word> PickWords(Draft draft, Category category, Word? wanted, int number, LevelShape shape)
    {
        var (given, certain) = (draft.GetRequiredWords(category), draft.GetUnambiguousWords(category));
        var before = WordsBefore(shape, category) ?? [];
        if (
            before.Count == LevelShape.Columns
            && given.TrueForAll(before.Contains)
            && before.Except(given).All(certain.Contains)
            && category.Keys.All(before.Contains)
        )
        {
            return before;
        }

        var words = Choose(0);
        for (var lot = 1; lot <= OtherWords && IsStale(category, words); lot++)
        {
            words = Choose(lot);
        }

        return words;

        List<Word> Choose(int lot) =>
            [
                .. given,
                .. certain
                    .OrderBy(word => !word.IsKey)
                    .ThenBy(word => word != wanted)
                    .ThenBy(word => lot > 0 || !before.Contains(word))
                    .ThenBy(word => lot > 0 ? 0 : wordUses.GetValueOrDefault(word))
                    .ThenBy(word =>
                        lot == 0 && shape.Difficulty < WellKnownBelow ? 0 : StableHash(word.Text, number + lot * 1000)
                    )
                    .Take(LevelShape.Columns - given.Count),
            ];
    }

    /// <summary>Whether a category had these words before, or too many of them when it was last used.</summary>
    private bool IsStale(Category category, IReadOnlyList<Word> words) =>
        usedWordSets.Contains(WordSetKey(category, words))
        || (
            history.TryGetValue(category, out var past)
            && words.Except(WordsIn(past.LastLevel, category)).Count() < GetMinNewWords(category)
        );

    /// <summary>How many words must be new when a category returns.</summary>
    public static int GetMinNewWords(Category category) =>
        Math.Min(NewWords, category.Words.Count - LevelShape.Columns);

    private IEnumerable<Word> WordsIn(int level, Category category) =>
        picked[level - 1].Categories.First(part => part.Category == category).Words;

    private LevelContent Take(LevelContent level)
    {
        var number = picked.Count + 1;
        foreach (var (category, words) in level.Categories)
        {
            if (
                category.IsPicture
                && level.Categories.FirstOrDefault(part => part.Words.Any(word => word.Text == category.Name))
                    is { Category: { } host }
            )
            {
                couples[(category, host)] = number;
            }

            history[category] = (number, history.GetValueOrDefault(category).Uses + 1);
            usedWordSets.Add(WordSetKey(category, words));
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

        picked.Add(level);
        return level;
    }

    private static string WordSetKey(Category category, IEnumerable<Word> words) =>
        $"{category.Name}: {string.Join(", ", words.Select(word => word.Text).Order(StringComparer.Ordinal))}";
}
