/*
 * Checks by reflection that the Unused attribute matches what the game's code really uses, in both
 * directions: a missing mark fails a test and so does an outdated one. CompiledCode supplies the
 * types, the methods and the members each method refers to; GetUses reduces those members to their
 * generic definitions so that they can be compared in sets. Each test collects what is used, lists
 * the members whose mark disagrees and passes the list to AssertNone. Enum values are the
 * exception, because compiled code holds them as plain numbers; their test searches the source
 * text instead.
 */
using System.Reflection;
using System.Runtime.CompilerServices;
using System.Text.RegularExpressions;

namespace Lexora.Game.Tests;

/// <summary>Compares the <see cref="UnusedAttribute"/> with what the compiled code of the whole game uses.</summary>
public sealed class UnusedTests
{
    [Fact]
    public void Settings_and_saved_values_have_the_Unused_attribute_if_no_code_reads_them()
    {
        var records = FindRecords();

        // If a record's own method reads a value, this only counts if other code calls that method. OnValidate never
        // counts, because it reads the values only to keep them in their range.
        var uses = CompiledCode
            .Methods.Where(static method => method.Name != "OnValidate")
            .ToDictionary(static method => method, GetUses);
        // Methods of the records and the save classes are held back until a caller is found.
        // Overrides are not held back, because a call through the base type refers to the base
        // method; what they use counts from the start.
        var offered = records
            .Concat([typeof(PlayerSave), typeof(SaveManager)])
            .SelectMany(static record => record.GetMethods(CompiledCode.AllMembers))
            .Where(static method => method.GetBaseDefinition() == method)
            .ToHashSet<MethodBase>();
        var used = uses.Where(pair => !offered.Contains(pair.Key)).SelectMany(static pair => pair.Value).ToHashSet();
        // Follows the calls until nothing changes. If outside code calls A, A calls B and B reads
        // a field, the first pass adds B to the used members and the second adds the field. Each
        // pass removes one method from the offered set, so the loop ends. Methods without an
        // entry, such as OnValidate, add nothing.
        while (offered.FirstOrDefault(used.Contains) is { } called)
        {
            offered.Remove(called);
            used.UnionWith(uses.GetValueOrDefault(called, []));
        }

        // Equality finds both mistakes: true and true is a mark on a value that is used, false and
        // false is an unused value without a mark.
        var wrong = records
            .SelectMany(GetValues)
            .Where(field => field.IsDefined(typeof(UnusedAttribute)) == used.Contains(field))
            .Select(static field => $"{field.DeclaringType!.Name}.{field.Name}");
        AssertNone(wrong);
    }

    [Fact]
    public void Event_types_have_the_Unused_attribute_if_no_code_sends_them()
    {
        // Reads the members directly and not through GetUses, which would turn a call with a
        // concrete event type into the generic definition and lose the type argument that is
        // needed here.
        var sent = CompiledCode
            .Methods.SelectMany(CompiledCode.GetUsedMembers)
            .OfType<MethodInfo>()
            .Where(static method => method is { IsGenericMethod: true, Name: "Notify" or "Send" })
            .SelectMany(static method => method.GetGenericArguments())
            .ToHashSet();
        var events = CompiledCode
            .Types.Where(static type =>
                type.Assembly == typeof(LevelSelectedEvent).Assembly
                && !type.IsAbstract
                && (
                    type.IsSubclassOf(typeof(AbstractAnalyticsEvent))
                    || (type is { IsValueType: true, IsEnum: false, IsNested: false } && IsEvent(type))
                )
            )
            .ToList();

        // Without this check, a filter that matches no type would let the test pass with nothing
        // compared.
        Assert.NotEmpty(events);
        var wrong = events
            .Where(type => type.IsDefined(typeof(UnusedAttribute)) == sent.Contains(type))
            .Select(static type => type.Name);
        AssertNone(wrong);
    }

