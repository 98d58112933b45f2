using Lexora.Gameplay.Domain;
using Lexora.LevelCompiler.Checking;
using Lexora.LevelCompiler.Words;

namespace Lexora.LevelCompiler.Making;

/// <summary>Chooses random categories for a level.</summary>
internal sealed partial class CategoryPicker
{
    /// <summary>
    /// Number of levels for which a theme is preferred on either odd or even levels. After that, the choice between odd
    /// and even is made again.
    /// </summary>
    private const int LevelsPerThemeTurn = 20;

    /// <summary>For this many levels after its last use, a category has a lower priority than others.</summary>
    private const int LongRest = 60;

    /// <summary>
    /// The maximum number of categories that are searched for a misleading word, starting with the most suitable ones.
    /// </summary>
    private const int MaxOwners = 100;

    /// <summary>
    /// Added to the rank of a category to sort it after all others. No other part of the rank is as high.
    /// </summary>
    private const int LowPriority = 1 << 20;

    private readonly List<string> themes =
    [
        .. categories.Select(category => category.Theme).Distinct().Order(StringComparer.Ordinal),
    ];

    /// <summary>All categories except pictures, by the words that they contain.</summary>
    private readonly ILookup<string, Category> byWord = categories
        .Where(category => !category.IsPicture)
        .SelectMany(category => category.Words, (category, word) => (category, word.Text))
        .ToLookup(entry => entry.Text, entry => entry.category);

    /// <summary>
    /// For each category, its words that also fit another category, each with that other category. Filled on demand.
    /// </summary>
    private readonly Dictionary<Category, List<(Word Word, Category Lure)>> lures = [];

