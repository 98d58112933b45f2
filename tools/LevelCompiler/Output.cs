using System.Text.Json;
using Lexora.Gameplay.Models;

namespace Lexora.LevelCompiler;

/// <summary>Writes what the game reads: the packed levels, the pictures of words, and where the levels are.</summary>
internal static class Output
{
    private static readonly JsonSerializerOptions Readable =
        new(Level.Json) { WriteIndented = true, IgnoreReadOnlyProperties = false };

    public static void Write(IEnumerable<Pack> packs, string folder)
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
                levelCollectionConfigData = collection.Select(pack => new
                {
                    id = $"{collection.Key.Folder}-{pack.Language}",
                    language = pack.Language,
                    baseUrl = $"{collection.Key.Folder}/{pack.Language}",
                    totalLevels = pack.Levels.Count,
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
