using System.Security.Cryptography;
using System.Text.Json;
using System.Text.Json.Serialization.Metadata;
using Lexora.Gameplay.Models;
using Lexora.LevelCompiler.Making;
using Lexora.LevelCompiler.Words;

namespace Lexora.LevelCompiler;

/// <summary>
/// Writes the files of the game: levels, emojis and the settings with the location of the levels. Also writes the files
/// of the content host, which has all levels, including those that aren't shipped.
/// </summary>
internal sealed class Output(string folder)
{
    private static readonly JsonSerializerOptions Readable = new(Level.Json)
    {
        WriteIndented = true,
        IgnoreReadOnlyProperties = false,
        TypeInfoResolver = new DefaultJsonTypeInfoResolver(),
    };

    /// <summary>
    /// Whether the words, the daily goals or this program have changed since the levels of a language were written.
    /// </summary>
    public bool IsOlderThan(string wordsFolder, string goals)
    {
        var pictures = GetPicturesFile(Path.GetFileName(wordsFolder));
        return !File.Exists(pictures)
            || Directory
                .GetFiles(wordsFolder)
                .Append(wordsFolder)
                .Append(goals)
                .Concat(Directory.GetFiles(AppContext.BaseDirectory, "*.dll"))
                .Any(source => File.GetLastWriteTimeUtc(source) > File.GetLastWriteTimeUtc(pictures));
    }

    /// <summary>Deletes the levels of languages that have no words anymore.</summary>
    public void RemoveAllBut(IEnumerable<string?> languages)
    {
        var written = Collection
            .All.Select(collection => Path.Combine(folder, collection.Folder))
            .Where(Directory.Exists)
            .SelectMany(Directory.GetDirectories);
        foreach (var old in written.ExceptBy(languages, Path.GetFileName).ToList())
        {
            Directory.Delete(old, recursive: true);
        }

        var hosted = Collection.All.Select(GetHostedFolder).Where(Directory.Exists).SelectMany(Directory.GetFiles);
        foreach (var old in hosted.ExceptBy(languages, Path.GetFileNameWithoutExtension).ToList())
        {
            File.Delete(old);
        }
    }

    /// <summary>
    /// Writes the levels of a language. The emoji file must be written last, because <see cref="IsOlderThan"/> uses its
    /// modification time for all files.
    /// </summary>
    public void Write(Language language, IEnumerable<Pack> packs)
    {
        foreach (var pack in packs)
        {
            Write(GetLevelsFile(pack.Collection, language.Code), Compress(pack.Shipped));
            Write(GetHostedLevelsFile(pack.Collection, language.Code), Compress(pack.Levels));
        }

        Write(Path.Combine(folder, "levels", language.Code, "lines.json"), Serialize(FindLineBreaks(language)));
        Write(GetPicturesFile(language.Code), Serialize(FindEmojis(language)));
    }

    /// <param name="languages">
    /// All languages of the game. Those without levels are listed too, and use the English ones.
    /// </param>
    public void WriteSettings(IReadOnlyList<string> languages)
    {
        var hosted = new Dictionary<string, HostedCollection>();
        var baseline = new List<object>();
        foreach (var collection in Collection.All)
        {
            // Count all levels, including those that aren't shipped. Otherwise, players who have reached them would
            // start to repeat levels if the content host can't be reached after an update.
            var all = GetLocations(collection, languages);
            var stamp = GetStamp(collection);
            var hostedCollection = new HostedCollection(
                GetVersion(collection, stamp),
                stamp,
                new { levelCollectionConfigData = all }
            );
            hosted[collection.HostedSettings] = hostedCollection;

            // All events share one settings record. Write only the first event to it, because the content host replaces
            // it with the event that is currently scheduled.
            if (collection.Event != null && !hosted.TryAdd(collection.Settings, hostedCollection))
            {
                continue;
            }

            Write(
                Path.Combine(folder, "settings", $"{collection.Settings}.json"),
                Serialize(new { _LastUpdateTime = hostedCollection.v, levelCollectionConfigData = all })
            );
            baseline.Add(
                new
                {
                    config = collection.Settings,
                    hostedCollection.v,
                    variantName = "shipped",
                    variantContent = JsonSerializer.Serialize(new { levelCollectionConfigData = all }),
                }
            );
        }

        Write(CollectionsFile, Serialize(hosted));

        // Write the default settings, which the game uses if the content host can't be reached at the first start.
        Write(Path.Combine(folder, "configs", "default.json"), Serialize(baseline));
    }

