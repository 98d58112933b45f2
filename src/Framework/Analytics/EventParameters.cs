using System.Collections;

namespace Vex.Numbers;

/// <summary>
/// The parameters of an analytics event, in the order in which they are sent. In texts, such as messages of exceptions,
/// the player's home folder is replaced by "~".
/// </summary>
public sealed class EventParameters : IEnumerable<KeyValuePair<string, object?>>
{
    private static readonly HashSet<string> ReportedDuplicates = [];
    private readonly OrderedDictionary<string, object?> values = [];

    public EventParameters() { }

    public EventParameters(IEnumerable<KeyValuePair<string, object?>> others) => Add(others);

    public object? this[string key]
    {
        get => values.GetValueOrDefault(key);
        set => values[key] = value is string text ? Files.HideHomeFolder(text) : value;
    }

    /// <summary>
    /// Adds a parameter, or replaces its value if the key exists. Duplicate keys are programming errors, so each of
    /// them is logged once.
    /// </summary>
    public void Add(string key, object? value)
    {
        if (values.ContainsKey(key) && ReportedDuplicates.Add(key))
        {
            Log.Warning($"[Numbers] An event has the parameter {key} twice");
        }

        this[key] = value;
    }

    /// <summary>
    /// Adds several parameters. Allows mixing groups and single parameters in a collection initializer.
    /// </summary>
    public void Add(IEnumerable<KeyValuePair<string, object?>>? others)
    {
        foreach (var (key, value) in others ?? [])
        {
            Add(key, value);
        }
    }

    /// <summary>Returns all parameters that aren't null, converted to the type that a service accepts.</summary>
    public List<KeyValuePair<string, T>> ConvertValues<T>(Func<object, T> convert) =>
        [
            .. values
                .Where(static entry => entry.Value != null)
                .Select(entry => KeyValuePair.Create(entry.Key, convert(entry.Value!))),
        ];

    /// <summary>A parameter that is omitted if its value is null or empty.</summary>
    public static EventParameters Optional(string key, object? value) =>
        value is null or "" ? [] : new() { { key, value } };

    /// <summary>Formats a value independently of the system's language. Returns an empty text for null.</summary>
    public static string ToInvariantString(object? value) =>
        value switch
        {
            null => "",
            string text => text,
            DateTime time => time.ToString("yyyy-MM-ddTHH:mm:ss", CultureInfo.InvariantCulture),
            IEnumerable list => string.Join(", ", list.Cast<object>().Select(ToInvariantString)),
            _ => Convert.ToString(value, CultureInfo.InvariantCulture)!,
        };

    /// <summary>Converts a value to a type that can be serialized to JSON.</summary>
    public static object? ToJsonValue(object? value) =>
        value switch
        {
            null
            or string
            or bool
            or int
            or long
            or float
            or double
            or decimal
            or DateTime
            or OrderedDictionary<string, object?> => value,
            Enum or byte or short or uint => Convert.ToInt64(value, CultureInfo.InvariantCulture),
            IEnumerable<KeyValuePair<string, object?>> entries => new OrderedDictionary<string, object?>(
                entries.Select(static entry => KeyValuePair.Create(entry.Key, ToJsonValue(entry.Value)))
            ),
            IEnumerable list => list.Cast<object?>().Select(ToJsonValue).ToList(),
            _ => ToInvariantString(value),
        };

    public IEnumerator<KeyValuePair<string, object?>> GetEnumerator() => values.GetEnumerator();

    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();

    public override string ToString() =>
        string.Join(
            ", ",
            values.Select(static entry => $"{entry.Key}: {(entry.Value is { } value ? ToInvariantString(value) : "")}")
        );
}
