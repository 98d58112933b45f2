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
/// Converts between JSON and records, whose public fields are the JSON keys. It can also fill existing objects. The
/// code is generated at build time, so each project lists its record types in a <see cref="JsonSerializerContext"/>.
/// </summary>
public static class JsonRecord
{
    private static readonly ConcurrentQueue<(
        IJsonTypeInfoResolver Resolver,
        Func<IEnumerable<Type>> FindTypes
    )> Contexts = [];
    private static readonly JsonSerializerOptions CaseSensitiveOptions = CreateOptions(ignoreCase: false);
    private static readonly JsonSerializerOptions CaseInsensitiveOptions = CreateOptions(ignoreCase: true);

    /// <summary>Results of <see cref="GetFillableFields"/>.</summary>
    private static readonly ConcurrentDictionary<Type, FieldInfo[]?> FillableFields = [];

    /// <summary>Creates lists and dictionaries.</summary>
    private static readonly ConcurrentDictionary<Type, Func<object>> CollectionFactories = [];

    private static readonly JsonDocumentOptions LenientDocumentOptions = new()
    {
        AllowTrailingCommas = true,
        CommentHandling = JsonCommentHandling.Skip,
    };

    /// <summary>Registers a project's record types. Call this before the project reads or writes any record.</summary>
    public static void Register<[DynamicallyAccessedMembers(DynamicallyAccessedMemberTypes.PublicProperties)] T>(
        T context
    )
        where T : JsonSerializerContext =>
        Contexts.Enqueue(
            (context, static () =>
                typeof(T)
                    .GetProperties()
                    .Where(static property => property.PropertyType is { IsGenericType: true })
                    .Select(static property => property.PropertyType.GenericTypeArguments[0])
            )
        );

    /// <summary>Whether the type is listed in a registered context.</summary>
    public static bool IsRegistered(Type type) => CaseSensitiveOptions.TryGetTypeInfo(type, out _);

    /// <summary>All concrete record types derived from T.</summary>
    public static IEnumerable<Type> FindAll<T>() =>
        Contexts
            .SelectMany(static context => context.FindTypes())
            .Where(static type => !type.IsAbstract && type.IsSubclassOf(typeof(T)))
            .Distinct();

    /// <summary>Creates a record, list or dictionary with its default values.</summary>
    [UnconditionalSuppressMessage("Trimming", "IL2067", Justification = "All of our own assemblies are kept whole.")]
    public static object Create(Type type) =>
        IsRecord(type)
            ? Activator.CreateInstance(type)!
            : CollectionFactories.GetOrAdd(type, static type =>
                RegisteredTypeInfoResolver.Find(type, CaseSensitiveOptions)!.CreateObject!
            )();

    /// <summary>
    /// Copies a record and the records inside it, so that the copy can be filled without changing the original. Both
    /// share their lists and dictionaries, because <see cref="Fill(object, string, List{string})"/> replaces those as a
    /// whole.
    /// </summary>
    public static T Copy<T>(T record)
        where T : class
    {
        var copy = Create(record.GetType());
        Restore(copy, record);
        return (T)copy;
    }

    /// <summary>Copies a record including its lists and dictionaries.</summary>
    public static T DeepCopy<T>(T record)
        where T : class
    {
        var copy = (T)Create(record.GetType());
        Fill(copy, Write(record));
        return copy;
    }

    /// <summary>
    /// Resets a record to the values of an earlier copy. The records inside it stay the same objects, so references to
    /// them remain valid.
    /// </summary>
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

    /// <summary>The fields that are written to JSON, in this order.</summary>
    public static IEnumerable<FieldInfo> FieldsOf(Type type) =>
        CaseSensitiveOptions
            .GetTypeInfo(type)
            .Properties.Where(static field => field.Get != null)
            .Select(static field => (FieldInfo)field.AttributeProvider!);

    /// <summary>Converts a record to a JSON object.</summary>
    public static string Write(object record) =>
        JsonSerializer.Serialize(record, CaseSensitiveOptions.GetTypeInfo(record.GetType()));

    /// <summary>Reads JSON from another system. Letter case of the keys is ignored.</summary>
    public static T? Read<T>(string json) =>
        JsonSerializer.Deserialize(ToUtf8(json), (JsonTypeInfo<T>)CaseInsensitiveOptions.GetTypeInfo(typeof(T)));

    /// <summary>
    /// Reads JSON from another system. Letter case of the keys is ignored. A value that can't be read doesn't affect
    /// the others.
    /// </summary>
    /// <param name="errors">Receives a message for each value that can't be read.</param>
    /// <exception cref="JsonException">The text isn't valid JSON, or its root has another type.</exception>
    public static T? Read<T>(string json, List<string> errors)
        where T : class
    {
        using var document = JsonDocument.Parse(ToUtf8(json), LenientDocumentOptions);
        return document.RootElement.ValueKind == JsonValueKind.Null
            ? null
            : (T?)new RecordReader(CaseInsensitiveOptions, errors).Read(typeof(T), document.RootElement, "");
    }

