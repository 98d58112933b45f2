using System.Text.Json;
using System.Text.Json.Serialization.Metadata;

namespace Lexora.LocalBackend;

/// <summary>
/// What the backend decides for players, from content/backend/segments.json: their segments, and the variants of settings
/// records that each segment has. The content host serves the same variants, so that what is linked is what can be had.
/// </summary>
public sealed record BackendContent
{
    /// <summary>The flag whose variations are the segments.</summary>
    public const string Segment = "segment";

    private const string DefaultSegment = "default";

    /// <summary>The variations of each feature flag, at least one. The first is everybody's, the others are for developers to choose.</summary>
    public required IReadOnlyDictionary<string, List<string>> Flags { get; init; }

    /// <summary>By segment: its settings records, each with the variant that it has.</summary>
    public required IReadOnlyDictionary<string, IReadOnlyList<LinkedSettings>> Segments { get; init; }

    /// <summary>
    /// By settings record: what every segment has that has no variant of its own. The build writes it, in collections.json beside the
    /// file, since it alone knows how many levels there are. What comes and goes by itself is added for the moment.
    /// </summary>
    public required IReadOnlyDictionary<string, SettingsVariant> Collections { get; init; }

    /// <param name="now">In UTC.</param>
    /// <param name="notify">Hears of what is impossible in these files, and so left out.</param>
    public static BackendContent Read(string path, DateTime now, Action<string> notify)
    {
        var folder = Path.GetDirectoryName(path)!;
        var (levels, year) = (Path.Combine(folder, "collections.json"), Path.Combine(folder, "schedule.json"));
        var collections = File.Exists(levels)
            ? Read(levels, ContentJsonContext.Default.DictionaryStringSettingsVariant)
            : [];
        foreach (
            var (config, variant) in File.Exists(year)
                ? new Schedule(LenientJson.Read(year, notify)).At(now, collections).ToList()
                : []
        )
        {
            collections[config] = variant;
        }

        var file = LenientJson.Read(path, notify);
        var settings = file["settings"]
            .ToDictionary(
                static (_, variants) =>
                    variants.ToDictionary(
                        static (_, variant) =>
                            variant.As(ContentJsonContext.Default.SettingsVariant, static known =>
                                known.V > 0 ? null : "versions begin with 1"
                            )
                    )
            );
        var segments = file["segments"]
            .ToDictionary(
                IReadOnlyList<LinkedSettings>? (_, links) =>
                    [
                        .. links
                            .ToDictionary(
                                (config, link) =>
                                    link.As(ContentJsonContext.Default.String) is not { } name ? null
                                    : settings.GetValueOrDefault(config)?.GetValueOrDefault(name) is { } variant
                                        ? new LinkedSettings(config, name, variant)
                                    : link.Reject<LinkedSettings>($"{config} has no variant '{name}'")
                            )
                            .Values,
                    ]
            );
        var flags = file["flags"]
            .ToDictionary(
                static (_, flag) =>
                    flag.List(static variation => variation.As(ContentJsonContext.Default.String))
                        is { Count: > 0 } variations
                        ? variations
                        : flag.Reject<List<string>>("it has no variation")
            );

        // Whoever plays has a segment, and what all have, whatever is written.
        flags.TryAdd(Segment, [DefaultSegment]);
        foreach (var segment in flags[Segment].Where(segment => segments.TryAdd(segment, [])))
        {
            file["segments"].Report($"there is no '{segment}', so it has what all have");
        }

        return new()
        {
            Flags = flags,
            Segments = segments,
            Collections = collections,
        };
    }

    /// <summary>The variants that a segment has.</summary>
    public IEnumerable<LinkedSettings> SettingsOf(string segment)
    {
        var own = Segments.GetValueOrDefault(segment, []);
        return own.Concat(
            Collections
                .Where(collection => !collection.Key.Contains('.') && own.All(link => link.Config != collection.Key))
                .Select(static collection => new LinkedSettings(collection.Key, "everybody", collection.Value))
        );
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
    public string Text => JsonSerializer.Serialize(Content, ResponseJsonContext.Default.JsonElement);
}

/// <summary>A variant and where it belongs.</summary>
public sealed record LinkedSettings(string Config, string Name, SettingsVariant Variant);