    private string GetPicturesFile(string language) => Path.Combine(folder, "levels", language, "pictures.json");

    private string GetLevelsFile(Collection collection, string language) =>
        Path.Combine(folder, collection.Folder, language, "levels.bin");

    private string GetHostedFolder(Collection collection) => Path.Combine(folder, "backend", collection.Folder);

    private string GetHostedLevelsFile(Collection collection, string language) =>
        Path.Combine(GetHostedFolder(collection), $"{language}.gz");

    private string CollectionsFile => Path.Combine(folder, "backend", "collections.json");

    private List<PackLocation> GetLocations(Collection collection, IEnumerable<string> languages) =>
        [
            .. languages
                .Select(language =>
                    (Language: language, Levels: CountLevels(GetHostedLevelsFile(collection, language)))
                )
                .Select(pack => new PackLocation(
                    $"{collection.Folder.Replace('/', '-')}-{pack.Language}",
                    pack.Language,
                    pack.Levels > 0 ? $"{collection.Folder}/{pack.Language}" : "",
                    pack.Levels
                )),
        ];

    private static int CountLevels(string file) =>
        File.Exists(file)
            ? JsonSerializer.Deserialize<List<JsonElement>>(LevelsIO.DecompressGzip(File.ReadAllBytes(file)))!.Count
            : 0;

    /// <summary>
    /// The Unix time at which a collection last changed. Games that have an older version download the collection
    /// again.
    /// </summary>
    private long GetVersion(Collection collection, string stamp)
    {
        var known = File.Exists(CollectionsFile)
            ? JsonSerializer
                .Deserialize<Dictionary<string, HostedCollection>>(File.ReadAllBytes(CollectionsFile), Readable)
                ?.GetValueOrDefault(collection.HostedSettings)
            : null;
        return known?.stamp == stamp
            ? known.v
            : Math.Max(DateTimeOffset.UtcNow.ToUnixTimeSeconds(), (known?.v ?? 0) + 1);
    }

    /// <summary>A hash of all levels of a collection.</summary>
    private string GetStamp(Collection collection)
    {
        var files = GetHostedFolder(collection);
        return Directory.Exists(files)
            ? Convert.ToHexString(
                SHA256.HashData([
                    .. Directory.GetFiles(files).Order(StringComparer.Ordinal).SelectMany(File.ReadAllBytes),
                ])
            )
            : "";
    }

    /// <summary>Returns the emojis of all words that have one.</summary>
    public static SortedDictionary<string, string> FindEmojis(Language language)
    {
        var emojis = new SortedDictionary<string, string>(StringComparer.Ordinal);
        foreach (var category in language.Categories)
        {
            foreach (var (text, emoji) in category.Emojis)
            {
                emojis[text] = emoji;
            }
        }

        return emojis;
    }

    /// <summary>
    /// Returns the line breaks of all texts that need several lines: words on tiles, and names of emoji categories.
    /// </summary>
    private static SortedDictionary<string, string> FindLineBreaks(Language language)
    {
        var all = new SortedDictionary<string, string>(StringComparer.Ordinal);
        foreach (
            var (word, isName) in language
                .Categories.OrderBy(category => category.IsEmoji)
                .SelectMany(
                    category => category.IsEmoji ? [category.Title] : category.Words,
                    (category, word) => (word, category.IsEmoji)
                )
        )
        {
            if (
                Lines.WrapForTile(word, language.Code, isName) is { } lines
                && (word.Break != null || !all.ContainsKey(word.Text))
            )
            {
                all[word.Text] = lines;
            }
        }

        return all;
    }

    private static byte[] Compress(IEnumerable<Level> levels) =>
        LevelsIO.CompressGzip(JsonSerializer.Serialize(levels, Level.Json));

    private static byte[] Serialize<T>(T value) => JsonSerializer.SerializeToUtf8Bytes(value, Readable);

    private static void Write(string file, byte[] content)
    {
        Directory.CreateDirectory(Path.GetDirectoryName(file)!);
        File.WriteAllBytes(file, content);
    }

    /// <summary>
    /// Where the game finds the levels of a collection in one language. Written to the game's settings.
    /// </summary>
    private sealed record PackLocation(string id, string language, string baseUrl, int totalLevels);

    /// <summary>A collection's settings on the content host. The stamp shows whether the levels have changed.</summary>
    private sealed record HostedCollection(long v, string stamp, object content);
}
