using System.Collections;
using System.Collections.Concurrent;
using System.Diagnostics.CodeAnalysis;
using System.Reflection;
using System.Runtime.InteropServices;
using System.Text;
using System.Text.Json.Nodes;
using System.Text.Json.Serialization;
using System.Text.Json.Serialization.Metadata;

namespace Vex.Json;

/// <summary>
/// Reads and writes records whose fields are their JSON keys, and fills objects that others already hold. The build makes the
/// code for it: each project lists its records in a context of its own.
/// </summary>
public static class JsonRecord
{
    private static readonly ConcurrentQueue<(IJsonTypeInfoResolver Code, Func<IEnumerable<Type>> FindAll)> Known = [];
    private static readonly JsonSerializerOptions CaseSensitiveOptions = OptionsFor(anyCase: false);
    private static readonly JsonSerializerOptions CaseInsensitiveOptions = OptionsFor(anyCase: true);

    /// <summary>The fields of each class that a text can fill; none where it isn't filled field by field.</summary>
    private static readonly ConcurrentDictionary<Type, FieldInfo[]?> Fillable = [];

    /// <summary>How lists are made.</summary>
    private static readonly ConcurrentDictionary<Type, Func<object>> Makers = [];

    private static readonly JsonDocumentOptions LenientDocumentOptions = new()
    {
        AllowTrailingCommas = true,
        CommentHandling = JsonCommentHandling.Skip,
    };

    /// <summary>Makes a project's records known. It must come before anything else that the project does.</summary>
    public static void Register<[DynamicallyAccessedMembers(DynamicallyAccessedMemberTypes.PublicProperties)] T>(
        T context
    )
        where T : JsonSerializerContext =>
        Known.Enqueue(
            (context, static () =>
                typeof(T)
                    .GetProperties()
                    .Where(static property => property.PropertyType is { IsGenericType: true })
                    .Select(static property => property.PropertyType.GenericTypeArguments[0])
            )
        );

    /// <summary>Whether the build has made code for a class.</summary>
    public static bool IsRegistered(Type type) => CaseSensitiveOptions.TryGetTypeInfo(type, out _);

    /// <summary>The classes of all records of a kind.</summary>
    public static IEnumerable<Type> FindAll<T>() =>
        Known
            .SelectMany(static records => records.FindAll())
            .Where(static type => !type.IsAbstract && type.IsSubclassOf(typeof(T)))
            .Distinct();

    /// <summary>A new record, with the values that its class gives it.</summary>
    [UnconditionalSuppressMessage("Trimming", "IL2067", Justification = "All of our own assemblies are kept whole.")]
    public static object Create(Type type) =>
        IsRecord(type)
            ? Activator.CreateInstance(type)!
            : Makers.GetOrAdd(type, static type =>
                RegisteredTypeInfoResolver.Find(type, CaseSensitiveOptions)!.CreateObject!
            )();

    /// <summary>A copy that can be filled while the record stays as it is. Lists are the same ones, since filling replaces them as a whole.</summary>
    public static T Copy<T>(T record)
        where T : class
    {
        var copy = Create(record.GetType());
        Restore(copy, record);
        return (T)copy;
    }

    /// <summary>Copies a record with all its lists and dictionaries.</summary>
    public static T DeepCopy<T>(T record)
        where T : class
    {
        var copy = (T)Create(record.GetType());
        Fill(copy, Write(record));
        return copy;
    }

    /// <summary>Gives a record that others hold the values of its copy.</summary>
    public static void Restore(object record, object copy)
    {
        foreach (var field in GetFillableFields(record.GetType())!)
        {
            var value = field.GetValue(copy);
            if (value != null && IsRecord(value.GetType()))
            {
                var inner = field.GetValue(record) ?? Create(value.GetType());
                Restore(inner, value);
                value = inner;
            }

            field.SetValue(record, value);
        }
    }

    /// <summary>What is written of a record of this class, in its order.</summary>
    public static IEnumerable<FieldInfo> FieldsOf(Type type) =>
        CaseSensitiveOptions
            .GetTypeInfo(type)
            .Properties.Where(static field => field.Get != null)
            .Select(static field => (FieldInfo)field.AttributeProvider!);

    /// <summary>The record's fields as one JSON object.</summary>
    public static string Write(object record) =>
        JsonSerializer.Serialize(record, CaseSensitiveOptions.GetTypeInfo(record.GetType()));

    /// <summary>Reads a text of another maker, whose keys may differ in letter case.</summary>
    public static T? Read<T>(string json) =>
        JsonSerializer.Deserialize(json, (JsonTypeInfo<T>)CaseInsensitiveOptions.GetTypeInfo(typeof(T)));

    /// <summary>Reads such a text as <see cref="Fill(object, string)"/> does.</summary>
    /// <param name="faults">Learns what can't be read, which costs itself alone.</param>
    /// <exception cref="JsonException">Nothing of it can be read.</exception>
    public static T? Read<T>(string json, List<string> faults)
        where T : class
    {
        using var document = JsonDocument.Parse(json, LenientDocumentOptions);
        return document.RootElement.ValueKind == JsonValueKind.Null
            ? null
            : (T?)new RecordReader(CaseInsensitiveOptions, faults).Read(typeof(T), document.RootElement, "");
    }