    /// <summary>
    /// A method counts as used if other code of the game calls it, or contains its name as a text, as animation events
    /// do. Code that is itself unused doesn't count.
    /// </summary>
    [Fact]
    public void Methods_have_the_Unused_attribute_if_no_code_of_the_game_calls_them()
    {
        var live = CompiledCode.Methods.Where(static method => !IsMarked(method)).ToList();
        // A method's reference to itself is left out, so a method that is called only by its own
        // recursion counts as unused.
        var used = live.SelectMany(static method => GetUses(method).Where(use => use != method)).ToHashSet();
        var names = live.SelectMany(CompiledCode.GetTexts).ToHashSet();
        // A used method is wrong only if it carries the attribute itself; a mark on its type is
        // ignored here. An unused method is wrong only if it is public, has no mark on itself or
        // an enclosing type, and can't be reached through a base method or an interface.
        var wrong = CompiledCode
            .Methods.OfType<MethodInfo>()
            .Where(static method => method.Module == typeof(LevelSelectedEvent).Module && IsWrittenByHand(method))
            .Where(method =>
                used.Contains(method) || names.Contains(method.Name)
                    ? method.IsDefined(typeof(UnusedAttribute))
                    : method.IsPublic && !IsMarked(method) && !IsCalledThroughBase(method)
            )
            .Select(static method => $"{method.DeclaringType!.Name}: {method}");
        AssertNone(wrong);
    }

    /// <summary>A property that is only set counts as used, because its setter can have an effect.</summary>
    [Fact]
    public void Properties_have_the_Unused_attribute_if_no_code_of_the_game_uses_them()
    {
        var live = CompiledCode.Methods.Where(static method => !IsMarked(method)).ToList();
        var used = live.SelectMany(static method => GetUses(method).Where(use => use != method)).ToHashSet();
        var names = live.SelectMany(CompiledCode.GetTexts).ToHashSet();
        // A property is used if either accessor is called or its name occurs as a text. Accessors
        // are special-name methods, which the test of methods skips, so they are judged only here.
        // Unlike there, visibility plays no part.
        var wrong =
            from type in CompiledCode.Types
            where type.Module == typeof(LevelSelectedEvent).Module && !type.Name.StartsWith('<') && !IsMarked(type)
            from property in type.GetProperties(CompiledCode.AllMembers)
            let isUsed = names.Contains(property.Name) || property.GetAccessors(nonPublic: true).Any(used.Contains)
            where
                isUsed
                    ? property.IsDefined(typeof(UnusedAttribute))
                    : !IsMarked(property) && !property.GetAccessors(nonPublic: true).Any(IsCalledThroughBase)
            select $"{type.Name}.{property.Name}";
        AssertNone(wrong);
    }

    [Fact]
    public void Enum_values_with_the_Unused_attribute_are_compared_but_never_set()
    {
        var code = string.Concat(
            Directory
                .EnumerateFiles(Path.Combine(DocumentationTests.Root, "src"), "*.cs", SearchOption.AllDirectories)
                .Select(File.ReadAllText)
        );
        var unused = CompiledCode
            .Types.Where(static type => type.IsEnum)
            .SelectMany(static type => type.GetFields())
            .Where(static field => field.IsDefined(typeof(UnusedAttribute)))
            .Select(static field => $"{field.DeclaringType!.Name}.{field.Name}")
            .ToList();
        Assert.NotEmpty(unused);
        // Finds places where the value is assigned, returned, passed or chosen. "x = Type.Value"
        // matches; "x == Type.Value" and "x != Type.Value" don't, because the character before the
        // last equals sign must be neither "=" nor "!". The lookahead at the end lets a switch arm
        // "Type.Value =>" pass as a comparison.
        AssertNone(unused.Where(value => Regex.IsMatch(code, $@"([^=!]=|=>|[(,?:]|\breturn)\s*{value}\b(?!\s*=>)")));
    }

    /// <summary>
    /// Climbs through the enclosing types, so a mark on an outer type covers everything nested in
    /// it. The null after the outermost type ends the recursion.
    /// </summary>
    private static bool IsMarked(MemberInfo? member) =>
        member != null && (member.IsDefined(typeof(UnusedAttribute)) || IsMarked(member.DeclaringType));

