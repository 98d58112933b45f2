/*
 * Checks the subscriptions in the compiled game, mostly without running it. CompiledCode lists the
 * members that a method uses, and the order of that list is essential: FindChanges recognizes
 * added and removed handlers by the calls before them, and FindSubscriptions finds the arguments
 * of Component.Subscribe in the same way. The tests query these results and pass descriptions of
 * the offenders to AssertNone, which fails if there are any. One test plays the game instead and
 * lets FindHandlers collect the delegates that are really stored in objects.
 */
using System.Reflection;
using System.Text.RegularExpressions;
using Lexora.Game.Tests.Sight;

namespace Lexora.Game.Tests;

/// <summary>Checks how the game subscribes to events, which include properties with delegates.</summary>
public sealed class EventSubscriptionTests
{
    /// <summary>
    /// Static and lazy, because xUnit creates a new instance of the class for each test: the scan
    /// of all methods runs once, when the first test needs it.
    /// </summary>
    private static readonly Lazy<List<Subscription>> Subscriptions = new(() =>
        [.. CompiledCode.Methods.SelectMany(FindSubscriptions)]
    );

    [Fact]
    public void Subscribe_adds_and_removes_a_handler_of_the_same_event()
    {
        // Without this check, a scan that finds no subscriptions would let the test pass, because
        // there would be nothing wrong in an empty list.
        Assert.NotEmpty(Subscriptions.Value);
        // Both delegates are reduced to a text of the fields and events that they use, such as
        // "store, Store.onOpened", and the texts must be equal. An empty text for the adding
        // delegate is also an error, since it means that no event was recognized in it.
        var wrong =
            from subscription in Subscriptions.Value
            let added = GetEvents(subscription.Add, isAdded: true)
            let removed = GetEvents(subscription.Remove, isAdded: false)
            where added.Length == 0 || added != removed
            select $"{Describe(subscription.Caller)} adds '{added}' and removes '{removed}'";
        AssertNone(wrong, "The handler isn't removed from its event");

        // Compare the fields as well, because they contain the objects with the events.
        static string GetEvents(MethodBase method, bool isAdded) =>
            string.Join(
                ", ",
                CompiledCode
                    .GetUsedMembers(method)
                    .OfType<FieldInfo>()
                    .Select(static field => field.Name)
                    .Concat(FindChanges(method).Where(change => change.IsAdded == isAdded).Select(Describe))
            );
    }

    /// <summary>
    /// OnStarted runs only once, so the handler would be missing after the component was disabled and enabled again.
    /// </summary>
    [Fact]
    public void Components_do_not_subscribe_in_OnStarted() =>
        AssertNone(
            Subscriptions
                .Value.Where(static subscription => subscription.Caller.Name == "OnStarted")
                .Select(static subscription => Describe(subscription.Caller)),
            "Call Subscribe in OnEnabled or OnCreated"
        );

    /// <summary>Handlers that remove themselves are allowed, but not those that are removed in OnDisabled.</summary>
    [Fact]
    public void Components_subscribe_to_events_of_longer_lived_objects_only_with_Subscribe()
    {
        // The delegates passed to Subscribe change events too, but they come in pairs that another
        // test compares, so their methods are left out here.
        var managed = Subscriptions.Value.SelectMany(static call => new[] { call.Add, call.Remove }).ToHashSet();
        // Lambdas can belong to nested types, so the outermost type counts as the owner. Events
        // that the component declares itself or inherits are skipped, because they live no longer
        // than the component does.
        var changes = (
            from method in CompiledCode.Methods
            let owner = CompiledCode.GetOutermostType(method.DeclaringType!)
            where owner.IsSubclassOf(typeof(Component)) && !managed.Contains(method)
            from change in FindChanges(method)
            where !change.Accessor.DeclaringType!.IsAssignableFrom(owner) && IsLongLived(change.Accessor)
            select (Method: method, Owner: owner, Change: change)
        ).ToList();
        // A removal in OnDisabled or OnDestroyed doesn't count here, so a component that adds a
        // handler itself and removes it only there is reported. One that removes it in another
        // method, such as the handler itself, passes. The pairs are matched by owner and event,
        // not by handler.
        var removed = changes
            .Where(static use => !use.Change.IsAdded && use.Method.Name is not ("OnDisabled" or "OnDestroyed"))
            .Select(static use => (use.Owner, Describe(use.Change)))
            .ToHashSet();
        var wrong = changes
            .Where(use => use.Change.IsAdded && !removed.Contains((use.Owner, Describe(use.Change))))
            .Select(static use => $"{Describe(use.Method)}: {Describe(use.Change)}");
        AssertNone(wrong, "Use Subscribe, so that the handler is removed");
    }

