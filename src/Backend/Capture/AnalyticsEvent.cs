/*
 * Defines analytics events and checks their property keys when they are constructed. Keys that
 * start with the reserved prefix are refused, whether they arrive through EventProperty,
 * ComputedEventProperty or a whole dictionary. Computed properties are not merged with the
 * ordinary ones: they are nested as one struct under a reserved key. The same reserved-key test
 * and formatting helper serve these types, so a change to either affects them together.
 */
namespace Skyloom.Tallybay.Capture;

public static class CaptureConstants
{
    /// <summary>First character of keys that are reserved for the client.</summary>
    public const char ReservedKeyPrefix = '$';

    /// <summary>
    /// Starts with the reserved prefix, so the key checks keep callers from supplying it and it
    /// can't collide with an ordinary property.
    /// </summary>
    internal const string ComputedKey = "$value";
}

/// <summary>An analytics event with its properties.</summary>
public readonly record struct AnalyticsEvent
{
    public AnalyticsEvent(string name)
        : this(name, new Dictionary<string, PropertyValue>()) { }

    public AnalyticsEvent(string name, EventProperty property)
        : this(name, new Dictionary<string, PropertyValue> { [property.Key] = property.Value }) { }

    public AnalyticsEvent(string name, EventProperty property, ComputedEventProperty computedEventProperty)
        : this(name, new Dictionary<string, PropertyValue> { [property.Key] = property.Value }, computedEventProperty)
    { }

    public AnalyticsEvent(string name, ComputedEventProperty computedEvent)
        : this(name, new Dictionary<string, PropertyValue>(), computedEvent) { }

    /// <summary>Keeps a reference to the given properties instead of a copy.</summary>
    public AnalyticsEvent(string name, IReadOnlyDictionary<string, PropertyValue>? properties)
    {
        Name = name;
        Properties = properties;
        // Null properties pass this check and are stored as null, but CaptureApi.Capture later
        // answers such an event with an error.
        foreach (var key in properties?.Keys ?? [])
        {
            if (IsReserved(key))
            {
                throw new ArgumentException(
                    $"Event property key cannot start with '{CaptureConstants.ReservedKeyPrefix}': {key}",
                    nameof(properties)
                );
            }
        }
    }

    /// <summary>
    /// The chained constructor checks the caller's keys first. Only then is the computed block
    /// added, to a copy, because its own key would fail that check and the caller's dictionary must
    /// stay unchanged. For example, {a: 1} with computed {b: 2} becomes {a: 1, $value: {b: 2}}.
    /// </summary>
    public AnalyticsEvent(
        string name,
        IReadOnlyDictionary<string, PropertyValue> properties,
        ComputedEventProperty computedEventProperty
    )
        : this(name, properties) =>
        Properties = new Dictionary<string, PropertyValue>(properties)
        {
            [CaptureConstants.ComputedKey] = new(computedEventProperty.Properties),
        };

    public string Name { get; }

    public IReadOnlyDictionary<string, PropertyValue>? Properties { get; }

    public override string ToString() => $"{Name} {FormatProperties(Properties)}";

    /// <summary>
    /// Compares just the first character, so "$a" is reserved, while "a$" and an empty key are not.
    /// </summary>
    internal static bool IsReserved(string key) => key.StartsWith(CaptureConstants.ReservedKeyPrefix);

    /// <summary>
    /// Null and empty dictionaries both give "{}"; entries a and b with values 1 and 2 give "{ a:
    /// 1, b: 2 }".
    /// </summary>
    internal static string FormatProperties(IReadOnlyDictionary<string, PropertyValue>? properties) =>
        properties is null or { Count: 0 }
            ? "{}"
            : $"{{ {string.Join(", ", properties.Select(property => $"{property.Key}: {property.Value}"))} }}";
}

/// <summary>A single property of an event.</summary>
public readonly record struct EventProperty
{
    public EventProperty(string key, PropertyValue value)
    {
        CheckKey(nameof(EventProperty), key);
        Key = key;
        Value = value;
    }

    public string Key { get; }

    public PropertyValue Value { get; }

    public override string ToString() => $"{Key}: {Value}";

    /// <summary>
    /// Shared by both property structs; the type name only serves to make the exception message
    /// specific.
    /// </summary>
    internal static void CheckKey(string type, string key)
    {
        if (AnalyticsEvent.IsReserved(key))
        {
            throw new ArgumentException(
                $"{type} key cannot start with '{CaptureConstants.ReservedKeyPrefix}': {key}",
                nameof(key)
            );
        }
    }
}

/// <summary>Calculated properties of an event, which are sent in a separate block.</summary>
public readonly record struct ComputedEventProperty
{
    public ComputedEventProperty(string key, PropertyValue value)
        : this(new Dictionary<string, PropertyValue> { [key] = value }) { }

    /// <summary>
    /// Null becomes an empty dictionary, so the key loop needs no null case. A given dictionary is
    /// kept by reference, and keys added to it later are not checked.
    /// </summary>
    public ComputedEventProperty(IReadOnlyDictionary<string, PropertyValue>? properties)
    {
        Properties = properties ?? new Dictionary<string, PropertyValue>();
        foreach (var key in Properties.Keys)
        {
            EventProperty.CheckKey(nameof(ComputedEventProperty), key);
        }
    }

    /// <summary>
    /// Null only in a default instance, which bypasses the constructors.
    /// </summary>
    public IReadOnlyDictionary<string, PropertyValue>? Properties { get; }

    public override string ToString() =>
        $"{CaptureConstants.ComputedKey} {AnalyticsEvent.FormatProperties(Properties)}";
}
