using System.Diagnostics;
using System.Text;

namespace Lexora.GameMaker;

/// <summary>
/// The words that players may know: the spelling dictionary of aspell, which contains inflected forms, and the word files
/// of the game. It is only needed to prepare and test levels.
/// </summary>
internal sealed class SpellingDictionary
{
    private readonly string language;
    private readonly ILookup<string, string> words;
    private readonly Lazy<ILookup<string, string>> anagrams;
    private readonly HashSet<string> gameWords;

    /// <param name="wordFolder">The folder with the game's word files in this language.</param>
    public SpellingDictionary(string language, string wordFolder)
    {
        this.language = language;
        gameWords = [.. ReadWordFiles(wordFolder).Select(Capitalize)];
        var written = Run($"aspell -l {language} dump master | aspell -l {language} expand")
            .SelectMany(static line => line.Split(' '))
            .Select(Capitalize)
            .Concat(gameWords)
            .ToHashSet();
        words = written.ToLookup(static word => Spelling.RemoveAccents(Join(word)));
        anagrams = new(() => written.ToLookup(Sort));
    }

    public static bool IsInstalled(string language) =>
        !OperatingSystem.IsWindows() && Run("aspell dicts").Contains(language);

    public static string Capitalize(string word) =>
        word.Normalize().ToUpperInvariant().Replace("ß", "SS", StringComparison.Ordinal);

    /// <summary>Returns the words that players can read in these letters.</summary>
    public IEnumerable<string> Find(IReadOnlyList<string> letters) =>
        words[Spelling.RemoveAccents(string.Concat(letters))].Where(word => Spelling.CanBeReadAs(letters, word));

    /// <summary>Returns the spellings of a compound word, which can have spaces and hyphens.</summary>
    public IEnumerable<string> FindCompound(string parts) =>
        words[Spelling.RemoveAccents(Join(parts))].Where(word => Join(word) == Join(parts));

    /// <summary>Returns the words that can be put together from the tiles of an anagram, with the word itself.</summary>
    public IEnumerable<string> FindAnagrams(string word)
    {
        var tiles = Spelling.SplitIntoTiles(word, language).Order().ToList();
        return anagrams
            .Value[Sort(word)]
            .Where(other => Spelling.SplitIntoTiles(other, language).Order().SequenceEqual(tiles));
    }

    /// <summary>
    /// Returns the words of the game's word files that hide another word, with the other words, from the shortest to the
    /// longest one.
    /// </summary>
    public IEnumerable<(string Word, IEnumerable<string> Others)> ListAnagrams() =>
        from word in gameWords
        let tiles = Spelling.SplitIntoTiles(word, language)
        where tiles.Count is >= 3 and <= 8 && !word.Contains(' ', StringComparison.Ordinal)
        let others = FindAnagrams(word)
            .Where(other => !Spelling.SplitIntoTiles(other, language).SequenceEqual(tiles))
            .ToList()
        where others.Count > 0
        orderby tiles.Count, word
        select (word, others.AsEnumerable());

    private static string Sort(string word) => string.Concat(Spelling.RemoveAccents(word).Order());

    /// <summary>Removes what separates the parts of a compound word.</summary>
    private static string Join(string word) =>
        word.AsSpan().IndexOfAny(" -'’") < 0
            ? word
            : string.Concat(word.Where(static letter => !" -'’".Contains(letter)));

    /// <summary>Returns the words of all categories, and those that fit a category too.</summary>
    private static IEnumerable<string> ReadWordFiles(string folder) =>
        from file in Directory.Exists(folder) ? Directory.GetFiles(folder, "*.txt") : []
        from line in File.ReadLines(file)
        where !line.StartsWith('#') && !line.TrimStart().StartsWith("fact ", StringComparison.Ordinal)
        from word in LevelFile.SplitList(line[(line.IndexOf(':', StringComparison.Ordinal) + 1)..])
        select word.Replace("|", "", StringComparison.Ordinal);

    /// <summary>Returns the output lines of a shell command.</summary>
    private static IEnumerable<string> Run(string command)
    {
        var start = new ProcessStartInfo("sh", ["-c", command])
        {
            RedirectStandardOutput = true,
            StandardOutputEncoding = Encoding.UTF8,
            Environment = { ["LC_ALL"] = "C.UTF-8" },
        };
        using var shell = Process.Start(start)!;
        while (shell.StandardOutput.ReadLine() is { } line)
        {
            yield return line;
        }
    }
}
