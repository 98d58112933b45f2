namespace Lexora.LevelCompiler.Words;

/// <summary>A category with its words, in capitals.</summary>
/// <param name="theme">The file it stands in.</param>
/// <param name="emoji">The emoji of its name; a category that has one is a picture category.</param>
/// <param name="neighbours">Categories so close to this one that a level with both would be dull or muddled.</param>
/// <param name="alsoFits">Words of other categories that a player could put here.</param>
internal sealed class Category(
    string name, string? emoji, int difficulty, string theme,
    IReadOnlySet<string> neighbours, IReadOnlyList<Word> words, IEnumerable<Word> alsoFits)
{
    /// <summary>Words that all begin or end alike have that for their rule, and other words may keep it by chance.</summary>
    private const int ShortestAffix = 3;

    /// <summary>Categories with so many words in common are about the same thing.</summary>
    private const int SharedByNeighbours = 3;

    /// <summary>The roots and emojis of all words that fit, and those that would give the name away.</summary>
    private readonly HashSet<string> claims =
    [
        .. words.Concat(alsoFits).Concat(name.Split(' ').Append(name).Select(part => new Word(part, null))).Select(word => word.Root),
        .. words.Select(word => word.Emoji).OfType<string>(),
    ];

    private readonly string start = CommonStart(words.Select(word => word.Text));
    private readonly string end = Reversed(CommonStart(words.Select(word => Reversed(word.Text))));

    public string Name => name;

    public string? Emoji => emoji;

    public int Difficulty => difficulty;

    public string Theme => theme;

    public IReadOnlySet<string> Neighbours => neighbours;

    /// <summary>Its words, the best known first.</summary>
    public IReadOnlyList<Word> Words => words;

    public bool IsPicture => Emoji != null;

    /// <summary>Whether every word has an emoji of its own.</summary>
    public bool IsEmoji { get; } = emoji == null && words.All(word => word.Emoji != null);

    /// <summary>Whether its words are halves, to be completed by the name.</summary>
    private bool IsGap => name.Contains("___", StringComparison.Ordinal);

    /// <summary>Whether the two would make a level dull or muddled.</summary>
    public bool IsLike(Category other) =>
        (Theme == other.Theme && !IsPicture && !other.IsPicture) || (IsGap && other.IsGap) || IsNear(other);

    /// <summary>Whether the two are about the same thing.</summary>
    public bool IsNear(Category other) =>
        Neighbours.Contains(other.Name) || other.Neighbours.Contains(Name)
            || Words.Count(other.Has) + other.Words.Count(word => Has(word) && !Words.Contains(word)) >= SharedByNeighbours;

    /// <summary>
    /// Whether a player could put a word here: it or its emoji stands here, it is in the name, or it begins or ends like all
    /// words that do.
    /// </summary>
    public bool Has(Word word) =>
        claims.Contains(word.Root) || (word.Emoji != null && claims.Contains(word.Emoji))
            || (start.Length >= ShortestAffix && word.Text.StartsWith(start, StringComparison.Ordinal))
            || (end.Length >= ShortestAffix && word.Text.EndsWith(end, StringComparison.Ordinal));

    public Word? Find(string text) => Words.FirstOrDefault(word => word.Text == text);

    private static string CommonStart(IEnumerable<string> texts) => texts.Aggregate((one, other) =>
        one[..one.Zip(other).TakeWhile(letters => letters.First == letters.Second).Count()]);

    private static string Reversed(string text) => string.Concat(text.Reverse());
}