    /// <summary>
    /// Chooses random categories that can be in the same level. Returns null if the categories chosen first can't be
    /// combined with enough others.
    /// </summary>
    private Draft? DrawCategories(
        int number,
        LevelShape shape,
        List<Category> available,
        Dictionary<Category, int> familiarity,
        HashSet<string> excludedWords,
        RestRules rules,
        SeededRandom random
    )
    {
        var draft = new Draft(shape, excludedWords, index, usedLures);
        var shuffleKey = random.Next(int.MaxValue);
        var candidates = SortByRank(available, category => unchecked((category.StableHash ^ shuffleKey) * 0x2545F491));
        var pictures = candidates.FindAll(category => category.IsPicture);
        var plain = candidates.FindAll(category => !category.IsPicture && category.IsEmoji == (shape.Type == "emoji"));
        var required = candidates.FindAll(category => shape.RequiredCategories.Contains(category.Name));

        // If the level was recorded, start with the rows that it keeps.
        var kept = shape
            .Recorded?.Categories.Where(row => shape.RequiredCategories.Contains(row.Category.Name))
            .ToList()
            ?? [];
        if (!draft.TryAddAll(kept))
        {
            draft = new Draft(shape, excludedWords, index, usedLures);
        }

        // Add the required categories, unless one is a picture. Pictures have to be added first, each together with the
        // category that contains its icon tile.
        if (!required.Exists(category => category.IsPicture) && !TryAddRequired())
        {
            return null;
        }

        while (draft.Pictures < shape.Pictures)
        {
            if (
                !SortBySuitability(pictures)
                    .Exists(category => FindHosts(category).Exists(host => TryAddPicture(category, host)))
            )
            {
                return null;
            }
        }

        if (!TryAddRequired())
        {
            return null;
        }

        // If one category of an existing level is replaced, keep the misleading words in its other categories.
        foreach (var (word, owner, lure) in MisleadingWords.FindAll(shape.Recorded?.Categories ?? []))
        {
            if (draft.Categories.Contains(owner) && draft.Categories.Contains(lure))
            {
                draft.TryAddMisleadingWord(word, owner, lure);
            }
        }

        // Add most clever rows after the misleading words on hard levels, and all of them if only one row is replaced.
        // Misleading words are more important there, and clever rows would take their place.
        AddCleverRows(
            shape.Recorded != null ? 0
            : shape.IsHard ? 1
            : shape.CleverRows
        );
        while (
            draft.MisleadingWords < shape.MisleadingWords
            && ((shape.IsHard && TryAddMisleadingWord(fromSameRow: 2)) || TryAddMisleadingWord(fromSameRow: 1))
        ) { }

        AddCleverRows(shape.CleverRows);

        if (number - lastFactLevel >= FactInterval && FindFact(draft, shape) == null && !draft.IsFull)
        {
            SortBySuitability(plain).Exists(category => HasNewFact(category, shape) && draft.TryAdd(category));
        }

        while (!draft.IsFull)
        {
            if (!SortBySuitability(plain).Exists(draft.TryAdd))
            {
                return null;
            }
        }

        return draft;

        bool TryAddRequired() =>
            required.TrueForAll(category =>
                draft.Categories.Contains(category) || (!category.IsPicture && draft.TryAdd(category))
            );

        bool TryAddPicture(Category picture, Category host) =>
            !(pictureHosts.TryGetValue((picture, host), out var last) && number - last < rules.PictureRest)
            && draft.TryAddPicture(picture, host);

        List<Category> FindHosts(Category picture) =>
            [
                .. byWord[picture.Name]
                    .Where(category => familiarity.ContainsKey(category) && category.IsEmoji == (shape.Type == "emoji"))
                    .OrderBy(category => !shape.RequiredCategories.Contains(category.Name))
                    .ThenBy(category => familiarity[category]),
            ];

        void AddCleverRows(int planned)
        {
            while (
                !draft.IsFull
                && draft.Categories.Count(category => category.IsClever) < planned
                && SortBySuitability(plain).Exists(category => category.IsClever && draft.TryAdd(category))
            ) { }
        }

        // Adds a misleading word. If its second category isn't in the level yet, at least the given number of words from
        // the same row must fit that category.
        bool TryAddMisleadingWord(int fromSameRow) =>
            (draft.IsFull ? draft.Categories : SortBySuitability(plain))
                .Where(owner => shape.HasSingleTheme || number <= LevelPlan.GentleUpTo || index.IsWellDefined(owner))
                .Take(MaxOwners)
                .Any(owner =>
                    FindLures(owner)
                        .Where(pair =>
                            familiarity.ContainsKey(pair.Lure)
                            && !plannedLures.Contains((pair.Word.Text, pair.Lure))
                            && (
                                fromSameRow == 1
                                || draft.Categories.Contains(pair.Lure)
                                || FindLures(owner).Count(other => other.Lure == pair.Lure) >= fromSameRow
                            )
                        )
                        .OrderBy(pair => !draft.Categories.Contains(pair.Lure))
                        .ThenBy(pair => familiarity[pair.Lure])
                        .ThenBy(pair => pair.Lure.StableHash ^ shuffleKey)
                        .Any(pair => draft.TryAddMisleadingWord(pair.Word, owner, pair.Lure))
                );

        // Sorts required categories first, then those of the planned difficulty that players have seen least.
        List<Category> SortBySuitability(List<Category> among)
        {
            var difficulty = (int)(shape.Difficulty + random.Next(100) / 100.0);
            var others = draft.Categories.Where(category => !shape.RequiredCategories.Contains(category.Name)).ToList();
            var hasEnoughKnown = others.Count(category => known.Contains(category.Name)) * 2 >= others.Count;
            return SortByRank(among, category =>
                Math.Abs(category.Difficulty - difficulty)
                + familiarity[category]
                + (required.Contains(category) ? 0 : LowPriority)
                + (hasEnoughKnown && known.Contains(category.Name) ? LowPriority / 2 : 0)
                + (shape.AvoidsObviousRows && category.IsObvious ? LowPriority / 4 : 0)
            );
        }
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

    /// <summary>
    /// Sorts by rank, the lowest first, and keeps the order of equal ranks. Optimized for speed, because generating
    /// levels spends most of its time here.
    /// </summary>
    private static List<Category> SortByRank(List<Category> among, Func<Category, int> getRank)
    {
        var ranks = new long[among.Count];
        for (var place = 0; place < ranks.Length; place++)
        {
            ranks[place] = ((long)getRank(among[place]) << 32) + place;
        }

        Array.Sort(ranks);
        return [.. ranks.Select(rank => among[(int)rank])];
    }

    /// <summary>
    /// Returns how familiar a category is: its number of uses, plus 1 if it was used recently, plus 1 if this level
    /// should avoid its theme. Lower values are preferred.
    /// </summary>
    private int GetFamiliarity(Category category, int number, HashSet<string> postponedThemes)
    {
        var (lastLevel, uses) = history.GetValueOrDefault(category, (-LongRest, 0));
        return uses + (number - lastLevel < LongRest ? 1 : 0) + (postponedThemes.Contains(category.Theme) ? 1 : 0);
    }

    /// <summary>
    /// Whether a level should avoid a theme, so that successive levels differ. In daily challenges, each theme is
    /// preferred on one day of the week. In other collections, each theme is preferred on either odd or even levels.
    /// </summary>
    private bool IsPostponed(string theme, int number, LevelShape shape) =>
        shape.ThemeCycle is { } cycle
            ? themes.IndexOf(theme) % cycle.Days != cycle.Day
            : GetStableHash(theme, number / LevelsPerThemeTurn) % 2 != number % 2;
}
