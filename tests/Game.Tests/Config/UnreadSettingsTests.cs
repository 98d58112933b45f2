/*
 * Finds configuration fields that the game never reads and compares the result with the notes in
 * their source. The test gathers the config records from the built assemblies, lets Uses walk the
 * IL of their methods for the fields and methods it mentions, and follows calls into the records'
 * own methods until nothing new turns up. SaysSo then searches the source text for the note on a
 * field. This needs the sources at the path where the test was compiled.
 */
using System.Reflection;
using System.Reflection.Emit;
using System.Runtime.CompilerServices;
using System.Text.Json.Serialization;
using System.Text.RegularExpressions;

namespace Lexora.Game.Tests.Config;

/// <summary>Finds the settings that change nothing, by the compiled code of the whole game.</summary>
public sealed class UnreadSettingsTests
{
    /// <summary>
    /// Keyed by the signed 16-bit value, so a two-byte opcode has a negative key: ldftn, bytes FE
    /// 06, is found under -506.
    /// </summary>
    private static readonly Dictionary<short, OpCode> Operations = typeof(OpCodes)
        .GetFields()
        .Select(static field => (OpCode)field.GetValue(null)!)
        .ToDictionary(static operation => operation.Value);

    /// <summary>Who changes such a setting would wonder, so its summary says so until somebody reads it.</summary>
    [Fact]
    public void Settings_that_nobody_reads_say_so()
    {
        var types = Directory
            .EnumerateFiles(AppContext.BaseDirectory, "Lexora*.dll")
            .Where(static file =>
                !Path.GetFileName(file).Contains("Test")
                && Path.GetFileName(file) is not ("Lexora.Toolbox.dll" or "Lexora.LevelCompiler.dll")
            )
            .SelectMany(static file => Assembly.LoadFrom(file).GetTypes())
            .Where(static type => !IsContext(type))
            .ToList();
        var records = types.Where(static type => type.IsSubclassOf(typeof(AbstractConfig))).ToList();
        Assert.NotEmpty(records);
        // The list grows while it is walked, so records inside records are reached too; a foreach
        // would throw after the first addition.
        for (var next = 0; next < records.Count; next++)
        {
            var parts = records[next]
                .GetFields(All)
                .Where(static field => field.IsPublic && !field.IsStatic)
                .SelectMany(static field => PartsOf(field.FieldType));
            records.AddRange(
                parts.Where(type => type.IsClass && types.Contains(type) && !records.Contains(type)).Distinct().ToList()
            );
        }

        // What a record offers is read when somebody asks the record for it; keeping a value in its range reads nothing.
        var uses = types
            .SelectMany(static type => type.GetMembers(All).OfType<MethodBase>())
            .Where(static method => method.Name != "OnValidate")
            .ToDictionary(static method => method, Uses);
        // Overrides are left out and so count as readers from the start: a call through the base
        // type names the base method and would not match them.
        var offered = records
            .SelectMany(static record => record.GetMethods(All))
            .Where(static method => method.GetBaseDefinition() == method)
            .ToHashSet<MethodBase>();
        var used = uses.Where(pair => !offered.Contains(pair.Key)).SelectMany(static pair => pair.Value).ToHashSet();
        // If the game calls A, A calls B and B reads a field, the rounds take out A, then B, and
        // the field ends up used. Each round shrinks the set, so the loop ends.
        while (offered.FirstOrDefault(used.Contains) is { } asked)
        {
            offered.Remove(asked);
            used.UnionWith(uses.GetValueOrDefault(asked, []));
        }

        var sources = Directory
            .EnumerateFiles(Path.Combine(Folder(), "../../../src"), "*.cs", SearchOption.AllDirectories)
            .Select(File.ReadAllText)
            .ToList();
        // Both mismatches are wrong: a field that is read but noted as unread, and an unread one
        // without the note.
        var wrong = records.SelectMany(record =>
        {
            var source = string.Concat(sources.Where(source => Regex.IsMatch(source, $@"class {record.Name}\b")));
            return record
                .GetFields(All)
                .Where(field => field.IsPublic && !field.IsStatic && SaysSo(source, field) == used.Contains(field))
                .Select(field => $"{record.Name}.{field.Name}");
        });
        Assert.True(!wrong.Any(), string.Join(", ", wrong));
    }

    /// <summary>A list or a table is made of others.</summary>
    private static IEnumerable<Type> PartsOf(Type type) =>
        type.GetElementType() is { } element ? PartsOf(element)
        : type.IsGenericType ? type.GetGenericArguments().SelectMany(PartsOf)
        : [type];

    /// <summary>What the build makes for JSON reads everything.</summary>
    private static bool IsContext(Type type) =>
        type.IsSubclassOf(typeof(JsonSerializerContext)) || (type.DeclaringType is { } around && IsContext(around));

    private static BindingFlags All =>
        BindingFlags.Instance
        | BindingFlags.Static
        | BindingFlags.Public
        | BindingFlags.NonPublic
        | BindingFlags.DeclaredOnly;

    /// <summary>The fields that a method reads and the methods that it calls or hands on.</summary>
    private static List<MemberInfo> Uses(MethodBase method)
    {
        var code = method.GetMethodBody()?.GetILAsByteArray() ?? [];
        var uses = new List<MemberInfo>();
        for (var place = 0; place < code.Length; )
        {
            var operation = Operations[code[place] == 0xFE ? (short)(0xFE00 | code[place + 1]) : code[place]];
            place += operation.Size;
            // Taking the address of a field counts as a read, since its value may be read through
            // it; stfld only writes.
            if (
                (operation.OperandType == OperandType.InlineField && operation != OpCodes.Stfld)
                || operation.OperandType == OperandType.InlineMethod
            )
            {
                uses.Add(
                    Plain(
                        method.Module.ResolveMember(
                            BitConverter.ToInt32(code, place),
                            method.DeclaringType!.GetGenericArguments(),
                            method.IsGenericMethod ? method.GetGenericArguments() : null
                        )!
                    )
                );
            }

            // The place must land exactly on the next opcode, or operands would be taken for code.
            // A switch holds a count and that many targets: three targets take 4 + 4 * 3 = 16
            // bytes.
            place += operation.OperandType switch
            {
                OperandType.InlineNone => 0,
                OperandType.ShortInlineBrTarget or OperandType.ShortInlineI or OperandType.ShortInlineVar => 1,
                OperandType.InlineVar => 2,
                OperandType.InlineI8 or OperandType.InlineR => 8,
                OperandType.InlineSwitch => 4 + 4 * BitConverter.ToInt32(code, place),
                _ => 4,
            };
        }

        return uses;
    }

    /// <summary>
    /// Maps a member of a constructed generic type to the same member of its definition, because
    /// the sets hold members reflected from definitions and compare by equality.
    /// </summary>
    private static MemberInfo Plain(MemberInfo member) =>
        member.DeclaringType is { IsConstructedGenericType: true } type
            ? type.GetGenericTypeDefinition().GetMemberWithSameMetadataDefinitionAs(member)
            : member;

    /// <summary>
    /// The note must stand on the line above the field, with nothing but attribute lines between:
    /// "Unused." then "[Range(0, 5)]" then "public int speed = 3;" matches for speed.
    /// </summary>
    private static bool SaysSo(string source, FieldInfo field) =>
        Regex.IsMatch(source, $@"(Unused\.|Nobody reads it).*\n(?: *\[.*\n)* *public .*\b{field.Name}( =|;)");

    private static string Folder([CallerFilePath] string path = "") => Path.GetDirectoryName(path)!;
}
