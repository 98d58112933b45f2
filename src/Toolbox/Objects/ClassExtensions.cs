/*
 * Turns an object into JSON bytes and works on those: cloning reads them back as the same runtime
 * type, comparing checks them for equality. Both share one set of serializer options, whose
 * resolver calls IncludeFields for each type it meets, which swaps the type's properties for its
 * fields and lets AddDerived register subclasses.
 */
using System.Diagnostics.CodeAnalysis;
using System.Reflection;
using System.Text.Json.Serialization;
using System.Text.Json.Serialization.Metadata;

namespace OrreryGames.Utils;

/// <summary>
/// Clones and compares objects by their fields, including private ones. Fields marked as non-serialized are ignored.
/// </summary>
[RequiresUnreferencedCode(Reflection), RequiresDynamicCode(Reflection)]
public static class ClassExtensions
{
    private const string Reflection = "Uses reflection on the object's type.";

    /// <summary>
    /// Preserve keeps shared and circular references intact in a clone. The named literals allow
    /// NaN and infinities, which would otherwise make serialization throw.
    /// </summary>
    private static readonly JsonSerializerOptions SerializerOptions = new()
    {
        ReferenceHandler = ReferenceHandler.Preserve,
        NumberHandling = JsonNumberHandling.AllowNamedFloatingPointLiterals,
        TypeInfoResolver = new DefaultJsonTypeInfoResolver { Modifiers = { IncludeFields } },
    };

    /// <exception cref="ArgumentException">The type isn't marked as serializable.</exception>
    public static T? Clone<T>(this T? source) =>
        !typeof(T).IsDefined(typeof(SerializableAttribute), inherit: false)
            ? throw new ArgumentException("The type must be serializable.", nameof(source))
        : source is null ? default
        : (T?)JsonSerializer.Deserialize(source.ToBinary(), source.GetType(), SerializerOptions);

    public static byte[] ToBinary(this object value) =>
        JsonSerializer.SerializeToUtf8Bytes(value, value.GetType(), SerializerOptions);

    /// <summary>
    /// References count too: two fields sharing one object differ from two fields holding equal
    /// copies.
    /// </summary>
    public static bool Compare(this object first, object second) =>
        first.ToBinary().AsSpan().SequenceEqual(second.ToBinary());

    /// <summary>
    /// Serializes the actual type of each value, because the declared type of its field can be a base class.
    /// </summary>
    private static void AddDerived(JsonTypeInfo type)
    {
        var derived = AppDomain
            .CurrentDomain.GetAssemblies()
            .Where(static assembly => !assembly.IsDynamic)
            .SelectMany(static assembly => assembly.GetTypes())
            .Where(other =>
                other is { IsAbstract: false, IsGenericTypeDefinition: false } && type.Type.IsAssignableFrom(other)
            )
            .ToList();
        // The list includes the type itself if it is concrete, so only another entry makes a type
        // discriminator necessary. Value types can't have subclasses.
        if (!type.Type.IsValueType && derived.Exists(other => other != type.Type))
        {
            type.PolymorphismOptions = new();
            derived.ForEach(other => type.PolymorphismOptions.DerivedTypes.Add(new(other, other.FullName!)));
        }
    }

    /// <summary>Serializes the fields instead of the public properties.</summary>
    private static void IncludeFields(JsonTypeInfo type)
    {
        // Primitives and collections keep their built-in handling.
        if (type.Kind != JsonTypeInfoKind.Object)
        {
            return;
        }

        AddDerived(type);
        // Without this, a property and its backing field would both be written.
        type.Properties.Clear();
        // Reflection doesn't return a base class's private fields from a subclass, so each level
        // is read separately, and DeclaredOnly prevents inherited fields from appearing twice.
        for (var owner = type.Type; owner != null && owner != typeof(object); owner = owner.BaseType)
        {
            foreach (
                var field in owner.GetFields(
                    BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly
                )
            )
            {
                if (field.IsDefined(typeof(NonSerializedAttribute)))
                {
                    continue;
                }

                // The class name keeps equally named private fields apart, such as "Base.count"
                // and "Child.count".
                var property = type.CreateJsonPropertyInfo(field.FieldType, $"{owner.Name}.{field.Name}");
                property.Get = field.GetValue;
                property.Set = field.SetValue;
                type.Properties.Add(property);
            }
        }
    }
}
