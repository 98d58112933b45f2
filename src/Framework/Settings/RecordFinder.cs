using System.Reflection;
using System.Reflection.Metadata;
using System.Reflection.PortableExecutable;

namespace Vex.RemoteConfigs;

/// <summary>
/// Finds the classes of all settings records by reading the program's files. To ask the runtime would load all that the program is
/// built of, also what most players never need.
/// </summary>
internal static class RecordFinder
{
    private static readonly string Library = typeof(AbstractConfig).Assembly.GetName().Name!;

    public static List<Type> FindAll()
    {
        var (found, known) = (new List<Type>(), new HashSet<string>());
        Search(Assembly.GetEntryAssembly()!.GetName().Name!);
        return found;

        void Search(string part)
        {
            var file = Path.Combine(AppContext.BaseDirectory, $"{part}.dll");
            if (!known.Add(part) || !File.Exists(file))
            {
                return;
            }

            using var image = new PEReader(File.OpenRead(file));
            var data = image.GetMetadataReader();
            var parts = data.AssemblyReferences.Select(handle => data.GetString(data.GetAssemblyReference(handle).Name)).ToList();
            if (part == Library || parts.Contains(Library))
            {
                found.AddRange(RecordsOf(data).Select(name => Type.GetType($"{name}, {part}", throwOnError: true)!));
                parts.ForEach(Search);
            }
        }
    }

    private static IEnumerable<string> RecordsOf(MetadataReader data) =>
        from handle in data.TypeDefinitions
        let type = data.GetTypeDefinition(handle)
        where !type.Attributes.HasFlag(TypeAttributes.Abstract) && IsRecord(data, type.BaseType)
        select $"{data.GetString(type.Namespace)}.{data.GetString(type.Name)}";

    /// <summary>Whether a class is the base of all records or one of them.</summary>
    private static bool IsRecord(MetadataReader data, EntityHandle type)
    {
        if (type.IsNil || type.Kind == HandleKind.TypeSpecification)
        {
            return false;
        }

        if (type.Kind == HandleKind.TypeReference)
        {
            return data.StringComparer.Equals(data.GetTypeReference((TypeReferenceHandle)type).Name, nameof(AbstractConfig));
        }

        var own = data.GetTypeDefinition((TypeDefinitionHandle)type);
        return data.StringComparer.Equals(own.Name, nameof(AbstractConfig)) || IsRecord(data, own.BaseType);
    }
}
