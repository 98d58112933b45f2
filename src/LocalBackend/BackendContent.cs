using System.Text.Json;
using System.Text.Json.Serialization.Metadata;

namespace Lexora.LocalBackend;

/// <summary>
/// The segments of players, and the variants of settings records for each segment, from content/backend/segments.json.
/// The content host serves the same variants, so that players can download every variant that they are assigned.
/// </summary>
public sealed record BackendContent
{
    /// <summary>Name of the feature flag that selects the player's segment.</summary>
    public const string Segment = "segment";

    private const string DefaultSegment = "default";

    /// <summary>
    /// The variations of each feature flag, at least one. Players get the first one; developers can choose the others.
    /// </summary>
    public required IReadOnlyDictionary<string, List<string>> Flags { get; init; }

    /// <summary>The settings records of each segment, with their variants.</summary>
    public required IReadOnlyDictionary<string, IReadOnlyList<LinkedSettings>> Segments { get; init; }

    /// <summary>
    /// The default variant of each settings record, by the record's name. Used for player segments without a variant of
    /// their own. Read from the schedule of events and offers, and from collections.json, which the build creates
    /// because its content depends on the number of levels.
    /// </summary>
    public required IReadOnlyDictionary<string, SettingsVariant> Collections { get; init; }

    /// <param name="now">The current time in UTC.</param>
    /// <param name="notify">
    /// Called with an error message for each invalid value in the content files. Invalid values are ignored.
    /// </param>
    public static BackendContent Read(string path, DateTime now, Action<string> notify)
    {
        var folder = Path.GetDirectoryName(path)!;
        var levels = Path.Combine(folder, "collections.json");
        var year = Path.Combine(folder, "schedule.json");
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
                                known.V > 0 ? null : "versions start at 1"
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
                        : flag.Reject<List<string>>("the flag has no variation")
            );

        // Add missing segments, because every player needs one with at least the default settings.
        flags.TryAdd(Segment, [DefaultSegment]);
        foreach (var segment in flags[Segment].Where(segment => segments.TryAdd(segment, [])))
        {
            file["segments"].Report($"there is no segment '{segment}', so it gets the default settings");
        }

        return new()
        {
            Flags = flags,
            Segments = segments,
            Collections = collections,
        };
    }

    /// <summary>Returns the settings records of a segment, with their variants.</summary>
    public IEnumerable<LinkedSettings> SettingsOf(string segment)
    {
        var own = Segments.GetValueOrDefault(segment, []);
        return own.Concat(
            Collections
                .Where(collection => !collection.Key.Contains('.') && own.All(link => link.Config != collection.Key))
                .Select(static collection => new LinkedSettings(collection.Key, "everybody", collection.Value))
        );
    }

    internal static T Read<T>(string path, JsonTypeInfo<T> typeInfo)
    {
        using var file = File.OpenRead(path);
        return JsonSerializer.Deserialize(file, typeInfo)!;
    }
}

/// <param name="V">Version number. Increase it with each change, or the game ignores the update.</param>
/// <param name="Content">The fields that differ from the shipped record.</param>
public sealed record SettingsVariant(long V, JsonElement Content)
{
    /// <summary>The content without comments.</summary>
    public string Text => JsonSerializer.Serialize(Content, ResponseJsonContext.Default.JsonElement);
}

/// <summary>A variant with the name of its settings record.</summary>
public sealed record LinkedSettings(string Config, string Name, SettingsVariant Variant);
