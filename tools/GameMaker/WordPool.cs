using Lexora.LevelCompiler.Words;

namespace Lexora.GameMaker;

/// <summary>
/// The words of a language that are suitable for mini-games: well known, with an emoji, and without spaces, hyphens or
/// apostrophes.
/// </summary>
internal sealed class WordPool
{
    /// <summary>The Hindi virama. It joins a letter to the next one, so that both are read as one.</summary>
    private const char Virama = '\u094D';

    private readonly List<string> letters;
    private readonly HashSet<string> allWords;

    public WordPool(string folder)
    {
        var categories = Words.Read(folder);
        Language = Path.GetFileName(folder);
        Categories =
        [
            .. categories
                .Where(static category => category.IsEmoji && category.Difficulty <= 2)
                .Select(static category => new WordGroup(
                    category.Name,
                    [
                        .. category
                            .Words.Where(static word =>
                                word.Text.All(static character =>
                                    !char.IsWhiteSpace(character) && character is not ('-' or '\'' or '’')
                                )
                            )
                            .Select(static word => new GameWord(word.Text, word.Emoji!, Split(word.Text))),
                    ]
                )),
        ];
        letters =
        [
            .. Categories
                .SelectMany(static category => category.Words)
                .SelectMany(static word => word.Letters)
                .Order(StringComparer.Ordinal),
        ];
        allWords = [.. categories.SelectMany(static category => category.Words).Select(static word => word.Text)];
    }

    public string Language { get; }

    public IReadOnlyList<WordGroup> Categories { get; }

    /// <summary>Returns a random letter. Letters that are frequent in the language are more likely.</summary>
    public string GetRandomLetter(Random random) => letters[random.Next(letters.Count)];

    public bool IsWord(string text) => allWords.Contains(text);

    /// <summary>Splits a word into letters as readers perceive them, with their accents and joined letters.</summary>
    public static IReadOnlyList<string> Split(string text)
    {
        var letters = new List<string>();
        foreach (var letter in Letters.Of(text))
        {
            if (letters.Count > 0 && letters[^1].EndsWith(Virama))
            {
                letters[^1] += letter;
            }
            else
            {
                letters.Add(letter);
            }
        }

        return letters;
    }

    private static class Words
    {
        public static IReadOnlyList<Category> Read(string folder) =>
            LevelCompiler.Words.Language.Read(folder).Categories;
    }
}

internal sealed record WordGroup(string Name, IReadOnlyList<GameWord> Words);

internal sealed record GameWord(string Text, string Emoji, IReadOnlyList<string> Letters);