    /// <summary>For handlers that a class adds and removes itself, without <c>Subscribe</c>.</summary>
    [Fact]
    public void Handlers_that_a_class_removes_from_events_are_also_added_and_vice_versa()
    {
        var managed = Subscriptions.Value.SelectMany(static call => new[] { call.Add, call.Remove }).ToHashSet();
        // Changes without a known handler are dropped, and so are those where an accessor such as
        // a property getter comes before the change, because then the handler's name isn't known
        // and can't be compared.
        var changes = (
            from method in CompiledCode.Methods
            where !managed.Contains(method)
            from change in FindChanges(method)
            where change.Handler is { IsSpecialName: false }
            select (Owner: CompiledCode.GetOutermostType(method.DeclaringType!), Change: change)
        ).ToList();
        // The texts contain the owner, the event and the handler, so removing another method than
        // the one that was added leaves both sides without a partner. Describe is the local
        // function below.
        var added = changes.Where(static use => use.Change.IsAdded).Select(Describe).ToHashSet();
        var removed = changes.Where(static use => !use.Change.IsAdded).Select(Describe).ToHashSet();
        Assert.NotEmpty(removed);
        AssertNone(removed.Except(added), "These handlers are only removed, but never added");

        // A class that removes one handler from an object must remove all of them.
        var released = changes
            .Where(static use => !use.Change.IsAdded)
            .Select(static use => (use.Owner, use.Change.Accessor.DeclaringType))
            .ToHashSet();
        // If a class adds OnOpened and OnClosed to events of Store but removes only OnOpened,
        // OnClosed is reported. A class that removes nothing from Store isn't reported here.
        AssertNone(
            changes
                .Where(use => use.Change.IsAdded && released.Contains((use.Owner, use.Change.Accessor.DeclaringType)))
                .Select(Describe)
                .Except(removed),
            "These handlers are only added, but never removed"
        );

        // This local function hides the methods of the same name in the class, so the call inside
        // it has to name the class. The handler can't be null, because the query above has
        // filtered on it.
        static string Describe((Type Owner, EventChange Change) use) =>
            $"{use.Owner.Name}: {EventSubscriptionTests.Describe(use.Change)}, {use.Change.Handler!.Name}";
    }

    /// <summary>If no code receives an event, it is unused, or a subscription is missing.</summary>
    [Fact]
    public void Every_event_has_a_handler_or_the_Unused_attribute()
    {
        // A metadata token is unique only within its module, so both are stored. Together they
        // identify the definition of an accessor, even if reflection returns different objects for
        // it, for example for a constructed generic type.
        var handled = CompiledCode
            .Methods.SelectMany(FindChanges)
            .Where(static change => change.IsAdded)
            .Select(static change => (change.Accessor.Module, change.Accessor.MetadataToken))
            .ToHashSet();
        // Code may subscribe through an interface, so the accessors of an event include the
        // interface methods that its add accessor implements. Equal values in the where clause are
        // the error: the event has neither a handler nor the attribute, or it has both and the
        // attribute is outdated.
        var wrong =
            from type in CompiledCode.Types
            where type.Module == typeof(LevelSelectedEvent).Module && !type.IsInterface
            from candidate in type.GetEvents(CompiledCode.AllMembers)
            let accessors = type.GetInterfaces()
                .Select(type.GetInterfaceMap)
                .SelectMany(static map => map.TargetMethods.Zip(map.InterfaceMethods))
                .Where(pair => pair.First == candidate.AddMethod)
                .Select(static pair => pair.Second)
                .Prepend(candidate.AddMethod!)
            let isHandled = accessors.Any(accessor => handled.Contains((accessor.Module, accessor.MetadataToken)))
            where isHandled == candidate.IsDefined(typeof(UnusedAttribute))
            select $"{type.Name}.{candidate.Name}";
        AssertNone(wrong, "Subscribe to these events, or mark them with [Unused]");
    }

