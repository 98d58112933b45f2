using System.Reflection;
using System.Text.RegularExpressions;
using Lexora.Game.Tests.Sight;

namespace Lexora.Game.Tests;

/// <summary>Checks how the game's compiled code subscribes to events.</summary>
public sealed class EventSubscriptionTests
{
    /// <summary>The methods that each call of <c>Component.Subscribe</c> uses to add and to remove its handler.</summary>
    private static readonly Lazy<
        List<(MethodBase Caller, MethodInfo? Handler, MethodBase Add, MethodBase Remove)>
    > Subscriptions = new(() => [.. CompiledCode.Methods.SelectMany(FindSubscriptions)]);

    [Fact]
    public void Subscribe_adds_and_removes_a_handler_of_the_same_event()
    {
        Assert.NotEmpty(Subscriptions.Value);
        var wrong =
            from call in Subscriptions.Value
            let added = string.Join(", ", GetEvents(call.Add, "add_"))
            let removed = string.Join(", ", GetEvents(call.Remove, "remove_"))
            where added.Length == 0 || added != removed
            select $"{Describe(call.Caller)} adds '{added}' and removes '{removed}'";
        AssertNone(wrong, "Subscribe removes the handler from another event");
    }

    /// <summary>
    /// OnStarted runs only once, so the handler would be missing after the component was disabled and enabled again.
    /// </summary>
    [Fact]
    public void Components_do_not_subscribe_in_OnStarted() =>
        AssertNone(
            Subscriptions.Value.Select(static call => call.Caller.Name).Where(static name => name == "OnStarted"),
            "Call Subscribe in OnEnabled or OnCreated"
        );

    [Fact]
    public void Components_subscribe_to_events_of_longer_lived_objects_only_with_Subscribe()
    {
        var managed = Subscriptions.Value.SelectMany(static call => new[] { call.Add, call.Remove }).ToHashSet();
        var uses = (
            from method in CompiledCode.Methods
            let owner = CompiledCode.GetOutermostType(method.DeclaringType!)
            where owner.IsSubclassOf(typeof(Component)) && !managed.Contains(method)
            from used in CompiledCode.GetUsedMembers(method).OfType<MethodInfo>()
            where used.IsSpecialName && !used.DeclaringType!.IsAssignableFrom(owner)
            select (method, owner, used)
        ).ToList();
        var removed = uses.Where(static use =>
                use.used.Name.StartsWith("remove_") && use.method.Name is not ("OnDisabled" or "OnDestroyed")
            )
            .Select(static use => (use.owner, use.used.DeclaringType, use.used.Name["remove_".Length..]))
            .ToHashSet();
        var wrong = uses.Where(use =>
                use.used.Name.StartsWith("add_")
                && IsLongLived(use.used)
                && !removed.Contains((use.owner, use.used.DeclaringType, use.used.Name["add_".Length..]))
            )
            .Select(static use => $"{Describe(use.method)} → {use.used.DeclaringType!.Name}.{use.used.Name}");
        AssertNone(wrong, "Use Subscribe, so that the handler is removed");
    }

    /// <summary>An event that nobody receives is unused, or a subscription is missing.</summary>
    [Fact]
    public void Every_event_has_a_handler_or_the_Unused_attribute()
    {
        var added = CompiledCode
            .Methods.SelectMany(CompiledCode.GetUsedMembers)
            .Where(static member => member.Name.StartsWith("add_"))
            .Select(static member => (member.Module, member.MetadataToken))
            .ToHashSet();
        var wrong =
            from type in CompiledCode.Types
            where type.Module == typeof(LevelSelectedEvent).Module && !type.IsInterface
            from candidate in type.GetEvents(CompiledCode.AllMembers)
            let accessor = candidate.AddMethod!
            let contract = type.GetInterfaces()
                .Select(type.GetInterfaceMap)
                .SelectMany(static map => map.TargetMethods.Zip(map.InterfaceMethods))
                .FirstOrDefault(pair => pair.First == accessor)
                .Second
            let isUsed = new[] { accessor, contract }.Any(method =>
                method != null && added.Contains((method.Module, method.MetadataToken))
            )
            where isUsed == candidate.IsDefined(typeof(UnusedAttribute))
            select $"{type.Name}.{candidate.Name}";
        AssertNone(wrong, "Subscribe to these events, or mark them with [Unused]");
    }

