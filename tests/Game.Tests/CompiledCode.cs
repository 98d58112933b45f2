/*
 * Decodes the IL of the game's assemblies to find the fields, methods and texts that a method
 * refers to. LoadTypes collects the types once, Methods lists their methods, and GetTokens walks
 * through the bytes of one method and returns instructions with their metadata tokens.
 * GetUsedMembers and GetTexts turn these tokens into members and strings, and GetCallers searches
 * the methods for one that is called. GetSourceFile works separately: it reads the debug symbols
 * and keeps one reader for each module.
 */
using System.Reflection;
using System.Reflection.Emit;
using System.Reflection.Metadata;
using System.Reflection.Metadata.Ecma335;
using System.Text.Json.Serialization;

namespace Lexora.Game.Tests;

/// <summary>Finds out which members the game's compiled code uses.</summary>
public static class CompiledCode
{
    /// <summary>
    /// DeclaredOnly leaves out inherited members, so a method is listed under the type that
    /// declares it and not again under each subclass.
    /// </summary>
    public const BindingFlags AllMembers =
        BindingFlags.Instance
        | BindingFlags.Static
        | BindingFlags.Public
        | BindingFlags.NonPublic
        | BindingFlags.DeclaredOnly;

    /// <summary>
    /// Finds an instruction by its code. Two-byte codes start with 0xFE and become negative as a
    /// short: ceq is 0xFE01, which is -511.
    /// </summary>
    private static readonly Dictionary<short, OpCode> Operations = typeof(OpCodes)
        .GetFields()
        .Select(static field => (OpCode)field.GetValue(null)!)
        .ToDictionary(static operation => operation.Value);

    private static readonly Lazy<List<Type>> LazyTypes = new(LoadTypes);
    private static readonly Dictionary<Module, MetadataReaderProvider> Symbols = [];

    /// <summary>All types of the game, except the generated JSON serializers, which use every member.</summary>
    public static IReadOnlyList<Type> Types => LazyTypes.Value;

    /// <summary>
    /// Includes constructors and property accessors, which are methods in compiled code too.
    /// </summary>
    public static IEnumerable<MethodBase> Methods =>
        Types.SelectMany(static type => type.GetMembers(AllMembers).OfType<MethodBase>());

    /// <summary>
    /// Path of the file that contains a method, from the debug symbols. Null if the compiler generated the method.
    /// </summary>
    public static string? GetSourceFile(MethodBase method)
    {
        if (!Symbols.TryGetValue(method.Module, out var provider))
        {
            // The symbols must lie next to the assembly under the same name, or opening the file
            // throws.
            var path = Path.ChangeExtension(method.Module.Assembly.Location, ".pdb");
            Symbols[method.Module] = provider = MetadataReaderProvider.FromPortablePdbStream(File.OpenRead(path));
        }

        var symbols = provider.GetMetadataReader();
        // Debug information uses the same row numbers as the method table, so the token 0x06000005
        // leads to row 5 in both.
        var row = MetadataTokens.GetRowNumber(MetadataTokens.EntityHandle(method.MetadataToken));
        var document = symbols.GetMethodDebugInformation(MetadataTokens.MethodDebugInformationHandle(row)).Document;
        return document.IsNil ? null : symbols.GetString(symbols.GetDocument(document).Name);
    }

    /// <summary>Returns the outermost type that contains a type. For a generic type, returns its definition.</summary>
    public static Type GetOutermostType(Type type) =>
        type.DeclaringType is { } outer ? GetOutermostType(outer)
        : type.IsConstructedGenericType ? type.GetGenericTypeDefinition()
        : type;

    /// <summary>
    /// Returns the types that call a method. Lambdas and nested types count as part of the outermost type.
    /// </summary>
    public static IEnumerable<Type> GetCallers(MethodInfo called) =>
        Methods
            .Where(method => GetUsedMembers(method).Contains(called))
            .Select(static method => GetOutermostType(method.DeclaringType!))
            .Distinct();

    /// <summary>The fields that a method reads, and the methods that it calls or passes as delegates.</summary>
    public static List<MemberInfo> GetUsedMembers(MethodBase method) =>
        GetTokens(method)
            .Where(static use =>
                (use.Operation.OperandType == OperandType.InlineField && use.Operation != OpCodes.Stfld)
                || use.Operation.OperandType == OperandType.InlineMethod
            )
            .Select(use =>
                method.Module.ResolveMember(
                    use.Token,
                    method.DeclaringType!.GetGenericArguments(),
                    method.IsGenericMethod ? method.GetGenericArguments() : null
                )!
            )
            .ToList();

    /// <summary>The texts in a method's code.</summary>
    public static IEnumerable<string> GetTexts(MethodBase method) =>
        GetTokens(method)
            .Where(static use => use.Operation.OperandType == OperandType.InlineString)
            .Select(use => method.Module.ResolveString(use.Token));

    private static IEnumerable<(OpCode Operation, int Token)> GetTokens(MethodBase method)
    {
        // Abstract methods have no body and return no tokens.
        var code = method.GetMethodBody()?.GetILAsByteArray() ?? [];
        for (var position = 0; position < code.Length; )
        {
            // The byte 0xFE announces a two-byte code, so the next byte is part of the key. The
            // cast must give the same negative short as in the dictionary.
            var operation = Operations[code[position] == 0xFE ? (short)(0xFE00 | code[position + 1]) : code[position]];
            position += operation.Size;
            if (
                operation.OperandType is OperandType.InlineField or OperandType.InlineMethod or OperandType.InlineString
            )
            {
                // The position is already behind the instruction code, where the four bytes of the
                // token start.
                yield return (operation, BitConverter.ToInt32(code, position));
            }

            // Skips the operand. With a wrong size, the next round would take operand bytes for an
            // instruction. A switch stores a count and then four bytes for each target, so three
            // targets take 4 + 4 * 3 = 16 bytes.
            position += operation.OperandType switch
            {
                OperandType.InlineNone => 0,
                OperandType.ShortInlineBrTarget or OperandType.ShortInlineI or OperandType.ShortInlineVar => 1,
                OperandType.InlineVar => 2,
                OperandType.InlineI8 or OperandType.InlineR => 8,
                OperandType.InlineSwitch => 4 + 4 * BitConverter.ToInt32(code, position),
                _ => 4,
            };
        }
    }

    /// <summary>
    /// Looks only in the folder of the running tests. The name filter leaves out test assemblies
    /// and two tools.
    /// </summary>
    private static List<Type> LoadTypes() =>
        [
            .. Directory
                .EnumerateFiles(AppContext.BaseDirectory, "Lexora*.dll")
                .Where(static file =>
                    !Path.GetFileName(file).Contains("Test")
                    && Path.GetFileName(file) is not ("Lexora.Toolbox.dll" or "Lexora.LevelCompiler.dll")
                )
                .SelectMany(static file => Assembly.LoadFrom(file).GetTypes())
                .Where(static type => !IsJsonContext(type)),
        ];

    /// <summary>
    /// Goes up through the containing types, because a type nested in a serializer context doesn't
    /// itself derive from JsonSerializerContext.
    /// </summary>
    private static bool IsJsonContext(Type type) =>
        type.IsSubclassOf(typeof(JsonSerializerContext)) || (type.DeclaringType is { } outer && IsJsonContext(outer));
}
