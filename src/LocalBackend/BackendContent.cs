using System.Text.Json;
using System.Text.Json.Serialization.Metadata;

namespace Lexora.LocalBackend;

/// <summary>
/// What the backend decides for players, from content/backend/segments.json: their segments, and the variants of settings
/// records that each segment has. The content host serves the same variants, so that what is linked is what can be had.
/// </summary>
public sealed record BackendContent
{
    /// <summary>The variations of each feature flag. The first is everybody's, the others are for developers to choose.</summary>
    public required IReadOnlyDictionary<string, string[]> Flags { get; init; }

    /// <summary>By segment: which variant of which settings record it has.</summary>
    public required IReadOnlyDictionary<string, IReadOnlyDictionary<string, string>> Segments { get; init; }

    /// <summary>By settings record and name.</summary>
    public required IReadOnlyDictionary<string, IReadOnlyDictionary<string, SettingsVariant>> Settings { get; init; }

    /// <summary>
    /// By settings record: what every segment has that has no variant of its own. The build writes it, in collections.json beside the
    /// file, since it alone knows how many levels there are. What comes and goes by itself is added for the moment.
    /// </summary>
    public IReadOnlyDictionary<string, SettingsVariant> Collections { get; init; } = new Dictionary<string, SettingsVariant>();

    /// <param name="now">In UTC.</param>
    public static BackendContent Read(string path, DateTime now)
    {
        var collections = Beside("collections.json", ContentRecords.Default.DictionaryStringSettingsVariant) ?? [];
        foreach (var (config, variant) in Beside("schedule.json", ContentRecords.Default.Schedule)?.At(now, collections).ToList() ?? [])
        {
            collections[config] = variant;
        }

        return Read(path, ContentRecords.Default.BackendContent) with { Collections = collections };

        T? Beside<T>(string name, JsonTypeInfo<T> form)
            where T : class => Path.Combine(Path.GetDirectoryName(path)!, name) is var file && File.Exists(file) ? Read(file, form) : null;
    }

    /// <summary>The variants that a segment has.</summary>
    public IEnumerable<LinkedSettings> SettingsOf(string segment)
    {
        var own = Segments.GetValueOrDefault(segment) ?? new Dictionary<string, string>();
        return own.Select(link => new LinkedSettings(link.Key, link.Value, Settings[link.Key][link.Value]))
            .Concat(Collections.Where(collection => !own.ContainsKey(collection.Key) && !collection.Key.Contains('.')).Select(static collection =>
                new LinkedSettings(collection.Key, "everybody", collection.Value)));
    }

    internal static T Read<T>(string path, JsonTypeInfo<T> form)
    {
        using var file = File.OpenRead(path);
        return JsonSerializer.Deserialize(file, form)!;
    }
}

/// <param name="V">Its version, which grows with each change: the game takes no other for new.</param>
/// <param name="Content">The fields in which it differs from the shipped record.</param>
public sealed record SettingsVariant(long V, JsonElement Content)
{
    /// <summary>The content without the remarks of who wrote it.</summary>
    public string Text => JsonSerializer.Serialize(Content, AnswerRecords.Default.JsonElement);
}

/// <summary>A variant and where it belongs.</summary>
public sealed record LinkedSettings(string Config, string Name, SettingsVariant Variant);
