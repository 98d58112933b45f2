namespace Lexora.LevelCompiler.Words;

/// <summary>One line of a word file: a category with its words, in capitals.</summary>
/// <param name="theme">The file it stands in.</param>
/// <param name="emoji">The emoji of its name; a category that has one is a picture category.</param>
/// <param name="neighbours">Categories whose words could be taken for words of this one.</param>
internal sealed class Category(
    string name, string? emoji, int difficulty, string theme, IReadOnlySet<string> neighbours, IReadOnlyList<Word> words)
{
    /// <summary>Words that all begin or end alike have that for their rule, and other words may keep it by chance.</summary>
    private const int ShortestAffix = 3;

    private readonly string _start = CommonStart(words.Select(word => word.Text));
    private readonly string _end = Reversed(CommonStart(words.Select(word => Reversed(word.Text))));

    public string Name => name;

    public string? Emoji => emoji;

    public int Difficulty => difficulty;

    public string Theme => theme;

    public IReadOnlySet<string> Neighbours => neighbours;

    public IReadOnlyList<Word> Words => words;

    public bool IsPicture => Emoji != null;

    /// <summary>Whether every word has an emoji of its own.</summary>
    public bool IsEmoji { get; } = emoji == null && words.All(word => word.Emoji != null);

    /// <summary>Whether the two would make a level dull or uncertain.</summary>
    public bool IsLike(Category other) =>
        (Theme == other.Theme && !IsPicture && !other.IsPicture) || IsNear(other);

    /// <summary>Whether words of one could be taken for words of the other.</summary>
    public bool IsNear(Category other) =>
        Neighbours.Contains(other.Name) || other.Neighbours.Contains(Name) || Words.Any(other.Has) || other.Words.Any(Has);

    /// <summary>Whether a word fits this category: it or its emoji stands there, or it begins or ends like all that do.</summary>
    public bool Has(Word word) =>
        Words.Any(own => own.Text == word.Text || (own.Emoji != null && own.Emoji == word.Emoji))
            || (_start.Length >= ShortestAffix && word.Text.StartsWith(_start, StringComparison.Ordinal))
            || (_end.Length >= ShortestAffix && word.Text.EndsWith(_end, StringComparison.Ordinal));

    public Word? Find(string text) => Words.FirstOrDefault(word => word.Text == text);

    private static string CommonStart(IEnumerable<string> texts) => texts.Aggregate((one, other) =>
        one[..one.Zip(other).TakeWhile(letters => letters.First == letters.Second).Count()]);

    private static string Reversed(string text) => string.Concat(text.Reverse());
}
