namespace Lexora.GameMaker;

/// <summary>
/// The mini-game levels of a language, from a file in content/bonus-levels/levels. Each section has the name of a
/// mini-game and a line for each of its levels. A further line can list other words that players may find there.
/// </summary>
internal sealed class LevelFile
{
    private const string OtherWordsMark = "other words:";

    private readonly Dictionary<string, List<Level>> levels = [];

    /// <exception cref="FormatException">A line comes before the first section.</exception>
    public LevelFile(string path)
    {
        Path = path;
        Language = System.IO.Path.GetFileNameWithoutExtension(path);
        var game = "";
        foreach (var line in File.ReadLines(path).Select(static line => line.Trim().Normalize()))
        {
            if (line.StartsWith('['))
            {
                game = line.Trim('[', ']');
                levels[game] = [];
            }
            else if (line.StartsWith(OtherWordsMark, StringComparison.Ordinal) && levels[game] is [.., var level])
            {
                levels[game][^1] = level with { OtherWords = SplitList(line[OtherWordsMark.Length..]) };
            }
            else if (line != "" && !line.StartsWith('#'))
            {
                var list = levels.GetValueOrDefault(game)
                    ?? throw new FormatException($"{path}: There is no mini-game above \"{line}\"");
                list.Add(new(game, list.Count + 1, line));
            }
        }
    }

    public string Path { get; }

    public string Language { get; }

    /// <summary>The levels of a mini-game in their order.</summary>
    public IReadOnlyList<Level> LevelsOf(string game) => levels.GetValueOrDefault(game, []);

    /// <summary>Splits a list of words that are separated by commas.</summary>
    public static string[] SplitList(string text) => text.Split([',', '،'], StringSplitOptions.TrimEntries);
}

/// <summary>A line of a level file.</summary>
/// <param name="Number">The number of the level, from 1.</param>
internal sealed record Level(string Game, int Number, string Text)
{
    public string Name => $"{Game} {Number}";

    /// <summary>
    /// Words that aren't the answer, although players may find them. In pairs, some have their pictures in front.
    /// </summary>
    public IReadOnlyList<string> OtherWords { get; init; } = [];
}

/// <summary>Words of a category, written as "HERBS: MINT, SAGE" or "HERBS: MINT, SAGE = SMELLS GOOD".</summary>
/// <param name="LastWords">
/// A short text that the remaining letters of a word search spell once all words are found, or an empty text.
/// </param>
internal sealed record WordList(string Category, IReadOnlyList<string> Words, string LastWords = "")
{
    /// <summary>The letters of the last words, without spaces and punctuation.</summary>
    public IReadOnlyList<string> LastLetters =>
        [.. Spelling.Split(LastWords).Where(static text => char.IsLetter(text[0]))];

    /// <summary>
    /// Returns the words of which the player sees only the first letter and the length. They are the longest ones, and each
    /// level has one more of them.
    /// </summary>
    public IEnumerable<string> GetRiddles(int level) =>
        Words.OrderByDescending(static word => Spelling.Split(word).Count).Take(level + 1);

    public static WordList Parse(string line) =>
        line.Split([": ", " = "], 3, StringSplitOptions.None) is [var category, var words, .. var lastWords]
            ? new(category, LevelFile.SplitList(words), string.Concat(lastWords))
            : throw new FormatException($"The category has no words: \"{line}\"");
}

/// <summary>Two pictures that make a word, written as "☀️+🌼 SUNFLOWER".</summary>
internal sealed record PicturePair(IReadOnlyList<string> Pictures, string Word)
{
    /// <exception cref="FormatException">There aren't two pictures with a word.</exception>
    public static PicturePair Parse(string text) =>
        text.Split([' ', '+'], 3) is [var first, var second, var word] && text.IndexOf('+') == first.Length
            ? new([first, second], word)
            : throw new FormatException($"The word isn't written as \"☀️+🌼 SUNFLOWER\": \"{text}\"");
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
/// <param name="Number">The number of the level.</param>
internal sealed record GapList(string? Riddle, IReadOnlyList<Gap> Gaps, int Number)
{
    /// <summary>The missing letters in the order of the words.</summary>
    public IReadOnlyList<string> Answer => [.. Gaps.Select(static gap => gap.Letters[gap.Index])];

    /// <summary>
    /// Whether every letter results in a word, and only the riddle tells which one is missing. The first two levels show
    /// how the riddle works.
    /// </summary>
    public bool NeedsRiddle => Riddle != null && Number > 2;

    /// <summary>Whether the player sees the picture of a word from the start. Otherwise, it appears with the letter.</summary>
    public bool ShowsPictures => !NeedsRiddle && Number <= 4;

    public static GapList Parse(Level level)
    {
        var parts = level.Text.Split(": ", 2);
        return new(
            parts.Length > 1 ? parts[0] : null,
            [.. LevelFile.SplitList(parts[^1]).Select(Gap.Parse)],
            level.Number
        );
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

        var before = Spelling.Split(start);
        var letters = Spelling.Split(choices);
        return new(emoji, [.. before, letters[0], .. Spelling.Split(end)], before.Count, [.. letters.Skip(1)]);
    }
}