    /// <summary>
    /// Leaves out methods nobody can mark sensibly: accessors and operators, the members of
    /// delegates, and members of types whose name starts with "&lt;", which C# source can't
    /// declare.
    /// </summary>
    private static bool IsWrittenByHand(MethodInfo method) =>
        !method.IsSpecialName
        && !method.DeclaringType!.IsSubclassOf(typeof(Delegate))
        && !method.IsDefined(typeof(CompilerGeneratedAttribute))
        && !method.DeclaringType.Name.StartsWith('<');

    /// <summary>
    /// Calls to such methods can refer to the base or interface declaration instead, so finding no
    /// direct use proves nothing about them.
    /// </summary>
    private static bool IsCalledThroughBase(MethodInfo method) =>
        method.GetBaseDefinition() != method
        || method.DeclaringType!.IsInterface
        || method
            .DeclaringType.GetInterfaces()
            .Any(type => method.DeclaringType.GetInterfaceMap(type).TargetMethods.Contains(method));

    /// <summary>
    /// The message is built even if the check passes, so a lazy query is run twice. Queries passed
    /// here must not have side effects.
    /// </summary>
    private static void AssertNone(IEnumerable<string> wrong) =>
        Assert.True(!wrong.Any(), $"The [Unused] attribute is missing or out of date: {string.Join(", ", wrong)}");

    private static bool IsEvent(Type type) =>
        type.Namespace == typeof(LevelSelectedEvent).Namespace || type.Name.EndsWith("Event");

    /// <summary>All types that are part of the settings or the saves.</summary>
    private static List<Type> FindRecords()
    {
        var records = CompiledCode
            .Types.Where(static type =>
                type.IsSubclassOf(typeof(AbstractConfig)) || type.IsSubclassOf(typeof(SaveConfig))
            )
            .ToList();
        Assert.NotEmpty(records);
        // The list grows while it is walked, which a foreach would not allow. Types found in the
        // fields of one record are appended and searched later in turn. The check against the list
        // keeps types that refer to each other from looping forever, and Distinct handles two
        // fields of the same type.
        for (var next = 0; next < records.Count; next++)
        {
            var parts = GetValues(records[next]).SelectMany(static field => GetElementTypes(field.FieldType));
            records.AddRange(
                parts
                    .Where(type => type.IsClass && CompiledCode.Types.Contains(type) && !records.Contains(type))
                    .Distinct()
                    .ToList()
            );
        }

        return records;
    }

    private static IEnumerable<FieldInfo> GetValues(Type record) =>
        record.GetFields(CompiledCode.AllMembers).Where(static field => field.IsPublic && !field.IsStatic);

    /// <summary>
    /// Unwraps arrays and generic arguments down to the plain types: Dictionary&lt;string,
    /// List&lt;Item[]&gt;&gt; gives string and Item. The containers themselves are not returned.
    /// </summary>
    private static IEnumerable<Type> GetElementTypes(Type type) =>
        type.GetElementType() is { } element ? GetElementTypes(element)
        : type.IsGenericType ? type.GetGenericArguments().SelectMany(GetElementTypes)
        : [type];

    private static List<MemberInfo> GetUses(MethodBase method) =>
        CompiledCode.GetUsedMembers(method).ConvertAll(GetDefinition);

    /// <summary>
    /// Returns the member of the generic type definition, so that uses of all constructed types count as the same.
    /// </summary>
    private static MemberInfo GetDefinition(MemberInfo member)
    {
        // First swaps a constructed declaring type for its definition, then does the same for a
        // generic method. A use of List<int>.Add and one of List<string>.Add thus become the same
        // member.
        var definition = member.DeclaringType is { IsConstructedGenericType: true } type
            ? type.GetGenericTypeDefinition().GetMemberWithSameMetadataDefinitionAs(member)
            : member;
        return definition is MethodInfo { IsConstructedGenericMethod: true } method
            ? method.GetGenericMethodDefinition()
            : definition;
    }
}