    /// <summary>
    /// For example, OnPurchaseFailed must not be subscribed to onPurchaseStarted if there is an event onPurchaseFailed.
    /// </summary>
    [Fact]
    public void Handler_with_the_name_of_an_event_is_subscribed_to_this_event()
    {
        // OnPurchaseFailed becomes "purchasefailed". If it is added to onPurchaseStarted,
        // "purchasestarted" doesn't start with that, and the search for a member with the
        // handler's subject finds onPurchaseFailed, so the subscription is reported. A shorter
        // name like OnPurchase is allowed, because the event's subject starts with it.
        var wrong =
            from subscription in Subscriptions.Value
            where subscription.Handler != null
            let handler = GetSubject(subscription.Handler!.Name)
            from change in FindChanges(subscription.Add)
            where !GetSubject(change.Name).StartsWith(handler)
            from other in change.Accessor.DeclaringType!.GetMembers()
            where other is EventInfo or PropertyInfo && GetSubject(other.Name) == handler
            select $"{Describe(subscription.Caller)} subscribes {subscription.Handler!.Name} to {Describe(change)}";
        AssertNone(wrong, "The handler belongs to another event");

        // OnClicked, onClicked and ClickedEvent are the same.
        static string GetSubject(string name) => Regex.Replace(name, "^[Oo]n|Event$", "").ToLowerInvariant();
    }

    [Fact]
    public void Components_that_subscribe_themselves_to_the_event_bus_also_unsubscribe()
    {
        // Each call becomes a text like "Board: Subscribe(LevelSelectedEvent)". The generic
        // arguments are part of it, so unsubscribing from another event doesn't count as the
        // counterpart.
        var calls = (
            from method in CompiledCode.Methods
            let owner = CompiledCode.GetOutermostType(method.DeclaringType!)
            where owner.IsSubclassOf(typeof(Component)) && owner != typeof(EventManager)
            from used in CompiledCode.GetUsedMembers(method).OfType<MethodInfo>()
            where used.DeclaringType == typeof(EventManager)
            select $"{owner.Name}: {used.Name}({string.Join<Type>(", ", used.GetGenericArguments())})"
        ).ToList();
        var subscribed = calls.Where(static call => call.Contains(": Subscribe")).ToList();
        Assert.NotEmpty(subscribed);
        // The counterpart is found by replacing the method name in the text, so the format above
        // and the two replaced strings must stay in step.
        AssertNone(
            subscribed.Where(call => !calls.Contains(call.Replace(": Subscribe", ": Unsubscribe"))),
            "Unsubscribe in OnDisabled or OnDestroyed"
        );
    }

