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

    public IEnumerable<Anagram> Anagrams =>
        LevelsOf("anagram").Select(WordList.Parse).SelectMany(static list => list.Words).Select(Anagram.Parse);

    public IEnumerable<GapList> GapLists =>
        LevelsOf("missing-letter").Select(static (line, index) => GapList.Parse(line, index + 1));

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

/// <summary>Words of a category, written as "HERBS: MINT, SAGE" or "HERBS: MINT, SAGE = SMELLS GOOD".</summary>
/// <param name="LastWords">
/// A short text that the remaining letters of a word search spell once all words are found, or an empty text.
/// </param>
internal sealed record WordList(string Category, IReadOnlyList<string> Words, string LastWords = "")
{
    /// <summary>The letters of the last words, without spaces and punctuation.</summary>
    public IReadOnlyList<string> LastLetters =>
        [.. LevelFile.Split(LastWords).Where(static text => char.IsLetter(text[0]))];

    public static WordList Parse(string line) =>
        line.Split([": ", " = "], 3, StringSplitOptions.None) is [var category, var words, .. var lastWords]
            ? new(category, LevelFile.SplitList(words), string.Concat(lastWords))
            : throw new FormatException($"The category has no words: \"{line}\"");
}

/// <summary>
/// A word whose letters the player puts in order, written as "WORD" or "SHOWN>WORD". In the second case, the player sees
/// another word with the same letters.
/// </summary>
/// <param name="Shown">The other word, or null if the letters are scrambled.</param>
internal sealed record Anagram(string Word, string? Shown)
{
    public static Anagram Parse(string text) =>
        text.Split('>') is [var shown, var word] ? new(word, shown) : new(text, Shown: null);
}

/// <summary>
/// The words of a missing-letter level, written as a list of gaps. If there is a riddle in front of them ("MANY KEYS, BUT
/// NO DOOR: …"), the missing letters spell its answer.
/// </summary>
/// <param name="Level">The number of the level.</param>
internal sealed record GapList(string? Riddle, IReadOnlyList<Gap> Gaps, int Level)
{
    /// <summary>The missing letters in the order of the words.</summary>
    public IReadOnlyList<string> Answer => [.. Gaps.Select(static gap => gap.Letters[gap.Index])];

    /// <summary>
    /// Whether every letter results in a word, and only the riddle tells which one is missing. The first two levels show
    /// how the riddle works.
    /// </summary>
    public bool NeedsRiddle => Riddle != null && Level > 2;

    /// <summary>Whether the player sees the picture of a word from the start. Otherwise, it appears with the letter.</summary>
    public bool ShowsPictures => !NeedsRiddle && Level <= 4;

    public static GapList Parse(string line, int level)
    {
        var parts = line.Split(": ", 2);
        return new(parts.Length > 1 ? parts[0] : null, [.. LevelFile.SplitList(parts[^1]).Select(Gap.Parse)], level);
    }
}

/// <summary>
/// A word with a missing letter and its picture, written as "🐫 C[AOEU]MEL": the correct letter, then the wrong ones.
/// </summary>
/// <param name="Index">Position of the missing letter.</param>
internal sealed record Gap(string Emoji, IReadOnlyList<string> Letters, int Index, IReadOnlyList<string> WrongLetters)
{
    /// <summary>Returns the word with another letter in the gap.</summary>
    public IReadOnlyList<string> With(string letter) =>
        [.. Letters.Select((other, index) => index == Index ? letter : other)];

    public static Gap Parse(string text)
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
