using System.Globalization;

namespace Lexora.GameMaker;

/// <summary>
/// The mini-game levels of a language, from a file in content/bonus-levels/levels. Each section has the name of a
/// mini-game and a line for each of its levels.
/// </summary>
internal sealed class LevelFile
{
    /// <summary>The Hindi virama. It joins a letter to the next one, so that both are read as one.</summary>
    private const char Virama = '\u094D';

    private readonly Dictionary<string, List<string>> levels = [];

    /// <exception cref="FormatException">A line comes before the first section.</exception>
    public LevelFile(string path)
    {
        Path = path;
        Language = System.IO.Path.GetFileNameWithoutExtension(path);
        List<string>? section = null;
        foreach (var line in File.ReadLines(path).Select(static line => line.Trim().Normalize()))
        {
            if (line.StartsWith('['))
            {
                section = levels[line.Trim('[', ']')] = [];
            }
            else if (line != "" && !line.StartsWith('#'))
            {
                (section ?? throw new FormatException($"{path}: There is no mini-game above \"{line}\"")).Add(line);
            }
        }
    }

    public string Path { get; }

    public string Language { get; }

    /// <summary>The lines of a mini-game, in the order of its levels.</summary>
    public IReadOnlyList<string> LevelsOf(string game) => levels.GetValueOrDefault(game, []);

    public IEnumerable<WordList> WordSearches => LevelsOf("word-search").Select(WordList.Parse);

    public IEnumerable<WordList> Anagrams => LevelsOf("anagram").Select(WordList.Parse);

    public IEnumerable<Gap> Gaps => LevelsOf("missing-letter").SelectMany(Gap.ParseAll);

    /// <summary>Splits a word into letters as readers perceive them, with their accents and joined letters.</summary>
    public static IReadOnlyList<string> Split(string text)
    {
        var letters = new List<string>();
        for (var elements = StringInfo.GetTextElementEnumerator(text); elements.MoveNext(); )
        {
            if (letters.Count > 0 && letters[^1].EndsWith(Virama))
            {
                letters[^1] += elements.GetTextElement();
            }
            else
            {
                letters.Add(elements.GetTextElement());
            }
        }

        return letters;
    }

    /// <summary>Splits a list of words that are separated by commas.</summary>
    public static string[] SplitList(string text) => text.Split([',', '،'], StringSplitOptions.TrimEntries);
}

/// <summary>Words of a category, written as "HERBS: MINT, SAGE".</summary>
internal sealed record WordList(string Category, IReadOnlyList<string> Words)
{
    public static WordList Parse(string line) =>
        line.Split(": ", 2) is [var category, var words]
            ? new(category, LevelFile.SplitList(words))
            : throw new FormatException($"The category has no words: \"{line}\"");
}

/// <summary>
/// A word with a missing letter and its picture, written as "🐫 C[AOEU]MEL": the correct letter, then the wrong ones.
/// </summary>
/// <param name="Index">Position of the missing letter.</param>
internal sealed record Gap(string Emoji, IReadOnlyList<string> Letters, int Index, IReadOnlyList<string> WrongLetters)
{
    public static IEnumerable<Gap> ParseAll(string line) => LevelFile.SplitList(line).Select(Parse);

    /// <summary>Returns the word with another letter in the gap.</summary>
    public IReadOnlyList<string> With(string letter) =>
        [.. Letters.Select((other, index) => index == Index ? letter : other)];

    private static Gap Parse(string text)
    {
        if (text.Split([' ', '[', ']']) is not [var emoji, var start, var choices, var end])
        {
            throw new FormatException($"The word isn't written as \"🐫 C[AOEU]MEL\": \"{text}\"");
        }

        var before = LevelFile.Split(start);
        var letters = LevelFile.Split(choices);
        return new(emoji, [.. before, letters[0], .. LevelFile.Split(end)], before.Count, [.. letters.Skip(1)]);
    }
}