    /// <summary>
    /// Overwrites the fields that the text names, records inside the record in place, lists and tables as a whole. What is no entry
    /// of them is left out, but a list of numbers must be whole: there the place may count.
    /// Fields that it does not name stay as they are, and keys that name no field are ignored.
    /// </summary>
    /// <returns>What can't be read. Such a value costs its own field alone, which stays as it is too.</returns>
    /// <exception cref="JsonException">The text is no JSON object.</exception>
    public static IReadOnlyList<string> Fill(object record, string json)
    {
        using var document = JsonDocument.Parse(json, LenientDocumentOptions);
        if (document.RootElement.ValueKind != JsonValueKind.Object)
        {
            throw new JsonException($"A record was expected, not {document.RootElement.ValueKind}");
        }

        var faults = new List<string>();
        new RecordReader(CaseSensitiveOptions, faults).Fill(record, document.RootElement, "");
        return faults;
    }

    /// <summary>
    /// Puts together what can still be read of broken copies of one object, the newest first: each of them up to the place
    /// where it breaks, and each field from the newest that has it.
    /// </summary>
    public static string Recover(IEnumerable<string> copies)
    {
        var whole = new JsonObject();
        foreach (var copy in copies.Reverse())
        {
            try
            {
                if (JsonNode.Parse(CutAtFirstError(copy)) is JsonObject readable)
                {
                    Overlay(whole, readable);
                }
            }
            catch (ArgumentException)
            {
                // Damage has made two of its names the same.
            }
        }

        return whole.ToJsonString();
    }

    private static string CutAtFirstError(string json)
    {
        var bytes = Encoding.UTF8.GetBytes(json);
        var reader = new Utf8JsonReader(bytes, isFinalBlock: false, state: default);
        var open = new Stack<char>();
        var (length, ends) = (0, "null");
        try
        {
            while (reader.Read())
            {
                switch (reader.TokenType)
                {
                    case JsonTokenType.StartObject:
                        open.Push('}');
                        break;
                    case JsonTokenType.StartArray:
                        open.Push(']');
                        break;
                    case JsonTokenType.EndObject or JsonTokenType.EndArray:
                        open.Pop();
                        break;
                }

                if (reader.TokenType != JsonTokenType.PropertyName)
                {
                    (length, ends) = ((int)reader.BytesConsumed, string.Concat(open));
                }
            }
        }
        catch (JsonException)
        {
            // This is the place.
        }

        return Encoding.UTF8.GetString(bytes, 0, length) + ends;
    }

    private static void Overlay(JsonObject older, JsonObject newer)
    {
        foreach (var (name, value) in newer)
        {
            if (value is JsonObject inner && older[name] is JsonObject known)
            {
                Overlay(known, inner);
            }
            else
            {
                older[name] = value?.DeepClone();
            }
        }
    }

    private static bool IsRecord(Type type) => GetFillableFields(type) != null;

    /// <summary>What a text can fill of a class, field by field; none where that isn't the way.</summary>
    internal static FieldInfo[]? GetFillableFields(Type type) => Fillable.GetOrAdd(type, FindFillable);

    [UnconditionalSuppressMessage("Trimming", "IL2070", Justification = "All of our own assemblies are kept whole.")]
    private static FieldInfo[]? FindFillable(Type type) =>
        type.IsClass
        && type != typeof(object)
        && !type.IsAssignableTo(typeof(IEnumerable))
        && type.GetConstructor([]) != null
        && !type.IsDefined(typeof(JsonConverterAttribute))
            ?
            [
                .. type.GetFields()
                    .Where(static field => !field.IsStatic && !field.IsDefined(typeof(JsonIgnoreAttribute))),
            ]
            : null;

