using System.Text.RegularExpressions;

namespace Lexora.Game.Tests.Effects;

/// <summary>Makes the game show text keys instead of texts, so that reviewed tables don't depend on the texts.</summary>
internal static partial class TextKeys
{
    /// <summary>
    /// Replaces each text by its key and placeholders. Applies to games that are started afterwards, until the files are
    /// disposed.
    /// </summary>
    public static void Show(TestFiles files)
    {
        var texts = Path.Combine(Files.ContentFolder, "texts");
        var folder = files.ReplaceContent("texts");
        Directory.CreateDirectory(folder);
        foreach (var file in Directory.GetFiles(texts))
        {
            var keys = JsonRecord
                .Read<Dictionary<string, string>>(File.ReadAllText(file), [])!
                .ToDictionary(static text => text.Key, static text => Describe(text.Key, text.Value));
            File.WriteAllText(Path.Combine(folder, Path.GetFileName(file)), JsonSerializer.Serialize(keys));
        }
    }

    private static string Describe(string key, string text) =>
        key
        + string.Concat(
            PlaceholderOrLine().Matches(text).Select(static part => part.Value == "\n" ? "\n…" : $" {part.Value}")
        );

    [GeneratedRegex(@"\{\w+\}|\n")]
    private static partial Regex PlaceholderOrLine();
}
