/*
 * Collects property names from the root inwards and turns them into nested structs with one field
 * each, the form in which CaptureApi selects a property for removal.
 */
namespace Skyloom.Tallybay.Capture;

/// <summary>The path of a nested property.</summary>
public sealed class PropertyPath
{
    private readonly List<string> parts;

    private PropertyPath(string root) => parts = [root];

    public static PropertyPath Root(string root) => new(root);

    /// <summary>Extends this path by one level.</summary>
    public PropertyPath Child(string name)
    {
        parts.Add(name);
        return this;
    }

    public override string ToString() => string.Join('.', parts);

    /// <summary>
    /// Wraps from the innermost name outwards, hence the reversal: parts a and b become {a: {b:
    /// null}}.
    /// </summary>
    internal PropertyValue ToPropertyValue() =>
        Enumerable
            .Reverse(parts)
            .Aggregate(PropertyValue.Null(), (inner, part) =>
                new(new Dictionary<string, PropertyValue> { [part] = inner })
            );
}
