using System.Diagnostics;
using System.Text;

namespace Lexora.GameMaker;

/// <summary>
/// The spelling dictionaries of aspell, which contain inflected forms. They are only needed to prepare and test levels.
/// </summary>
internal static class SpellingDictionary
{
    public static bool IsInstalled(string language) =>
        !OperatingSystem.IsWindows() && Run("aspell dicts").Contains(NameOf(language));

    /// <summary>Sets the <see cref="LetterText.Word"/> of all texts in which players can read a word.</summary>
    public static void FindWords(string language, IEnumerable<LetterText> texts)
    {
        var byKey = texts.ToLookup(static text => text.Key);
        var maxLength = byKey.Select(static group => group.Key.Length).DefaultIfEmpty().Max();
        var name = NameOf(language);
        foreach (var line in Run($"aspell -l {name} dump master | aspell -l {name} expand"))
        {
            foreach (var word in line.Split(' '))
            {
                var written = word.Normalize().ToUpperInvariant().Replace("ß", "SS", StringComparison.Ordinal);
                var plain = LetterText.RemoveAccents(written);
                if (plain.Length > maxLength)
                {
                    continue;
                }

                foreach (var text in byKey[plain].Concat(byKey[LetterText.Sort(plain)]))
                {
                    if (text.Word == null && text.CanBeReadAs(written))
                    {
                        text.Word = written;
                    }
                }
            }
        }
    }

    private static string NameOf(string language) => language == "ar" ? "ar-large" : language;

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
