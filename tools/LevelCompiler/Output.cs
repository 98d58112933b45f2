using System.Security.Cryptography;
using System.Text.Json;
using System.Text.Json.Serialization.Metadata;
using Lexora.Gameplay.Models;
using Lexora.LevelCompiler.Making;
using Lexora.LevelCompiler.Words;

namespace Lexora.LevelCompiler;

/// <summary>
/// What the game reads: the packed levels, the pictures of words, and where the levels are. And what the content host has: all levels,
/// also those that are not shipped, and the settings that name them.
/// </summary>
internal sealed class Output(string folder)
{
    private static readonly JsonSerializerOptions Readable = new(Level.Json)
    {
        WriteIndented = true,
        IgnoreReadOnlyProperties = false,
        TypeInfoResolver = new DefaultJsonTypeInfoResolver(),
    };

    /// <summary>Whether a folder of words, the goals that its levels must fit, or this program has changed since they were written.</summary>
    public bool IsOlderThan(string wordsFolder, string goals)
    {
        var pictures = PicturesOf(Path.GetFileName(wordsFolder));
        return !File.Exists(pictures)
            || Directory
                .GetFiles(wordsFolder)
                .Append(wordsFolder)
                .Append(goals)
                .Concat(Directory.GetFiles(AppContext.BaseDirectory, "*.dll"))
                .Any(source => File.GetLastWriteTimeUtc(source) > File.GetLastWriteTimeUtc(pictures));
    }

    /// <summary>Removes the levels of languages that have no words any more.</summary>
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

        var hosted = Collection.All.Select(HostedFolderOf).Where(Directory.Exists).SelectMany(Directory.GetFiles);
        foreach (var old in hosted.ExceptBy(languages, Path.GetFileNameWithoutExtension).ToList())
        {
            File.Delete(old);
        }
    }

    /// <summary>Writes the levels of one language. The pictures come last: they are there when all is there.</summary>
    public void Write(Language language, IEnumerable<Pack> packs)
    {
        foreach (var pack in packs)
        {
            Write(LevelsOf(pack.Collection, language.Code), Packed(pack.Shipped));
            Write(HostedLevelsOf(pack.Collection, language.Code), Packed(pack.Levels));
        }

        Write(Path.Combine(folder, "levels", language.Code, "lines.json"), Text(LinesOf(language)));
        Write(PicturesOf(language.Code), Text(Pictures(language)));
    }

    /// <param name="languages">What the game speaks. One without levels is listed too, and gets the English ones.</param>
    public void WriteSettings(IReadOnlyList<string> languages)
    {
        var hosted = new Dictionary<string, HostedCollection>();
        var baseline = new List<object>();
        foreach (var collection in Collection.All)
        {
            var (shipped, all) = (
                ListOf(collection, languages, LevelsOf),
                ListOf(collection, languages, HostedLevelsOf)
            );
            var stamp = StampOf(collection);
            var made = new HostedCollection(
                VersionOf(collection, stamp),
                stamp,
                new { levelCollectionConfigData = all }
            );
            hosted[collection.Hosted] = made;

            // The events share one record, which is that of the first until the host's schedule says otherwise.
            if (collection.Event != null && !hosted.TryAdd(collection.Settings, made))
            {
                continue;
            }

            // Where the host has no more than is shipped, the game has nothing to take over from it.
            var version = shipped.SequenceEqual(all) ? made.v : made.v - 1;
            Write(
                Path.Combine(folder, "settings", $"{collection.Settings}.json"),
                Text(new { _LastUpdateTime = version, levelCollectionConfigData = shipped })
            );
            baseline.Add(
                new
                {
                    config = collection.Settings,
                    v = version,
                    variantName = "shipped",
                    variantContent = JsonSerializer.Serialize(new { levelCollectionConfigData = shipped }),
                }
            );
        }

        Write(CollectionsFile, Text(hosted));

        // The same as the host would tell it, for a start without one.
        Write(Path.Combine(folder, "configs", "default.json"), Text(baseline));
    }

    private string PicturesOf(string language) => Path.Combine(folder, "levels", language, "pictures.json");

    private string LevelsOf(Collection collection, string language) =>
        Path.Combine(folder, collection.Folder, language, "levels.bin");

    private string HostedFolderOf(Collection collection) => Path.Combine(folder, "backend", collection.Folder);

    private string HostedLevelsOf(Collection collection, string language) =>
        Path.Combine(HostedFolderOf(collection), $"{language}.gz");

    private string CollectionsFile => Path.Combine(folder, "backend", "collections.json");

    private static List<PackPlace> ListOf(
        Collection collection,
        IEnumerable<string> languages,
        Func<Collection, string, string> fileOf
    ) =>
        [
            .. languages
                .Select(language => (Language: language, Levels: CountLevels(fileOf(collection, language))))
                .Select(pack => new PackPlace(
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

    /// <summary>The moment at which a collection last changed: games that have an older one load it anew.</summary>
    private long VersionOf(Collection collection, string stamp)
    {
        var known = File.Exists(CollectionsFile)
            ? JsonSerializer
                .Deserialize<Dictionary<string, HostedCollection>>(File.ReadAllBytes(CollectionsFile), Readable)
                ?.GetValueOrDefault(collection.Hosted)
            : null;
        return known?.stamp == stamp
            ? known.v
            : Math.Max(DateTimeOffset.UtcNow.ToUnixTimeSeconds(), (known?.v ?? 0) + 1);
    }

    /// <summary>Differs whenever a level does.</summary>
    private string StampOf(Collection collection)
    {
        var files = HostedFolderOf(collection);
        return Directory.Exists(files)
            ? Convert.ToHexString(
                SHA256.HashData([
                    .. Directory.GetFiles(files).Order(StringComparer.Ordinal).SelectMany(File.ReadAllBytes),
                ])
            )
            : "";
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

    /// <summary>The lines of every text that doesn't stand on one: words on tiles, and the names that stand between pictures.</summary>
    private static SortedDictionary<string, string> LinesOf(Language language)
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

    private static byte[] Packed(IEnumerable<Level> levels) =>
        LevelsIO.CompressGzip(JsonSerializer.Serialize(levels, Level.Json));

    private static byte[] Text<T>(T value) => JsonSerializer.SerializeToUtf8Bytes(value, Readable);

    private static void Write(string file, byte[] content)
    {
        Directory.CreateDirectory(Path.GetDirectoryName(file)!);
        File.WriteAllBytes(file, content);
    }

    /// <summary>One language of a collection, as the game's settings tell it.</summary>
    private sealed record PackPlace(string id, string language, string baseUrl, int totalLevels);

    /// <summary>A collection's settings on the host, in which the stamp tells when the levels are others than before.</summary>
    private sealed record HostedCollection(long v, string stamp, object content);
}
