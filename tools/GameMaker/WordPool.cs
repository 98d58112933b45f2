using Lexora.LevelCompiler.Words;

namespace Lexora.GameMaker;

/// <summary>The words of a language that small games can use: known to everybody, of one piece, and with a picture.</summary>
internal sealed class WordPool
{
    /// <summary>Joins a letter of Hindi to the next, so that people read both as one.</summary>
    private const char Join = '\u094D';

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
                                word.Text.All(static sign =>
                                    !char.IsWhiteSpace(sign) && sign is not ('-' or '\'' or '’')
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

    /// <summary>A letter, often one that is frequent.</summary>
    public string AnyLetter(Random random) => letters[random.Next(letters.Count)];

    public bool IsWord(string text) => allWords.Contains(text);

    /// <summary>Cuts a word into letters as people read them.</summary>
    public static IReadOnlyList<string> Split(string text)
    {
        var letters = new List<string>();
        foreach (var letter in Letters.Of(text))
        {
            if (letters.Count > 0 && letters[^1].EndsWith(Join))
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
