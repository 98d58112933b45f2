using System.Text.Json;
using Lexora.Gameplay.Models;

namespace Lexora.LevelCompiler;

/// <summary>Writes what the game reads: the packed levels, the pictures of words, and where the levels are.</summary>
internal static class Output
{
    private static readonly JsonSerializerOptions Readable =
        new(Level.Json) { WriteIndented = true, IgnoreReadOnlyProperties = false };

    /// <param name="languages">What the game speaks. One without words is listed too, without levels, and gets the English ones.</param>
    public static void Write(IReadOnlyList<Pack> packs, IReadOnlyList<string> languages, string folder)
    {
        foreach (var language in packs.DistinctBy(pack => pack.Language))
        {
            Write(Path.Combine(folder, "levels", language.Language, "pictures.json"), Text(Pictures(language)));
        }

        foreach (var pack in packs)
        {
            Write(
                Path.Combine(folder, pack.Collection.Folder, pack.Language, "levels.bin"),
                LevelsIO.CompressGzip(JsonSerializer.Serialize(pack.Levels, Level.Json)));
        }

        foreach (var collection in packs.GroupBy(pack => pack.Collection))
        {
            Write(Path.Combine(folder, "settings", $"{collection.Key.Settings}.json"), Text(new
            {
                levelCollectionConfigData = languages.GroupJoin(collection, language => language, pack => pack.Language, (language, made) => new
                {
                    id = $"{collection.Key.Folder}-{language}",
                    language,
                    baseUrl = made.Any() ? $"{collection.Key.Folder}/{language}" : "",
                    totalLevels = made.Sum(pack => pack.Levels.Count),
                }),
            }));
        }
    }

    /// <summary>The emoji of every word that can be shown as a picture.</summary>
    private static SortedDictionary<string, string> Pictures(Pack pack)
    {
        var pictures = new SortedDictionary<string, string>(StringComparer.Ordinal);
        foreach (var category in pack.Categories)
        {
            foreach (var (text, emoji) in category.Words.Append(new(category.Name, category.Emoji)))
            {
                if (emoji != null)
                {
                    pictures[text] = emoji;
                }
            }
        }

        return pictures;
    }

    private static byte[] Text<T>(T value) => JsonSerializer.SerializeToUtf8Bytes(value, Readable);

    private static void Write(string file, byte[] content)
    {
        Directory.CreateDirectory(Path.GetDirectoryName(file)!);
        File.WriteAllBytes(file, content);
    }
}