    /// <summary>If a component reads one of these values, it must also notice when the value changes.</summary>
    /// <param name="exceptions">Components that read the value only once.</param>
    [Theory]
    [InlineData(typeof(Purchaser), "get_AreProductsReady", "onProductsFetched", typeof(HolidayOfferService))]
    [InlineData(typeof(Purchaser), "IsAwaitingPayment", "onPurchasesFetched")]
    [InlineData(
        typeof(IBonusLevelService),
        "GetState",
        "OnStateChanged",
        typeof(MainMenuManager),
        typeof(BonusLevelLauncher)
    )]
    [InlineData(typeof(AdNetwork), "get_BannerHeight", "Resized", typeof(BannerAdsManager))]
    [InlineData(
        typeof(LevelsRepositoryService),
        "GetLevelTypeAroundAsync",
        "OnInitialized",
        typeof(LevelCompletePopup)
    )]
    [InlineData(typeof(Purchaser), "GetLocalizedProductPriceStringByName", "onProductsFetched")]
    [InlineData(typeof(Purchaser), "get_IsStoreUnavailable", "onProductsFetched", typeof(IAPService))]
    [InlineData(typeof(Purchaser), "get_IsStoreUnavailable", "onInitializeFailed", typeof(IAPService))]
    [InlineData(typeof(Purchaser), "set_onPurchaseStarted", "onPurchaseFailed", typeof(IAPService))]
    [InlineData(typeof(Purchaser), "set_onPurchaseStarted", "onPurchaseDeferred", typeof(IAPService))]
    [InlineData(typeof(EconomyManager), "get_IsInitialized", "OnInitialize")]
    [InlineData(typeof(UnseenRewards), "GetAmount", "OnSeen")]
    [InlineData(typeof(AdService), "get_AdModule", "OnInitialized")]
    [InlineData(typeof(DailyChallengeManager), "get_IsSplashShown", "SplashShownEvent")]
    [InlineData(typeof(DailyGoalsTimerService), "get_Today", "OnNewDay")]
    [InlineData(typeof(DailyGoalsManager), "get_RewardClaimed", "OnNewDay", typeof(DailyGoalsGiftBox))]
    [InlineData(typeof(DailyGoalsManager), "GetProgress", "OnProgressChanged", typeof(DailyGoalsGameplayHooks))]
    [InlineData(typeof(IDoNotSellFlagProvider), "get_DoNotSell", "OnDoNotSellChanged", typeof(UCConsentService))]
    [InlineData(typeof(Locally), "Number", "LocallyLanguageChangeEvent", typeof(ShopItemView))]
    [InlineData(typeof(NotificationCenter), "get_LastOpened", "Opened")]
    [InlineData(typeof(ScrollView), "get_MaxOffset", "Moved")]
    [InlineData(typeof(Stage), "get_IsInFront", "FocusChanged")]
    [InlineData(typeof(Stage), "get_IsPaused", "PauseChanged")]
    [InlineData(
        typeof(Stage),
        "get_VisibleRect",
        "Resized",
        typeof(TransitionScreen),
        typeof(FTUEColorLevelPopup),
        typeof(Bubble),
        typeof(Celebration)
    )]
    [InlineData(typeof(TimerService), "get_Initialized", "OnInitialized", typeof(PlayerSave))]
    [InlineData(typeof(FreeCoinsController), "CanClaimFreeCoins", "OnTimerUpdated")]
    [InlineData(typeof(FreeCoinsController), "GetTimeUntilNextClaim", "OnTimerUpdated")]
    [InlineData(typeof(BannerAdsManager), "get_IsBannerShowing", "OnBannerToggle")]
    [InlineData(typeof(WelcomeBackManager), "GetState", "OnStateChanged")]
    [InlineData(typeof(HolidayOfferService), "get_IsActive", "OnActiveStateChanged")]
    [InlineData(typeof(TimerService), "get_CurrentTime", "OnClockChanged")]
    [InlineData(
        typeof(VexDateTime),
        "get_UtcNow",
        "OnClockChanged",
        typeof(PlayerSave),
        typeof(PurchaseHandler),
        typeof(TimerService)
    )]
    public void Components_subscribe_to_the_changes_of_the_values_that_they_read(
        Type source,
        string value,
        string changed,
        params Type[] exceptions
    )
    {
        // The value is the name of a method in the compiled code, so a property is given as "get_"
        // or "set_" and its name. With "set_onPurchaseStarted", the readers are the components
        // that change this delegate property, and they must subscribe to the other event too.
        var readers = (
            from method in CompiledCode.Methods
            let owner = CompiledCode.GetOutermostType(method.DeclaringType!)
            where owner.IsSubclassOf(typeof(Component)) && owner != source && !exceptions.Contains(owner)
            where CompiledCode.GetUsedMembers(method).Exists(use => use.DeclaringType == source && use.Name == value)
            select owner
        ).Distinct();
        // Only subscriptions made with Component.Subscribe count, and the event is compared by
        // name alone, without its declaring type.
        var subscribers =
            from subscription in Subscriptions.Value
            where FindChanges(subscription.Add).Any(change => change.Name == changed)
            select CompiledCode.GetOutermostType(subscription.Caller.DeclaringType!);
        AssertNone(readers.Except(subscribers).Select(static reader => reader.Name), $"Subscribe to {changed}");
    }

