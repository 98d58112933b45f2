using System.Reflection;
using System.Text.Json.Serialization;
using System.Text.Json.Serialization.Metadata;

namespace Vex.Json;

/// <summary>Reads and writes records whose fields are their JSON keys, and fills objects that others already hold.</summary>
public static class JsonRecord
{
    private static readonly JsonSerializerOptions Exact = OptionsFor(anyCase: false);
    private static readonly JsonSerializerOptions AnyCase = OptionsFor(anyCase: true);

    private static readonly JsonDocumentOptions EditedByHand = new()
    {
        AllowTrailingCommas = true,
        CommentHandling = JsonCommentHandling.Skip,
    };

    /// <summary>The record's fields as one JSON object.</summary>
    public static string Write(object record) => JsonSerializer.Serialize(record, record.GetType(), Exact);

    /// <summary>Reads a text of another maker, whose keys may differ in letter case.</summary>
    public static T? Read<T>(string json) => JsonSerializer.Deserialize<T>(json, AnyCase);

    /// <summary>
    /// Overwrites the fields that the text names, records inside the record in place, lists as a whole.
    /// Fields that it does not name stay as they are, and keys that name no field are ignored.
    /// </summary>
    /// <returns>What can't be read. Such a value costs its own field alone, which stays as it is too.</returns>
    /// <exception cref="JsonException">The text is no JSON object.</exception>
    public static IReadOnlyList<string> Fill(object record, string json)
    {
        using var document = JsonDocument.Parse(json, EditedByHand);
        if (document.RootElement.ValueKind != JsonValueKind.Object)
        {
            throw new JsonException($"A record was expected, not {document.RootElement.ValueKind}");
        }

        var faults = new List<string>();
        Fill(record, document.RootElement, "", faults);
        return faults;
    }

    private static void Fill(object record, JsonElement source, string path, List<string> faults)
    {
        foreach (var field in Exact.GetTypeInfo(record.GetType()).Properties)
        {
            if (!source.TryGetProperty(field.Name, out var value))
            {
                continue;
            }

            if (value.ValueKind == JsonValueKind.Object && IsRecord(field.PropertyType) && field.Get!(record) is { } inner)
            {
                Fill(inner, value, $"{path}{field.Name}.", faults);
                continue;
            }

            try
            {
                field.Set!(record, value.Deserialize(field.PropertyType, Exact));
            }
            catch (JsonException exception)
            {
                faults.Add($"{path}{field.Name}: {exception.Message}");
            }
        }
    }

    private static bool IsRecord(Type type) =>
        !type.IsValueType && Exact.GetTypeInfo(type).Kind == JsonTypeInfoKind.Object;

    private static JsonSerializerOptions OptionsFor(bool anyCase) => new()
    {
        IncludeFields = true,
        PropertyNameCaseInsensitive = anyCase,
        AllowTrailingCommas = true,
        ReadCommentHandling = JsonCommentHandling.Skip,
        NumberHandling = JsonNumberHandling.AllowNamedFloatingPointLiterals,
        Converters = { new AnyTextConverter(), new ColorConverter(), new EnumConverter() },
        TypeInfoResolver = new DefaultJsonTypeInfoResolver { Modifiers = { KeepFieldsOnly, KeepRequiredValues } },
    };

    private static void KeepFieldsOnly(JsonTypeInfo type)
    {
        for (var i = type.Properties.Count - 1; i >= 0; i--)
        {
            if (type.Properties[i].AttributeProvider is not FieldInfo)
            {
                type.Properties.RemoveAt(i);
            }
        }
    }

    /// <summary>A null in the text must not take away what the code counts on being there.</summary>
    private static void KeepRequiredValues(JsonTypeInfo type)
    {
        foreach (var field in type.Properties)
        {
            if (field.IsSetNullable || field.Set is not { } set)
            {
                continue;
            }

            field.Set = (record, value) =>
            {
                if (value is not null)
                {
                    set(record, value);
                }
            };
        }
    }
}
