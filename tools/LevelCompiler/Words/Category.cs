using Lexora.Gameplay.Domain;

namespace Lexora.LevelCompiler.Words;

/// <summary>A category with its words, in capitals.</summary>
/// <param name="name">
/// A category whose name has an emoji is a picture category: its words merge into that picture.
/// </param>
/// <param name="theme">The name of its file.</param>
/// <param name="neighbors">The names of categories that are too close to this one for the same level.</param>
/// <param name="alsoFits">Words of other categories that a player could put here.</param>
/// <param name="lookedAt">Words that somebody has checked, so they need no warning here.</param>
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
    /// <summary>Stands in a name for the missing half of each word.</summary>
    public const string GapMark = "___";

    /// <summary>
    /// If all words start or end with this many common letters, that is the category's rule, and other words may fit it
    /// by chance.
    /// </summary>
    private const int ShortestAffix = 3;

    /// <summary>Categories with this many words in common are about the same thing.</summary>
    private const int SharedByRelated = 3;

    /// <summary>Roots and emojis of all words that fit.</summary>
    private readonly HashSet<string> fitting =
    [
        .. words.Concat(alsoFits).Select(word => word.Root),
        .. words.Select(word => word.Emoji).OfType<string>(),
    ];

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

    /// <summary>The words that are always in its row.</summary>
    public IReadOnlyList<Word> Keys { get; } = [.. words.Where(word => word.IsKey)];

    public IReadOnlyList<Fact> Facts => facts;

    /// <summary>The emojis of the name and the words, if they have any.</summary>
    public IEnumerable<(string Text, string Emoji)> Emojis =>
        Words.Append(name).Where(word => word.Emoji != null).Select(word => (word.Text, word.Emoji!));

    public bool IsPicture => Emoji != null;

    /// <summary>
    /// Whether its rule is clever: a gap to fill, a play with letters, or a property that unlike things have in common.
    /// </summary>
    public bool IsClever { get; init; } = name.Text.Contains(GapMark, StringComparison.Ordinal);

    /// <summary>Whether every word has an emoji of its own.</summary>
    public bool IsEmoji { get; } = name.Emoji == null && words.All(word => word.Emoji != null);

    /// <summary>Whether the name completes its words, as ___ CHAIR does.</summary>
    public bool IsGap => Name.Contains(GapMark, StringComparison.Ordinal);

    /// <summary>
    /// The first word of the name, which other names may have as well, as THEY FLY and THEY GLOW do. Empty if the name
    /// is a single word.
    /// </summary>
    public string Formula { get; } = name.Text.IndexOf(' ') is > 0 and var end ? name.Text[..end] : "";

    /// <summary>Properties that players would find repetitive on many levels.</summary>
    public IReadOnlyList<CategoryTrait> Traits => field ??= [.. CategoryTrait.FindAll(this)];

    /// <summary>A pseudo-random number that only depends on the name.</summary>
    public int StableHash { get; } =
        new SeededRandom(name.Text.Aggregate(7, (sum, letter) => unchecked(sum * 31 + letter))).Next(int.MaxValue);

    /// <summary>Whether the two can't be in the same level.</summary>
    public bool IsTooSimilarTo(Category other) =>
        (Theme == other.Theme && !IsPicture && !other.IsPicture)
        || Traits.Any(other.Traits.Contains)
        || IsRelatedTo(other);

    /// <summary>Whether the category was written for an event.</summary>
    public bool BelongsToEvent(string? theme) =>
        theme != null && Theme.StartsWith($"{theme}-", StringComparison.Ordinal);

    /// <summary>Whether the two are about the same thing.</summary>
    public bool IsRelatedTo(Category other) => IsNeighborOf(other) || CountSharedWords(other) >= SharedByRelated;

    /// <summary>Whether the word files name one of the two as too close to the other.</summary>
    public bool IsNeighborOf(Category other) =>
        RelatedCategories.Contains(other.Name) || other.RelatedCategories.Contains(Name);

    /// <summary>How many words of the two fit both.</summary>
    public int CountSharedWords(Category other) =>
        Words.Count(other.Claims) + other.Words.Count(word => Claims(word) && !Words.Contains(word));

    /// <summary>
    /// Whether a player could put a word here: it or its emoji is listed for the category, or it starts or ends with
    /// the letters that all words of the category have in common.
    /// </summary>
    public bool Fits(Word word) =>
        fitting.Contains(word.Root)
        || (word.Emoji != null && fitting.Contains(word.Emoji))
        || (start.Length > 0 && word.Text.StartsWith(start, StringComparison.Ordinal))
        || (end.Length > 0 && word.Text.EndsWith(end, StringComparison.Ordinal));

    /// <summary>Whether a word is in the category's name, and would give it away in another row.</summary>
    public bool HasInName(Word word) => nameWords.Contains(word.Root);

    /// <summary>Whether a word fits the category or is in its name.</summary>
    public bool Claims(Word word) => Fits(word) || HasInName(word);

    /// <summary>
    /// Whether a word would fit without its companion, as WET UMBRELLA where UMBRELLA fits. The program can't decide
    /// whether it fits with the companion as well.
    /// </summary>
    public bool MayFit(Word word) =>
        !IsGap
        && !IsEmoji
        && !IsLookedAt(word)
        && word.Grammar.HeadsOf(word.Root).Any(head => fitting.Contains(head) || nameWords.Contains(head));

    /// <summary>
    /// Roots and emojis by which the words that fit can be looked up. Words that only share its letters are missing.
    /// </summary>
    public IReadOnlySet<string> FittingRoots => fitting;

    /// <summary>Roots of the words in its name.</summary>
    public IReadOnlySet<string> NameWords => nameWords;

    /// <summary>Whether words fit because they start or end like all words of the category.</summary>
    public bool HasCommonLetters => start.Length > 0 || end.Length > 0;

    public bool IsLookedAt(Word word) => lookedAt?.Any(other => other.Root == word.Root) == true;

    /// <summary>A copy with fewer words. The others still fit.</summary>
    public Category With(IReadOnlyList<Word> fewer) =>
        new(name, difficulty, theme, neighbors, fewer, alsoFits.Concat(words.Except(fewer)), facts, lookedAt)
        {
            IsClever = IsClever,
        };

    public Word? Find(string text) => Words.FirstOrDefault(word => word.Text == text);

    /// <summary>
    /// The letters that all words have in common at the start, or at the end if the order is reversed. Empty if there
    /// are only a few.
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
