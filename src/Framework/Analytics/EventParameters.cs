using System.Collections;

namespace Vex.Numbers;

/// <summary>The parameters of an event, in the order in which the services get them, each with a type of its own.</summary>
public sealed class EventParameters : IEnumerable<KeyValuePair<string, object?>>
{
    private static readonly HashSet<string> ReportedDuplicates = [];
    private readonly OrderedDictionary<string, object?> values = [];

    public EventParameters() { }

    public EventParameters(IEnumerable<KeyValuePair<string, object?>> others) => Add(others);

    public object? this[string key]
    {
        get => values.GetValueOrDefault(key);
        set => values[key] = value;
    }

    /// <summary>The last value of a key holds. Two of them are a slip of whoever made the event, told once.</summary>
    public void Add(string key, object? value)
    {
        if (values.ContainsKey(key) && ReportedDuplicates.Add(key))
        {
            Log.Warning($"[Numbers] An event has the parameter {key} twice");
        }

        values[key] = value;
    }

    /// <summary>Adds a group of them, which can stand in a list between single ones.</summary>
    public void Add(IEnumerable<KeyValuePair<string, object?>>? others)
    {
        foreach (var (key, value) in others ?? [])
        {
            Add(key, value);
        }
    }

    /// <summary>The parameters that have a value, each in the type that a service takes.</summary>
    public List<KeyValuePair<string, T>> ConvertValues<T>(Func<object, T> convert) =>
        [
            .. values
                .Where(static entry => entry.Value != null)
                .Select(entry => KeyValuePair.Create(entry.Key, convert(entry.Value!))),
        ];

    /// <summary>A parameter that is left out when there is nothing to tell.</summary>
    public static EventParameters Optional(string key, object? value) =>
        value is null or "" ? [] : new() { { key, value } };

    /// <summary>A value as a text that reads the same on every system.</summary>
    public static string ToInvariantString(object value) =>
        value switch
        {
            string text => text,
            DateTime time => time.ToString("yyyy-MM-ddTHH:mm:ss", CultureInfo.InvariantCulture),
            IEnumerable list => string.Join(", ", list.Cast<object>().Select(ToInvariantString)),
            _ => Convert.ToString(value, CultureInfo.InvariantCulture)!,
        };

    /// <summary>A value as something that JSON has a form for, whatever an event may tell.</summary>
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