    /// <summary>
    /// Overwrites the fields that the JSON object contains, and ignores unknown keys. Records inside the record are
    /// filled in place, while lists and dictionaries are replaced. An invalid entry of a list or dictionary is skipped,
    /// but a list of numbers is only used if all its numbers are valid, because their positions may have a meaning.
    /// </summary>
    /// <param name="missing">
    /// Receives the paths of missing values whose field has <see cref="JsonRequiredAttribute"/>.
    /// </param>
    /// <returns>
    /// A message for each value that couldn't be read, starting with its path. Its field keeps the old value.
    /// </returns>
    /// <exception cref="JsonException">The text isn't a valid JSON object.</exception>
    public static IReadOnlyList<string> Fill(object record, string json, List<string>? missing = null)
    {
        using var document = JsonDocument.Parse(ToUtf8(json), LenientDocumentOptions);
        if (document.RootElement.ValueKind != JsonValueKind.Object)
        {
            throw new JsonException($"Expected a JSON object, but found {document.RootElement.ValueKind}.");
        }

        var errors = new List<string>();
        new RecordReader(CaseSensitiveOptions, errors, missing).Fill(record, document.RootElement, "");
        return errors;
    }

    /// <summary>
    /// Combines damaged copies of one JSON object. Each copy is readable up to its first syntax error, and each field
    /// is taken from the newest copy that contains all of it. Values inside a field are never mixed from several
    /// copies, because they can depend on each other, such as coins and the list of their purchases.
    /// </summary>
    /// <param name="copies">The copies, newest first.</param>
    public static string Recover(IEnumerable<string> copies)
    {
        var result = new JsonObject();
        foreach (var copy in copies.Reverse())
        {
            try
            {
                if (JsonNode.Parse(CutAtFirstError(copy)) is JsonObject readable)
                {
                    foreach (var (name, value) in readable)
                    {
                        result[name] = value?.DeepClone();
                    }
                }
            }
            catch (Exception exception) when (exception is ArgumentException or InvalidOperationException)
            {
                // Because of the damage, an object in this copy has two equal keys, or a key that isn't valid text.
                // Ignore the rest of the copy.
            }
        }

        return result.ToJsonString();
    }

    /// <summary>
    /// Replaces lone surrogates, such as half of a damaged emoji, by U+FFFD. The JSON reader rejects texts with them.
    /// </summary>
    private static byte[] ToUtf8(string json) => Encoding.UTF8.GetBytes(json);

    /// <summary>Returns a JSON object with all fields that are complete before the first syntax error.</summary>
    private static string CutAtFirstError(string json)
    {
        var bytes = Encoding.UTF8.GetBytes(json);
        var reader = new Utf8JsonReader(bytes, isFinalBlock: false, state: default);
        var length = 0;
        var ending = "null";
        try
        {
            while (reader.Read())
            {
                if (reader.CurrentDepth == 0)
                {
                    ending = reader.TokenType switch
                    {
                        JsonTokenType.StartObject => "}",
                        JsonTokenType.StartArray => "]",
                        _ => "",
                    };
                }
                else if (
                    reader.CurrentDepth > 1
                    || reader.TokenType
                        is JsonTokenType.PropertyName
                            or JsonTokenType.StartObject
                            or JsonTokenType.StartArray
                )
                {
                    continue;
                }

                length = (int)reader.BytesConsumed;
            }
        }
        catch (JsonException)
        {
            // The rest of the text is damaged. Use everything before the error.
        }

        return Encoding.UTF8.GetString(bytes, 0, length) + ending;
    }

    private static bool IsRecord(Type type) => GetFillableFields(type) != null;

    /// <summary>Fields that can be deserialized one by one; null if the type must be deserialized as a whole.</summary>
    internal static FieldInfo[]? GetFillableFields(Type type) => FillableFields.GetOrAdd(type, FindFillableFields);

    [UnconditionalSuppressMessage("Trimming", "IL2070", Justification = "All of our own assemblies are kept whole.")]
    private static FieldInfo[]? FindFillableFields(Type type) =>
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

