namespace Lexora.GameMaker;

/// <summary>
/// The words of a language that the letters of a word search mustn't form by chance, from a file in the folder
/// OffensiveWords.
/// </summary>
internal sealed class OffensiveWords
{
    /// <summary>Letters that aren't just accented forms of others: the Spanish AÑO must not be taken for ANO.</summary>
    private const string LettersOfTheirOwn = "ÑÄÖÜ";

    private readonly HashSet<string> words;

    public OffensiveWords(string language)
    {
        var path = Path.Combine(AppContext.BaseDirectory, "OffensiveWords", $"{language}.txt");
        words =
        [
            .. from line in File.ReadLines(path)
            where !line.StartsWith('#')
            from word in line.Split(' ', StringSplitOptions.RemoveEmptyEntries)
            select Simplify(SpellingDictionary.Capitalize(word)),
        ];
    }

    /// <summary>Removes accents and similar marks, so that texts can be compared with the words.</summary>
    public static string Simplify(string text) =>
        string.Concat(
            text.Select(static letter =>
                LettersOfTheirOwn.Contains(letter) ? $"{letter}" : Spelling.RemoveAccents($"{letter}")
            )
        );

    /// <summary>Whether a simplified text is one of the words.</summary>
    public bool Contains(string text) => words.Contains(text);
}