    private static JsonSerializerOptions OptionsFor(bool anyCase) =>
        new()
        {
            IncludeFields = true,
            PropertyNameCaseInsensitive = anyCase,
            AllowTrailingCommas = true,
            ReadCommentHandling = JsonCommentHandling.Skip,
            NumberHandling = JsonNumberHandling.AllowNamedFloatingPointLiterals,
            Converters = { new LosslessStringConverter(), new ColorConverter(), new EnumConverter() },
            TypeInfoResolver = new RegisteredTypeInfoResolver()
                .WithAddedModifier(KeepFieldsOnly)
                .WithAddedModifier(KeepRequiredValues),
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

    /// <summary>Reads value by value.</summary>
    /// <param name="faults">Learns what can't be read, and where.</param>
    private sealed class RecordReader(JsonSerializerOptions options, List<string> faults)
    {
        public void Fill(object record, JsonElement source, string path)
        {
            foreach (var field in GetFillableFields(record.GetType()) ?? [])
            {
                if (!TryFind(source, field.Name, out var value))
                {
                    continue;
                }

                if (
                    value.ValueKind == JsonValueKind.Object
                    && IsRecord(field.FieldType)
                    && field.GetValue(record) is { } inner
                )
                {
                    Fill(inner, value, $"{path}{field.Name}.");
                    continue;
                }

                try
                {
                    Set(record, field, Read(field.FieldType, value, path + field.Name));
                }
                catch (JsonException exception)
                {
                    faults.Add($"{path}{field.Name}: {exception.Message}");
                }
            }
        }

        public object? Read(Type type, JsonElement source, string path)
        {
            if (source.ValueKind == JsonValueKind.Object && IsRecord(type))
            {
                var record = Create(type);
                Fill(record, source, GetPathPrefix(path));
                return record;
            }

            return source.ValueKind == JsonValueKind.Array && GetListItemType(type) is { } entry
                    ? ReadList(type, entry, source, path)
                : source.ValueKind == JsonValueKind.Object && GetDictionaryValueType(type) is { } value
                    ? ReadTable(type, value, source, path)
                : ReadPrimitive(type, source) ?? source.Deserialize(options.GetTypeInfo(type));
        }

        /// <summary>What the path of whatever lies at this place begins with.</summary>
        private static string GetPathPrefix(string path) => path.Length > 0 ? $"{path}." : "";

        private bool TryFind(JsonElement record, string name, out JsonElement value)
        {
            if (!record.TryGetProperty(name, out value) && options.PropertyNameCaseInsensitive)
            {
                value = record
                    .EnumerateObject()
                    .LastOrDefault(property => property.Name.Equals(name, StringComparison.OrdinalIgnoreCase))
                    .Value;
            }

            return value.ValueKind != JsonValueKind.Undefined;
        }

        private static void Set(object record, FieldInfo field, object? value)
        {
            if (value != null)
            {
                field.SetValue(record, value);
            }
            else
            {
                // Whether there may be none, only the description of the field tells.
                CaseSensitiveOptions
                    .GetTypeInfo(record.GetType())
                    .Properties.First(known => known.Name == field.Name)
                    .Set!(record, value);
            }
        }

        /// <summary>What most values are is read as it is; the serializer would first describe each type to itself.</summary>
        private static object? ReadPrimitive(Type type, JsonElement source) =>
            source.ValueKind switch
            {
                JsonValueKind.True or JsonValueKind.False when type == typeof(bool) => source.GetBoolean(),
                JsonValueKind.String
                    when type == typeof(string) && !JsonMarshal.GetRawUtf8Value(source).Contains((byte)'\\') =>
                    source.GetString(),
                JsonValueKind.String
                    when type.IsEnum && Enum.TryParse(type, source.GetString(), ignoreCase: true, out var member) =>
                    member,
                JsonValueKind.Number when type == typeof(int) && source.TryGetInt32(out var number) => number,
                JsonValueKind.Number when type == typeof(float) && source.TryGetSingle(out var number) => number,
                JsonValueKind.Number when type.IsEnum && source.TryGetInt32(out var number) => Enum.ToObject(
                    type,
                    number
                ),
                _ => null,
            };

        /// <summary>What a list is made of, if its entries stand each for itself.</summary>
        private static Type? GetListItemType(Type type) =>
            type.IsGenericType
            && type.GetGenericTypeDefinition() == typeof(List<>)
            && type.GenericTypeArguments[0] is { IsValueType: false } entry
                ? entry
                : null;

        /// <summary>What a table holds by name.</summary>
        private static Type? GetDictionaryValueType(Type type) =>
            type.IsGenericType
            && type.GetGenericTypeDefinition() == typeof(Dictionary<,>)
            && type.GenericTypeArguments is [var name, var value]
            && name == typeof(string)
                ? value
                : null;

        private IDictionary ReadTable(Type type, Type valueType, JsonElement source, string path)
        {
            var table = (IDictionary)Create(type);
            foreach (var part in source.EnumerateObject())
            {
                try
                {
                    // Only of a text there may be none.
                    table[part.Name] = Read(valueType, part.Value, GetPathPrefix(path) + part.Name)
                        ?? (valueType == typeof(string) ? null : throw new JsonException("It is no entry"));
                }
                catch (JsonException exception)
                {
                    faults.Add($"{GetPathPrefix(path)}{part.Name}: {exception.Message}");
                }
            }

            return table;
        }

        private IList ReadList(Type type, Type entry, JsonElement source, string path)
        {
            var list = (IList)Create(type);
            foreach (var (place, value) in source.EnumerateArray().Index())
            {
                try
                {
                    list.Add(Read(entry, value, $"{path}[{place}]") ?? throw new JsonException("It is no entry"));
                }
                catch (JsonException exception)
                {
                    faults.Add($"{path}[{place}]: {exception.Message}");
                }
            }

            return list;
        }
    }

    /// <summary>Asks all projects that have come so far.</summary>
    private sealed class RegisteredTypeInfoResolver : IJsonTypeInfoResolver
    {
        public static JsonTypeInfo? Find(Type type, JsonSerializerOptions options) =>
            Known
                .Select(records => records.Code.GetTypeInfo(type, options))
                .FirstOrDefault(static info => info != null);

        public JsonTypeInfo? GetTypeInfo(Type type, JsonSerializerOptions options) => Find(type, options);
    }
}
