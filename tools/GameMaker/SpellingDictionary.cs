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

    /// <param name="wordFolder">The folder with the game's word files in this language.</param>
    public SpellingDictionary(string language, string wordFolder)
    {
        this.language = language;
        var written = Run($"aspell -l {language} dump master | aspell -l {language} expand")
            .SelectMany(static line => line.Split(' '))
            .Concat(ReadWordFiles(wordFolder))
            .Select(Capitalize)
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
