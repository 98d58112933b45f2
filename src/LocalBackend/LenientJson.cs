using System.Text.Json;
using System.Text.Json.Serialization.Metadata;

namespace Lexora.LocalBackend;

/// <summary>
/// A value in a JSON file that people edit. An invalid value is reported and ignored, without affecting its neighbors.
/// </summary>
internal sealed class LenientJson
{
    private static readonly JsonDocumentOptions AllowComments = new()
    {
        AllowTrailingCommas = true,
        CommentHandling = JsonCommentHandling.Skip,
    };

    private readonly string path;
    private readonly JsonElement value;
    private readonly Action<string> report;

    private LenientJson(string path, JsonElement value, Action<string> report)
    {
        this.path = path;
        this.value = value;
        this.report = report;
    }

    /// <summary>The property with this name.</summary>
    public LenientJson this[string name] =>
        new(
            $"{path}/{name}",
            value.ValueKind == JsonValueKind.Object && value.TryGetProperty(name, out var property)
                ? property
                : default,
            report
        );

    /// <param name="notify">Called with a message for each error in the file.</param>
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

    /// <summary>Parses the value. Returns the default if it is missing or invalid.</summary>
    /// <param name="validate">Returns why a parsed value is invalid; null if it is valid.</param>
    public T? As<T>(JsonTypeInfo<T> typeInfo, Func<T, string?>? validate = null)
    {
        try
        {
            return value.ValueKind is JsonValueKind.Undefined or JsonValueKind.Null ? Reject<T>("the value is missing")
                : value.Deserialize(typeInfo) is var read && validate?.Invoke(read!) is { } reason ? Reject<T>(reason)
                : read;
        }
        catch (JsonException exception)
        {
            return Reject<T>(exception.Message);
        }
    }

    /// <summary>Returns the valid rows of a list.</summary>
    public List<T> List<T>(Func<LenientJson, T?> read)
        where T : class
    {
        if (value.ValueKind == JsonValueKind.Array)
        {
            return
            [
                .. value
                    .EnumerateArray()
                    .Select((row, number) => read(new($"{path}/row {number + 1}", row, report)))
                    .OfType<T>(),
            ];
        }

        Reject<T>("a list was expected");
        return [];
    }

    /// <summary>Returns the valid properties of an object, by name.</summary>
    public Dictionary<string, T> ToDictionary<T>(Func<string, LenientJson, T?> read)
        where T : class
    {
        var table = new Dictionary<string, T>();
        if (value.ValueKind != JsonValueKind.Object)
        {
            Reject<T>("an object was expected");
            return table;
        }

        foreach (var property in value.EnumerateObject())
        {
            if (read(property.Name, new($"{path}/{property.Name}", property.Value, report)) is { } found)
            {
                table[property.Name] = found;
            }
        }

        return table;
    }

    public T? Reject<T>(string reason)
    {
        report($"{path} is ignored: {reason}");
        return default;
    }

    /// <summary>Reports an error that doesn't cause the value to be ignored.</summary>
    public void Report(string error) => report($"{path}: {error}");
}
