using Lexora.Gameplay.Domain;
using Lexora.LevelCompiler.Words;

namespace Lexora.LevelCompiler.Making;

/// <summary>
/// Chooses the categories and words of one level after another, so that all take their turn. Every level draws its own lots,
/// so that a mended word leaves most other levels as they are.
/// </summary>
/// <param name="isTaken">Whether a category must not stand in the level with a number.</param>
/// <param name="rest">Among so many levels in a row a category stands once.</param>
internal sealed class CategoryPicker(
    IReadOnlyList<Category> categories, int seed, Func<int, Category, bool> isTaken, Func<Category, int> rest)
{
    /// <summary>So many categories of an event's level are written for it.</summary>
    public const int OfEvent = 2;

    /// <summary>For so many levels the themes keep to the odd or the even ones.</summary>
    private const int Season = 20;

    /// <summary>Every so many levels have something to tell.</summary>
    private const int FactEvery = 3;

    /// <summary>Below this difficulty a level has the best-known words of its categories.</summary>
    private const double WellKnownBelow = 1.1;

    /// <summary>For so many it comes back only if others suit less.</summary>
    private const int LongRest = 60;

    /// <summary>So often other words are looked for.</summary>
    private const int OtherWords = 20;

    private const int MaxMisfortunes = 300;

    private readonly Dictionary<Category, (int LastLevel, int Uses)> history = [];
    private readonly Dictionary<Word, int> wordUses = [];
    private readonly HashSet<string> quartets = [];
    private readonly HashSet<(Category Picture, Category Host)> couples = [];
    private readonly HashSet<Fact> told = [];
    private readonly List<string> themes = [.. categories.Select(category => category.Theme).Distinct().Order(StringComparer.Ordinal)];
    private readonly ILookup<string, Category> holders = categories.Where(category => !category.IsPicture)
        .SelectMany(category => category.Words, (category, word) => (category, word.Text))
        .ToLookup(entry => entry.Text, entry => entry.category);

    private int lastFactLevel;

    /// <summary>What stands in a level; nothing when too many categories rest or don't go together.</summary>
    /// <param name="promised">The levels that want a category, by its name.</param>
    public LevelContent? Pick(int number, LevelShape shape, ILookup<string, int> promised)
    {
        var rested = categories.Where(category => !isTaken(number, category)
            && (category.Difficulty <= shape.Hardest || shape.Wanted.Contains(category.Name))
            && !(history.TryGetValue(category, out var past) && number - past.LastLevel < rest(category))
            && !promised[category.Name].Any(level => level > number && level - number < rest(category))).ToList();
        var misfortunes = 0;
        while (misfortunes < MaxMisfortunes)
        {
            if (Draw(number, shape, rested, new(Lot($"{rested.Count} {misfortunes}", number))) is not { } draft)
            {
                misfortunes++;
                continue;
            }

            var fact = number - lastFactLevel < FactEvery ? null : NewFact(draft);
            var content = draft.Categories.Select(category =>
                (Category: category, Words: PickWords(draft, category, fact?.Word, number, shape))).ToList();
            if (content.Find(part => quartets.Contains(Quartet(part.Category, part.Words))) is { Category: { } known })
            {
                // It would return with the very words that it had before.
                rested.Remove(known);
                continue;
            }

            Remember(number, content, fact);
            return new(content, fact);
        }

        return shape.IsOneTheme ? throw new WordFileException([WhyNot(number, shape)]) : null;
    }

    /// <summary>Which of the categories that shall stand together does not.</summary>
    private string WhyNot(int number, LevelShape shape)
    {
        var draft = new Draft(shape);
        var odd = shape.Wanted.FirstOrDefault(name => !draft.TryAdd(categories.First(category => category.Name == name)));
        return odd == null
            ? $"levels.json: error: a category of level {number}'s theme stood in a level before it"
            : $"levels.json: error: in the theme of level {number} too many words of {odd} fit other categories";
    }

    /// <summary>Categories that go together; none when the lot has fallen on some that leave no room for others.</summary>
    private Draft? Draw(int number, LevelShape shape, List<Category> rested, SeededRandom random)
    {
        var draft = new Draft(shape);
        var luck = random.Next(int.MaxValue);
        var familiarity = rested.ToDictionary(category => category, category => Familiarity(category, number, shape));
        var candidates = rested.OrderBy(category => Lot(category.Name, luck)).ToList();
        var pictures = candidates.FindAll(category => category.IsPicture);
        var plain = candidates.FindAll(category => !category.IsPicture && category.IsEmoji == (shape.Type == "emoji"));
        var isDrawn = true;
        if (shape.IsOneTheme)
        {
            isDrawn = candidates.Where(category => shape.Wanted.Contains(category.Name)).All(draft.TryAdd);
        }

        if (shape.Event != null)
        {
            // An event that nobody has written for yet has levels like any others.
            var written = plain.FindAll(category => category.IsOf(shape.Event));
            plain.RemoveAll(category => Collection.Events.Any(category.IsOf));
            for (var count = 0; count < OfEvent && categories.Any(category => category.IsOf(shape.Event)); count++)
            {
                isDrawn &= Turn(written).Exists(draft.TryAdd);
            }
        }

        for (var picture = 0; picture < shape.Pictures; picture++)
        {
            isDrawn &= Turn(pictures).Exists(category => WithWord(category.Name).Exists(host =>
                !couples.Contains((category, host)) && draft.TryAddPicture(category, host)));
        }

        // A language with few words that have several meanings does with fewer traps.
        for (var trap = 0; trap < shape.Traps; trap++)
        {
            Turn(plain).Exists(category => category.Words.Any(word =>
                WithWord(word.Text).Exists(lure => lure != category && draft.TryAddTrap(category, lure))));
        }

        if (number - lastFactLevel >= FactEvery && NewFact(draft) == null && !draft.IsFull)
        {
            Turn(plain).Exists(category => category.Facts.Any(fact => !told.Contains(fact)) && draft.TryAdd(category));
        }

        while (isDrawn && !draft.IsFull)
        {
            isDrawn = Turn(plain).Exists(draft.TryAdd);
        }

        return isDrawn ? draft : null;

        // Those of about the wanted difficulty that the player has seen least of first.
        List<Category> Turn(List<Category> among)
        {
            var difficulty = (int)(shape.Difficulty + random.Next(100) / 100.0);
            return [.. among.OrderBy(category => !shape.Wanted.Contains(category.Name))
                .ThenBy(category => Math.Abs(category.Difficulty - difficulty) + familiarity[category])];
        }

        List<Category> WithWord(string text) => [.. holders[text].Where(category =>
            familiarity.ContainsKey(category) && category.IsEmoji == (shape.Type == "emoji"))
            .OrderBy(category => !shape.Wanted.Contains(category.Name)).ThenBy(category => familiarity[category])];
    }

    /// <summary>A number that depends on the two and on the collection, and not on what else there is.</summary>
    private int Lot(string name, int level)
    {
        var sum = unchecked(seed * 397 + level);
        foreach (var letter in name)
        {
            sum = unchecked(sum * 31 + letter);
        }

        return new SeededRandom(sum).Next(int.MaxValue);
    }

    /// <summary>How much the player has seen of a category and its like.</summary>
    private int Familiarity(Category category, int number, LevelShape shape)
    {
        // A theme has its day where there is a rhythm. Elsewhere half of them prefer the odd levels, so that no level is much
        // like the one before it.
        var isOffTurn = shape.Rhythm is { } rhythm
            ? themes.IndexOf(category.Theme) % rhythm.Days != rhythm.Day
            : Lot(category.Theme, number / Season) % 2 != number % 2;
        var (lastLevel, uses) = history.GetValueOrDefault(category, (-LongRest, 0));
        return uses + (number - lastLevel < LongRest ? 1 : 0) + (isOffTurn ? 1 : 0);
    }

    private Fact? NewFact(Draft draft) => draft.Categories.SelectMany(category => category.Facts.Where(fact => !told.Contains(fact)
        && (fact.Word == null || draft.GivenTo(category).Concat(draft.Certain(category)).Contains(fact.Word)))).FirstOrDefault();

    /// <summary>The words that were seen least. If they stood together before, a lot looks for others that did not.</summary>
    private IReadOnlyList<Word> PickWords(Draft draft, Category category, Word? wanted, int number, LevelShape shape)
    {
        var (given, certain) = (draft.GivenTo(category), draft.Certain(category));
        var words = Choose(0);
        for (var lot = 1; lot <= OtherWords && quartets.Contains(Quartet(category, words)); lot++)
        {
            words = Choose(lot);
        }

        return words;

        List<Word> Choose(int lot) =>
        [
            .. given, .. certain.OrderBy(word => word != wanted)
                .ThenBy(word => lot > 0 ? 0 : wordUses.GetValueOrDefault(word))
                .ThenBy(word => lot == 0 && shape.Difficulty < WellKnownBelow ? 0 : Lot(word.Text, number + lot * 1000))
                .Take(LevelShape.Columns - given.Count),
        ];
    }

    private void Remember(int number, List<(Category Category, IReadOnlyList<Word> Words)> content, Fact? fact)
    {
        foreach (var (category, words) in content)
        {
            if (category.IsPicture && content.Find(part => part.Words.Any(word => word.Text == category.Name)) is { Category: { } host })
            {
                couples.Add((category, host));
            }

            history[category] = (number, history.GetValueOrDefault(category).Uses + 1);
            quartets.Add(Quartet(category, words));
            foreach (var word in words)
            {
                wordUses[word] = wordUses.GetValueOrDefault(word) + 1;
            }
        }

        if (fact != null)
        {
            told.Add(fact);
            lastFactLevel = number;
        }
    }

    private static string Quartet(Category category, IEnumerable<Word> words) =>
        $"{category.Name}: {string.Join(", ", words.Select(word => word.Text).Order(StringComparer.Ordinal))}";
}