    /// <summary>
    /// Opens all popups, the board and the lobby several times, and examines the handlers of all events that still
    /// exist.
    /// </summary>
    [Fact]
    public void Closed_popups_and_screens_leave_no_handlers()
    {
        using var files = new TestFiles();
        PopUpCatalog.Prepare(files);
        using var game = new TestGame();
        // One round can't show a handler that is added again at each opening, because it would
        // exist only once. The second round makes it appear twice.
        for (var round = 0; round < 2; round++)
        {
            PopUpCatalog.GoThrough(game, PopUpCatalog.States, static () => { });
            PopUpCatalog.CloseEverything(game);
            game.GoTo(ScreenType.MainMenu);
            game.GoToBoard();
        }

        // Delegates are equal if they have the same target and method, so a group with more than
        // one entry means that one object added the same method repeatedly. Handlers of different
        // instances of a popup fall into different groups and are left to the check below.
        var repeated =
            from entry in FindHandlers(game)
            group entry by (entry.Event, entry.Source, entry.Handler) into same
            where same.Count() > 1
            select $"{same.Key.Event}: {same.Count()} x {same.Key.Handler.Method.Name}";
        AssertNone(repeated, "Handlers were added again without removing the old ones");

        // An empty scene replaces the screens, and the game runs on before the handlers are
        // collected again, so that components of the old screens can be destroyed first.
        game.GoTo(ScreenType.MainMenu);
        game.Screen.Stage.Open(new Scene("Empty"));
        game.Wait(1);
        // Only sources that still exist are examined: a handler in a destroyed component goes away
        // with it. A static handler has no target, so no component is found for it and it is
        // skipped.
        var wrong =
            from entry in FindHandlers(game)
            where entry.Source is Type or Stage or Component { IsDestroyed: false }
            let component = entry.Handler.Target as Component ?? GetCaptured(entry.Handler.Target)
            where component is { IsDestroyed: true }
            select $"{entry.Event}: {component.GetType().Name}.{entry.Handler.Method.Name}";
        AssertNone(wrong, "Handlers weren't removed");

        // The component in which a lambda with captured variables was created.
        static Component? GetCaptured(object? closure) =>
            closure?.GetType().GetField("<>4__this")?.GetValue(closure) as Component;
    }

    /// <summary>
    /// All handlers of events of the game's classes, components, and the objects that they refer to.
    /// </summary>
    private static List<(string Event, object Source, Delegate Handler)> FindHandlers(TestGame game)
    {
        var handlers = new List<(string, object, Delegate)>();
        // Compares references, so that two objects that are equal by value are both examined. It
        // also ends the search when objects refer to each other in a circle.
        var known = new HashSet<object>(ReferenceEqualityComparer.Instance);
        var open = new Stack<object>(game.Screen.Stage.FindAll<Component>(includeInactive: true));
        open.Push(game.Screen.Stage);
        // Static fields come first, with the type as the source and no instance. Types with open
        // generic parameters are left out, because their static fields can't be read without type
        // arguments.
        foreach (var type in CompiledCode.Types.Where(static type => !type.ContainsGenericParameters))
        {
            Examine(type, type, null);
        }

        while (open.TryPop(out var source))
        {
            if (known.Add(source))
            {
                // Reflection doesn't return the private fields of a base class for the derived
                // type, so each level is examined by itself.
                for (var type = source.GetType(); type != null; type = type.BaseType)
                {
                    Examine(type, source, source);
                }
            }
        }

        return handlers;

        void Examine(Type type, object source, object? instance)
        {
            foreach (var field in type.GetFields(CompiledCode.AllMembers))
            {
                // Without an instance only static fields are read, otherwise only those of the
                // instance. Value types are skipped, so delegates inside a struct aren't found,
                // and constants hold no handlers.
                if (field.IsStatic != (instance == null) || field.FieldType.IsValueType || field.IsLiteral)
                {
                    continue;
                }

                switch (field.GetValue(instance))
                {
                    case Delegate called:
                        // A delegate holds one entry for each handler that was added, including
                        // repeated ones, and listing them separately is what makes duplicates
                        // countable.
                        handlers.AddRange(
                            called.GetInvocationList().Select(handler => ($"{type.Name}.{field.Name}", source, handler))
                        );
                        break;
                    // Only objects whose exact type is in CompiledCode.Types are searched further,
                    // which keeps the search within these classes. A field that is null matches
                    // neither case.
                    case { } part when CompiledCode.Types.Contains(part.GetType()):
                        open.Push(part);
                        break;
                }
            }
        }
    }