    /// <summary>
    /// For example, OnPurchaseFailed must not be subscribed to onPurchaseStarted if there is an event onPurchaseFailed.
    /// </summary>
    [Fact]
    public void Handlers_with_the_name_of_an_event_are_subscribed_to_this_event()
    {
        var direct =
            from method in CompiledCode.Methods
            let used = CompiledCode.GetUsedMembers(method).OfType<MethodInfo>().ToList()
            from pair in used.Zip(used.Skip(1))
            where pair.Second.Name.StartsWith("add_")
            select (method, Handler: pair.First, Event: pair.Second);
        var managed =
            from call in Subscriptions.Value
            from used in CompiledCode.GetUsedMembers(call.Add).OfType<MethodInfo>()
            where used.Name.StartsWith("add_") && call.Handler != null
            select (method: call.Caller, call.Handler, Event: used);
        var wrong =
            from use in direct.Concat(managed)
            let name = GetSubject(use.Handler.Name)
            let events = use.Event.DeclaringType!.GetEvents()
            where
                GetSubject(use.Event.Name["add_".Length..]) != name
                && events.Any(other => GetSubject(other.Name) == name)
            select $"{Describe(use.method)} subscribes {use.Handler.Name} to {use.Event.Name["add_".Length..]}";
        AssertNone(wrong, "The handler belongs to another event");
    }

    /// <summary>
    /// Opens and closes popups, the board and the lobby, and then looks at the handlers of all events that still exist.
    /// </summary>
    [Fact]
    public void Destroyed_components_do_not_receive_events()
    {
        using var files = new TestFiles();
        PopUpCatalog.Prepare(files);
        using var game = new TestGame();
        PopUpCatalog.GoThrough(game, PopUpCatalog.States, static () => { });
        PopUpCatalog.CloseEverything(game);
        game.GoTo(ScreenType.MainMenu);
        game.Screen.Stage.Open(new Scene("Empty"));
        game.Wait(1);

        var sources = game.Screen.Stage.FindAll<Component>().Cast<object>().Append(game.Screen.Stage).ToList();
        var wrong =
            from source in sources.Concat(CompiledCode.Types.Where(static type => !type.ContainsGenericParameters))
            let isStatic = source is Type
            let type = source as Type ?? source.GetType()
            from field in type.GetFields(CompiledCode.AllMembers)
            where field.IsStatic == isStatic && field.FieldType.IsSubclassOf(typeof(Delegate)) && !field.IsLiteral
            from handler in ((Delegate?)field.GetValue(isStatic ? null : source))?.GetInvocationList() ?? []
            where handler.Target is Component { IsDestroyed: true }
            select $"{type.Name}.{field.Name} → {handler.Target!.GetType().Name}.{handler.Method.Name}";
        AssertNone(wrong, "Handlers weren't removed");
    }

    private static bool IsLongLived(MethodInfo accessor) =>
        accessor.IsStatic || accessor.DeclaringType == typeof(Stage) || IsSingleton(accessor.DeclaringType!);

    private static bool IsSingleton(Type type) =>
        type.GetProperty("Instance", CompiledCode.AllMembers) != null
        || (type.BaseType is { } parent && IsSingleton(parent));

    private static IEnumerable<(
        MethodBase Caller,
        MethodInfo? Handler,
        MethodBase Add,
        MethodBase Remove
    )> FindSubscriptions(MethodBase method)
    {
        var used = CompiledCode.GetUsedMembers(method).OfType<MethodInfo>().ToList();
        for (var call = 2; call < used.Count; call++)
        {
            if (used[call].Name == "Subscribe" && used[call].DeclaringType == typeof(Component))
            {
                yield return (method, used.ElementAtOrDefault(call - 3), used[call - 2], used[call - 1]);
            }
        }
    }

    /// <summary>The events that a method uses, and the fields that contain the objects with these events.</summary>
    private static List<string> GetEvents(MethodBase method, string accessor) =>
        [
            .. CompiledCode
                .GetUsedMembers(method)
                .Where(member => member is FieldInfo || member.Name.StartsWith(accessor))
                .Select(member =>
                    $"{member.DeclaringType}.{(member is FieldInfo ? member.Name : member.Name[accessor.Length..])}"
                ),
        ];

    /// <summary>The name of an event or a handler without prefix and suffix: OnClicked and ClickedEvent are equal.</summary>
    private static string GetSubject(string name) => Regex.Replace(name, "^[Oo]n|Event$", "").ToLowerInvariant();

    private static string Describe(MethodBase method) =>
        $"{CompiledCode.GetOutermostType(method.DeclaringType!).Name}.{method.Name}";

    private static void AssertNone(IEnumerable<string> wrong, string rule) =>
        Assert.True(!wrong.Any(), $"{rule}:\n{string.Join('\n', wrong.Distinct())}");
}
