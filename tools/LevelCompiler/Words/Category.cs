using Lexora.Gameplay.Domain;

namespace Lexora.LevelCompiler.Words;

/// <summary>A category with its words, in capitals.</summary>
/// <param name="name">
/// A category whose name has an emoji is a picture category: its words merge into that picture.
/// </param>
/// <param name="theme">The name of the word file that contains the category.</param>
/// <param name="neighbors">The names of categories that are too close to this one for the same level.</param>
/// <param name="alsoFits">Words of other categories that players could also put into this one.</param>
/// <param name="lookedAt">
/// Words that an editor has checked, so there are no warnings about them in this category.
/// </param>
internal sealed class Category(
    Word name,
    int difficulty,
    string theme,
    IReadOnlySet<string> neighbors,
    IReadOnlyList<Word> words,
    IEnumerable<Word> alsoFits,
    IReadOnlyList<Fact> facts,
    IReadOnlyList<Word>? lookedAt = null
)
{
    /// <summary>Placeholder in a category's name for the missing half of each word, as in ___ CHAIR.</summary>
    public const string GapMark = "___";

    /// <summary>
    /// The minimum number of letters that all words must share at their start or end. Any other word with these letters
    /// then also fits the category.
    /// </summary>
    private const int ShortestAffix = 3;

    /// <summary>Two categories with at least this many shared words are related.</summary>
    private const int SharedByRelated = 3;

    /// <summary>Roots and emojis of all words that fit the category.</summary>
    private readonly HashSet<string> fitting =
    [
        .. words.Concat(alsoFits).Select(word => word.Root),
        .. words.Select(word => word.Emoji).OfType<string>(),
    ];

    /// <summary>All words that fit the category.</summary>
    private readonly List<Word> listed = [.. words, .. alsoFits];

    /// <summary>Roots of the words in the category's name.</summary>
    private readonly HashSet<string> nameWords = [name.Root, .. name.Text.Split(' ').Select(name.Grammar.RootOf)];

    private readonly string start = FindCommonLetters(words, letters => letters);
    private readonly string end = FindCommonLetters(words, letters => letters.Reverse());

    public string Name => name.Text;

    public Word Title => name;

    public string? Emoji => name.Emoji;

    public int Difficulty => difficulty;

    public string Theme => theme;

    public IReadOnlySet<string> RelatedCategories => neighbors;

    /// <summary>The words, the best known first.</summary>
    public IReadOnlyList<Word> Words => words;

    /// <summary>The words that are included whenever a level uses this category.</summary>
    public IReadOnlyList<Word> Keys { get; } = [.. words.Where(word => word.IsKey)];

    public IReadOnlyList<Fact> Facts => facts;

    /// <summary>The emojis of the name and the words, if they have any.</summary>
    public IEnumerable<(string Text, string Emoji)> Emojis =>
        Words.Append(name).Where(word => word.Emoji != null).Select(word => (word.Text, word.Emoji!));

    public bool IsPicture => Emoji != null;

    /// <summary>
    /// Whether the category has a clever rule: a gap to fill, a play on letters, or a property that unrelated things
    /// have in common.
    /// </summary>
    public bool IsClever { get; init; } = name.Text.Contains(GapMark, StringComparison.Ordinal);

    /// <summary>
    /// Whether everybody finds the category's words at once, unless a word of another row misleads them.
    /// </summary>
    public bool IsObvious => Difficulty == 1 && !IsClever && !IsPicture;

    /// <summary>Whether every word has an emoji of its own.</summary>
    public bool IsEmoji { get; } = name.Emoji == null && words.All(word => word.Emoji != null);

    /// <summary>
    /// Whether the name has a gap that each word of the category fills, such as ___ CHAIR with ARM and WHEEL.
    /// </summary>
    public bool IsGap => Name.Contains(GapMark, StringComparison.Ordinal);

    /// <summary>
    /// The first word of the name, such as THEY in THEY FLY. Players would find several names with the same first word
    /// repetitive. Empty if the name is a single word.
    /// </summary>
    public string Formula { get; } = name.Text.IndexOf(' ') is > 0 and var end ? name.Text[..end] : "";

    /// <summary>Properties that players would find repetitive on many levels.</summary>
    public IReadOnlyList<CategoryTrait> Traits => field ??= [.. CategoryTrait.FindAll(this)];

    /// <summary>A pseudo-random number that only depends on the name.</summary>
    public int StableHash { get; } =
        new SeededRandom(name.Text.Aggregate(7, (sum, letter) => unchecked(sum * 31 + letter))).Next(int.MaxValue);

    /// <summary>Whether this category and another one are too similar for the same level.</summary>
    public bool IsTooSimilarTo(Category other) =>
        (Theme == other.Theme && !IsPicture && !other.IsPicture)
        || Traits.Any(other.Traits.Contains)
        || IsRelatedTo(other);

    /// <summary>Whether the category was written for an event.</summary>
    public bool BelongsToEvent(string? theme) =>
        theme != null && Theme.StartsWith($"{theme}-", StringComparison.Ordinal);

    /// <summary>Whether this category and another one are about the same subject.</summary>
    public bool IsRelatedTo(Category other) => IsNeighborOf(other) || CountSharedWords(other) >= SharedByRelated;

    /// <summary>Whether the word files list either category as too close to the other one.</summary>
    public bool IsNeighborOf(Category other) =>
        RelatedCategories.Contains(other.Name) || other.RelatedCategories.Contains(Name);

    /// <summary>Returns how many words of the two categories fit both of them.</summary>
    public int CountSharedWords(Category other) =>
        Words.Count(other.Claims) + other.Words.Count(word => Claims(word) && !Words.Contains(word));

    /// <summary>
    /// Whether a player could put a word into this category: the word or its emoji is listed for the category, or the
    /// word starts or ends with the letters that all words of the category have in common.
    /// </summary>
    public bool Fits(Word word) =>
        fitting.Contains(word.Root)
        || (word.Emoji != null && fitting.Contains(word.Emoji))
        || (start.Length > 0 && word.Text.StartsWith(start, StringComparison.Ordinal))
        || (end.Length > 0 && word.Text.EndsWith(end, StringComparison.Ordinal));

    /// <summary>
    /// Whether a word of another category can mislead players into this one. Stricter than <see cref="Fits"/>: if a
    /// listed word has the same root, the given word must be another form of it. In a category whose name has a gap, it
    /// must be identical.
    /// </summary>
    public bool CanLure(Word word) =>
        Fits(word)
        && (
            !listed.Exists(other => other.Root == word.Root)
            || listed.Exists(other => IsGap ? other.Text == word.Text : other.IsFormOf(word))
        );

    /// <summary>
    /// Whether the category's name contains a word. Such a word isn't used in the level's other categories, because it
    /// would give away this category.
    /// </summary>
    public bool HasInName(Word word) => nameWords.Contains(word.Root);

    /// <summary>Whether a word fits the category or is in its name.</summary>
    public bool Claims(Word word) => Fits(word) || HasInName(word);

    /// <summary>
    /// Whether a word would fit without its modifier, such as WET UMBRELLA if UMBRELLA fits. Only an editor can decide
    /// whether it also fits with the modifier.
    /// </summary>
    public bool MayFit(Word word) =>
        !IsGap
        && !IsEmoji
        && !IsLookedAt(word)
        && word.Grammar.HeadsOf(word.Root).Any(head => fitting.Contains(head) || nameWords.Contains(head));

    /// <summary>
    /// Roots and emojis of the words that fit the category, for fast lookups. Words that only fit because of their
    /// first or last letters are missing.
    /// </summary>
    public IReadOnlySet<string> FittingRoots => fitting;

    /// <summary>Roots of the words in the category's name.</summary>
    public IReadOnlySet<string> NameWords => nameWords;

    /// <summary>
    /// Whether all words of the category start or end with the same letters. Any other word with these letters then
    /// also fits.
    /// </summary>
    public bool HasCommonLetters => start.Length > 0 || end.Length > 0;

    public bool IsLookedAt(Word word) => lookedAt?.Any(other => other.Root == word.Root) == true;

    /// <summary>
    /// Returns a copy with only some of the words. The other words still count as fitting the category.
    /// </summary>
    public Category With(IReadOnlyList<Word> fewer) =>
        new(name, difficulty, theme, neighbors, fewer, alsoFits.Concat(words.Except(fewer)), facts, lookedAt)
        {
            IsClever = IsClever,
        };

    public Word? Find(string text) => Words.FirstOrDefault(word => word.Text == text);

    /// <summary>
    /// The letters that all words have in common at the start, or at the end if the order is reversed. Empty if there
    /// are fewer than <see cref="ShortestAffix"/>.
    /// </summary>
    private static string FindCommonLetters(
        IEnumerable<Word> words,
        Func<IEnumerable<string>, IEnumerable<string>> order
    )
    {
        var common = words
            .Select(word => order(Letters.Of(word.Text)))
            .Aggregate(
                (one, other) =>
                    [
                        .. one.Zip(other)
                            .TakeWhile(letters => letters.First == letters.Second)
                            .Select(letters => letters.First),
                    ]
            )
            .ToList();
        return common.Count < ShortestAffix ? "" : string.Concat(order(common));
    }
}
