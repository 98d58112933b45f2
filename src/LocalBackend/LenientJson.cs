using System.Text.Json;
using System.Text.Json.Serialization.Metadata;

namespace Lexora.LocalBackend;

/// <summary>A place in a file that people edit. What is impossible there is left out alone and named, and all that stands beside it counts.</summary>
internal sealed class LenientJson
{
    private static readonly JsonDocumentOptions AllowComments = new()
    {
        AllowTrailingCommas = true,
        CommentHandling = JsonCommentHandling.Skip,
    };

    private readonly string place;
    private readonly JsonElement value;
    private readonly Action<string> report;

    private LenientJson(string place, JsonElement value, Action<string> notify) =>
        (this.place, this.value, this.report) = (place, value, notify);

    /// <summary>What stands under a name.</summary>
    public LenientJson this[string name] =>
        new(
            $"{place}/{name}",
            value.ValueKind == JsonValueKind.Object && value.TryGetProperty(name, out var part) ? part : default,
            report
        );

    /// <param name="notify">Hears of each thing that is left out.</param>
    public static LenientJson Read(string path, Action<string> notify)
    {
        var name = Path.GetFileName(path);
        try
        {
            return new(name, JsonElement.Parse(File.ReadAllText(path), AllowComments), notify);
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException or JsonException)
        {
            notify($"{name} can't be read: {exception.Message}");
            return new(name, default, static _ => { });
        }
    }

    /// <summary>What stands here; none, or zero, where that is impossible.</summary>
    /// <param name="slip">Tells what is wrong with what can be read, if anything is.</param>
    public T? As<T>(JsonTypeInfo<T> form, Func<T, string?>? slip = null)
    {
        try
        {
            return value.ValueKind is JsonValueKind.Undefined or JsonValueKind.Null ? Reject<T>("there is nothing")
                : value.Deserialize(form) is var read && slip?.Invoke(read!) is { } reason ? Reject<T>(reason)
                : read;
        }
        catch (JsonException exception)
        {
            return Reject<T>(exception.Message);
        }
    }

    /// <summary>The rows that can be read.</summary>
    public List<T> List<T>(Func<LenientJson, T?> read)
        where T : class
    {
        if (value.ValueKind == JsonValueKind.Array)
        {
            return
            [
                .. value
                    .EnumerateArray()
                    .Select((row, number) => read(new($"{place}/row {number + 1}", row, report)))
                    .OfType<T>(),
            ];
        }

        Reject<T>("a list was expected");
        return [];
    }

    /// <summary>By name what can be read.</summary>
    public Dictionary<string, T> ToDictionary<T>(Func<string, LenientJson, T?> read)
        where T : class
    {
        var table = new Dictionary<string, T>();
        if (value.ValueKind != JsonValueKind.Object)
        {
            Reject<T>("names were expected");
            return table;
        }

        foreach (var part in value.EnumerateObject())
        {
            if (read(part.Name, new($"{place}/{part.Name}", part.Value, report)) is { } found)
            {
                table[part.Name] = found;
            }
        }

        return table;
    }

    public T? Reject<T>(string reason)
    {
        report($"{place} is left out: {reason}");
        return default;
    }

    /// <summary>Names a slip that leaves nothing out.</summary>
    public void Report(string slip) => report($"{place}: {slip}");
}
