using System.Reflection;

namespace Lexora.Game.Tests;

public sealed class ArchitectureTests
{
    private static readonly string[] InfrastructureFolders =
    [
        "Analytics",
        "Backend",
        "RemoteSettings",
        "Save",
        "Timing",
    ];

    /// <summary>Managers that infrastructure may use, because they work without any feature.</summary>
    private static readonly Type[] AllowedManagers =
    [
        typeof(DeepLinkController), // Reads the link that opened the game.
        typeof(ServicesController), // Knows whether the player is a test user.
    ];

    /// <summary>
    /// Infrastructure classes that may use feature managers, because they need to know what the player is doing.
    /// </summary>
    private static readonly Type[] AllowedCallers =
    [
        typeof(CoinAnalyticsHelper), // Adds the current level to events about coins.
        typeof(LowMemoryWarningMonitor), // Adds the current level to memory warnings.
        typeof(SessionStateTracker), // Ignores pauses caused by ads, purchases and the start of the game.
    ];

    /// <summary>
    /// Infrastructure may still use settings, saved records, events and other plain data of features.
    /// </summary>
    [Fact]
    public void Infrastructure_code_does_not_depend_on_feature_managers_or_views()
    {
        var folders = CompiledCode
            .Methods.Where(static method => method.Module == typeof(ServicesController).Module)
            .Select(static method => (Method: method, Folder: GetFolder(method)))
            .Where(static entry => entry.Folder != null)
            .ToList();
        var infrastructure = folders.Where(static entry => InfrastructureFolders.Contains(entry.Folder)).ToList();
        var infrastructureTypes = infrastructure.Select(static entry => GetType(entry.Method)).ToHashSet();
        Assert.NotEmpty(infrastructure);

        var wrong =
            from entry in infrastructure
            let caller = GetType(entry.Method)
            where !AllowedCallers.Contains(caller)
            from used in CompiledCode.GetUsedMembers(entry.Method)
            let type = GetType(used)
            where IsManagerOrView(type) && !infrastructureTypes.Contains(type) && !AllowedManagers.Contains(type)
            select $"{entry.Folder}: {caller.Name}.{entry.Method.Name} uses {type.Name}.{used.Name}";
        Assert.True(!wrong.Any(), string.Join('\n', wrong.Distinct()));
    }

    private static bool IsManagerOrView(Type type) =>
        type.Module == typeof(ServicesController).Module
        && (type.IsSubclassOf(typeof(Component)) || type == typeof(PopUpsManager));

    private static Type GetType(MemberInfo member) => CompiledCode.GetOutermostType(member.DeclaringType!);

    /// <summary>Name of the folder in src/Game that contains a method's source file.</summary>
    private static string? GetFolder(MethodBase method)
    {
        var path = CompiledCode.GetSourceFile(method)?.Split('/', '\\') ?? [];
        return path.ElementAtOrDefault(Array.LastIndexOf(path, "Game") + 1);
    }
}