    /// <summary>Whether an event belongs to a class, a singleton or the stage.</summary>
    private static bool IsLongLived(MethodInfo accessor)
    {
        return accessor.IsStatic || accessor.DeclaringType == typeof(Stage) || IsSingleton(accessor.DeclaringType!);

        // Goes up through the base classes, so that a class also counts if only one of its parents
        // declares Instance.
        static bool IsSingleton(Type type) =>
            type.GetProperty("Instance", CompiledCode.AllMembers) != null
            || (type.BaseType is { } parent && IsSingleton(parent));
    }

    /// <summary>Finds the calls of <c>Component.Subscribe</c>, and the methods that are passed to them.</summary>
    private static IEnumerable<Subscription> FindSubscriptions(MethodBase method)
    {
        var used = CompiledCode.GetUsedMembers(method).OfType<MethodInfo>().ToList();
        // The methods before the call are its arguments: in [OnOpened, add, remove, Subscribe],
        // the call is at 3, the handler at 0 and the delegates at 1 and 2. The loop starts at 2,
        // since two delegates must come first. There the handler's index would be -1, and
        // ElementAtOrDefault returns null.
        for (var call = 2; call < used.Count; call++)
        {
            if (used[call].Name == "Subscribe" && used[call].DeclaringType == typeof(Component))
            {
                yield return new(method, used.ElementAtOrDefault(call - 3), used[call - 2], used[call - 1]);
            }
        }
    }

    /// <summary>Finds where a method adds a handler to an event, or removes one.</summary>
    private static IEnumerable<EventChange> FindChanges(MethodBase method)
    {
        MethodInfo? handler = null;
        MethodInfo? previous = null;
        // Constructors aren't MethodInfo, so creating a delegate doesn't come between the handler
        // and the change. For an event, the sequence is OnOpened, add_onOpened, and the handler is
        // the previous method. For a delegate property it is get_onOpened, OnOpened, Combine,
        // set_onOpened, so the handler is one step further back. With Remove instead of Combine,
        // it is a removal. A plain assignment has neither before it and isn't counted.
        foreach (var used in CompiledCode.GetUsedMembers(method).OfType<MethodInfo>())
        {
            if (used.IsSpecialName && used.Name.StartsWith("add_"))
            {
                yield return new(used, IsAdded: true, previous);
            }
            else if (used.IsSpecialName && used.Name.StartsWith("remove_"))
            {
                yield return new(used, IsAdded: false, previous);
            }
            else if (used.Name.StartsWith("set_") && previous?.DeclaringType == typeof(Delegate))
            {
                yield return new(used, previous.Name == nameof(Delegate.Combine), handler);
            }

            // Moves both variables on by one method. The order matters, because handler needs the
            // old value of previous.
            handler = previous;
            previous = used;
        }
    }

    /// <summary>
    /// The tests also use this text as a key to match added with removed handlers, so it must stay
    /// the same for both accessors of an event.
    /// </summary>
    private static string Describe(EventChange change) => $"{change.Accessor.DeclaringType!.Name}.{change.Name}";

    private static string Describe(MethodBase method) =>
        $"{CompiledCode.GetOutermostType(method.DeclaringType!).Name}.{method.Name}";

    /// <summary>
    /// Passes for an empty sequence, so a test whose scan might find nothing needs its own check
    /// for that. Repeated lines appear once in the message.
    /// </summary>
    private static void AssertNone(IEnumerable<string> wrong, string rule) =>
        Assert.True(!wrong.Any(), $"{rule}:\n{string.Join('\n', wrong.Distinct())}");

    /// <summary>
    /// Add and Remove are the methods of the two delegates passed to Subscribe, not the accessors
    /// of the event; FindChanges gets those from them. Handler is null if no method comes before
    /// the delegates.
    /// </summary>
    private sealed record Subscription(MethodBase Caller, MethodInfo? Handler, MethodInfo Add, MethodInfo Remove);

    /// <param name="Handler">The method before the change in the code, which is the handler if it is a method.</param>
    private sealed record EventChange(MethodInfo Accessor, bool IsAdded, MethodInfo? Handler)
    {
        /// <summary>
        /// Cuts off everything up to the first underscore, so add_onOpened, remove_onOpened and
        /// set_onOpened all give "onOpened", and events and delegate properties can be compared
        /// alike.
        /// </summary>
        public string Name => Accessor.Name[(Accessor.Name.IndexOf('_') + 1)..];
    }
}