    private static JsonSerializerOptions CreateOptions(bool ignoreCase) =>
        new()
        {
            IncludeFields = true,
            PropertyNameCaseInsensitive = ignoreCase,
            AllowTrailingCommas = true,
            ReadCommentHandling = JsonCommentHandling.Skip,
            NumberHandling = JsonNumberHandling.AllowNamedFloatingPointLiterals,
            Converters = { new LosslessStringConverter(), new ColorConverter(), new EnumConverter() },
            TypeInfoResolver = new RegisteredTypeInfoResolver()
                .WithAddedModifier(KeepFieldsOnly)
                .WithAddedModifier(IgnoreNullForRequiredFields),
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

    /// <summary>Keeps the default value of a non-nullable field if the JSON value is null.</summary>
    private static void IgnoreNullForRequiredFields(JsonTypeInfo type)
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

    /// <summary>Reads JSON value by value, so that one invalid value doesn't affect the others.</summary>
    /// <param name="errors">Receives the path and the message of each value that can't be read.</param>
    /// <param name="missing">Receives the paths of required values that are missing.</param>
    private sealed class RecordReader(JsonSerializerOptions options, List<string> errors, List<string>? missing = null)
    {
        public void Fill(object record, JsonElement source, string path)
        {
            foreach (var field in GetFillableFields(record.GetType()) ?? [])
            {
                try
                {
                    if (!TryFind(source, field.Name, out var value))
                    {
                        if (field.IsDefined(typeof(JsonRequiredAttribute)))
                        {
                            missing?.Add(path + field.Name);
                        }
                    }
                    else if (
                        value.ValueKind == JsonValueKind.Object
                        && IsRecord(field.FieldType)
                        && field.GetValue(record) is { } inner
                    )
                    {
                        Fill(inner, value, $"{path}{field.Name}.");
                    }
                    else
                    {
                        Set(record, field, Read(field.FieldType, value, path + field.Name));
                    }
                }
                catch (Exception exception) when (IsInvalidText(exception))
                {
                    errors.Add($"{path}{field.Name}: {exception.Message}");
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

            if (source.ValueKind == JsonValueKind.Array && GetListItemType(type) is { } itemType)
            {
                return ReadList(type, itemType, source, path);
            }

            if (source.ValueKind == JsonValueKind.Object && GetDictionaryValueType(type) is { } valueType)
            {
                return ReadDictionary(type, valueType, source, path);
            }

            return ReadPrimitive(type, source) ?? source.Deserialize(options.GetTypeInfo(type));
        }

        /// <summary>
        /// Whether a key or value can't be read. An <see cref="InvalidOperationException"/> is thrown for a key that
        /// contains half of a surrogate pair.
        /// </summary>
        private static bool IsInvalidText(Exception exception) =>
            exception is JsonException or InvalidOperationException;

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
                // Use the setter of the serializer, which ignores null if the field isn't nullable.
                CaseSensitiveOptions
                    .GetTypeInfo(record.GetType())
                    .Properties.First(property => property.Name == field.Name)
                    .Set!(record, value);
            }
        }

        /// <summary>
        /// Reads the most common types directly, which is faster than the serializer. Returns null for all other
        /// values.
        /// </summary>
        private static object? ReadPrimitive(Type type, JsonElement source) =>
            source.ValueKind switch
            {
                JsonValueKind.True or JsonValueKind.False when type == typeof(bool) => source.GetBoolean(),

                // GetString throws an InvalidOperationException if an escape sequence is half of a surrogate pair.
                JsonValueKind.String when JsonMarshal.GetRawUtf8Value(source).Contains((byte)'\\') => null,
                JsonValueKind.String when type == typeof(string) => source.GetString(),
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

        /// <summary>
        /// Returns the item type of a list whose items are read one by one, so that invalid ones can be skipped.
        /// Returns null for lists of numbers, which are read as a whole, and for other types.
        /// </summary>
        private static Type? GetListItemType(Type type) =>
            type.IsGenericType
            && type.GetGenericTypeDefinition() == typeof(List<>)
            && type.GenericTypeArguments[0] is { IsValueType: false } itemType
                ? itemType
                : null;

        /// <summary>The value type of a dictionary with string keys; null for other types.</summary>
        private static Type? GetDictionaryValueType(Type type) =>
            type.IsGenericType
            && type.GetGenericTypeDefinition() == typeof(Dictionary<,>)
            && type.GenericTypeArguments is [var keyType, var valueType]
            && keyType == typeof(string)
                ? valueType
                : null;

        private IDictionary ReadDictionary(Type type, Type valueType, JsonElement source, string path)
        {
            var dictionary = (IDictionary)Create(type);
            foreach (var entry in source.EnumerateObject())
            {
                var entryPath = path;
                try
                {
                    entryPath = GetPathPrefix(path) + entry.Name;

                    // Null is only valid in dictionaries of strings.
                    dictionary[entry.Name] = Read(valueType, entry.Value, entryPath)
                        ?? (valueType == typeof(string) ? null : throw new JsonException("The value is null."));
                }
                catch (Exception exception) when (IsInvalidText(exception))
                {
                    errors.Add($"{entryPath}: {exception.Message}");
                }
            }

            return dictionary;
        }

        private IList ReadList(Type type, Type itemType, JsonElement source, string path)
        {
            var list = (IList)Create(type);
            foreach (var (index, value) in source.EnumerateArray().Index())
            {
                try
                {
                    list.Add(
                        Read(itemType, value, $"{path}[{index}]") ?? throw new JsonException("The value is null.")
                    );
                }
                catch (JsonException exception)
                {
                    errors.Add($"{path}[{index}]: {exception.Message}");
                }
            }

            return list;
        }
    }

    /// <summary>Searches the contexts of all projects that are registered so far.</summary>
    private sealed class RegisteredTypeInfoResolver : IJsonTypeInfoResolver
    {
        public static JsonTypeInfo? Find(Type type, JsonSerializerOptions options) =>
            Contexts
                .Select(context => context.Resolver.GetTypeInfo(type, options))
                .FirstOrDefault(static info => info != null);

        public JsonTypeInfo? GetTypeInfo(Type type, JsonSerializerOptions options) => Find(type, options);
    }
}
