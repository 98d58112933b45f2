using System.Text.Json;
using Lexora.Gameplay.Models;
using Lexora.LevelCompiler.Making;
using Lexora.LevelCompiler.Words;

namespace Lexora.LevelCompiler;

/// <summary>What the game reads: the packed levels, the pictures of words, and where the levels are.</summary>
internal sealed class Output(string folder)
{
    /// <summary>The game breaks longer words, in all languages but English.</summary>
    private const int LongestWholeWord = 10;

    private static readonly JsonSerializerOptions Readable =
        new(Level.Json) { WriteIndented = true, IgnoreReadOnlyProperties = false };

    /// <summary>Whether a folder of words, or this program, has changed since its levels were written.</summary>
    public bool IsOlderThan(string wordsFolder)
    {
        var pictures = PicturesOf(Path.GetFileName(wordsFolder));
        return !File.Exists(pictures) || Directory.GetFiles(wordsFolder).Append(wordsFolder)
            .Concat(Directory.GetFiles(AppContext.BaseDirectory, "*.dll"))
            .Any(source => File.GetLastWriteTimeUtc(source) > File.GetLastWriteTimeUtc(pictures));
    }

    /// <summary>Removes the levels of languages that have no words any more.</summary>
    public void RemoveAllBut(IEnumerable<string?> languages)
    {
        var written = Collection.All.Select(collection => Path.Combine(folder, collection.Folder)).Where(Directory.Exists)
            .SelectMany(Directory.GetDirectories);
        foreach (var old in written.ExceptBy(languages, Path.GetFileName).ToList())
        {
            Directory.Delete(old, recursive: true);
        }
    }

    /// <summary>Writes the levels of one language. The pictures come last: they are there when all is there.</summary>
    public void Write(Language language, IEnumerable<Pack> packs)
    {
        foreach (var pack in packs)
        {
            Write(
                LevelsOf(pack.Collection, language.Code),
                LevelsIO.CompressGzip(JsonSerializer.Serialize(pack.Levels, Level.Json)));
        }

        Write(Path.Combine(folder, "levels", language.Code, "lines.json"), Text(Lines(language)));
        Write(PicturesOf(language.Code), Text(Pictures(language)));
    }

    /// <param name="languages">What the game speaks. One without levels is listed too, and gets the English ones.</param>
    public void WriteSettings(IReadOnlyList<string> languages)
    {
        foreach (var collection in Collection.All)
        {
            Write(Path.Combine(folder, "settings", $"{collection.Settings}.json"), Text(new
            {
                levelCollectionConfigData = languages.Select(language => (Language: language, Levels: CountLevels(collection, language)))
                    .Select(pack => new
                    {
                        id = $"{collection.Folder}-{pack.Language}",
                        language = pack.Language,
                        baseUrl = pack.Levels > 0 ? $"{collection.Folder}/{pack.Language}" : "",
                        totalLevels = pack.Levels,
                    }),
            }));
        }
    }

    private string PicturesOf(string language) => Path.Combine(folder, "levels", language, "pictures.json");

    private string LevelsOf(Collection collection, string language) =>
        Path.Combine(folder, collection.Folder, language, "levels.bin");

    private int CountLevels(Collection collection, string language)
    {
        var file = LevelsOf(collection, language);
        return File.Exists(file)
            ? JsonSerializer.Deserialize<List<JsonElement>>(LevelsIO.DecompressGzip(File.ReadAllBytes(file)))!.Count
            : 0;
    }

    /// <summary>The emoji of every word that can be shown as a picture.</summary>
    public static SortedDictionary<string, string> Pictures(Language language)
    {
        var pictures = new SortedDictionary<string, string>(StringComparer.Ordinal);
        foreach (var category in language.Categories)
        {
            foreach (var (text, emoji) in category.Pictures)
            {
                pictures[text] = emoji;
            }
        }

        return pictures;
    }

    /// <summary>The two lines of every long word that the game does not show whole.</summary>
    private static SortedDictionary<string, string> Lines(Language language)
    {
        var lines = new SortedDictionary<string, string>(StringComparer.Ordinal);
        foreach (var word in language.Categories.SelectMany(category => category.Texts))
        {
            var isLong = language.Code != "en" && Letters.Count(word.Text) > LongestWholeWord && word.Text.All(char.IsLetter);
            if ((word.Break ?? (isLong ? Syllables.Middle(word.Text, language.Code) : null)) is { } place)
            {
                lines[word.Text] = $"{word.Text[..place]}-\n{word.Text[place..]}";
            }
        }

        return lines;
    }

    private static byte[] Text<T>(T value) => JsonSerializer.SerializeToUtf8Bytes(value, Readable);

    private static void Write(string file, byte[] content)
    {
        Directory.CreateDirectory(Path.GetDirectoryName(file)!);
        File.WriteAllBytes(file, content);
    }
}
