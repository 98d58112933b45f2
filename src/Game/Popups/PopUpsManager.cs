namespace OrreryGames.PopUps;

/// <summary>Opens popups, keeps closed ones for reuse and tracks which are open.</summary>
public static partial class PopUpsManager
{
    private static readonly List<PopUpsCanvas> canvases = [];

    /// <summary>All existing popups except for messages.</summary>
    private static readonly List<PopUp> pool = [];

    /// <summary>Raised after a popup has been opened.</summary>
    public static event Action? OnPopupShow;

    /// <summary>The popup that was opened last. It may have closed since.</summary>
    public static PopUp? CurrentPopUp
    {
        get => field is { IsDestroyed: false } ? field : null;
        private set;
    }

    /// <summary>Opens a popup. Returns null if there is no such popup or if it can't be opened now.</summary>
    /// <param name="forceNew">Creates a new popup even if there is one for reuse.</param>
    /// <param name="orderInLayer">Position among the other popups. -1 for the top.</param>
    public static PopUp? ShowPopUp(
        PopUpType type,
        bool forceNew = false,
        PopUpPlacement placement = PopUpPlacement.Overlay,
        int orderInLayer = -1
    )
    {
        if ((type == PopUpType.None && !forceNew) || !CanOpen(type))
        {
            return null;
        }

        var idle = forceNew ? null : GetPopUp(type);
        return Show(
            idle,
            CreatePopUps(template => type != PopUpType.None && template.Type == type),
            $"type: {type}",
            placement,
            orderInLayer
        );
    }

    /// <summary>Opens a popup by the name of its scene object.</summary>
    /// <param name="forceNew">Creates a new popup even if another one is open and only one is allowed.</param>
    /// <inheritdoc cref="ShowPopUp(PopUpType, bool, PopUpPlacement, int)"/>
    [Unused]
    public static PopUp? ShowPopUp(
        string name,
        bool forceNew = false,
        PopUpPlacement placement = PopUpPlacement.Overlay,
        int orderInLayer = -1
    )
    {
        if (!forceNew && !CanOpen(name))
        {
            return null;
        }

        var idle = forceNew ? null : GetPopUp(name);
        return Show(idle, CreatePopUps(template => template.Name == name), $"name: {name}", placement, orderInLayer);
    }

    /// <summary>Opens a popup by class. If one is already open and only one is allowed, returns that one.</summary>
    /// <param name="poolPredicate">Whether a closed popup can be reused. Null to accept any.</param>
    /// <param name="newPredicate">Whether a newly created popup can be used. Null to accept any.</param>
    /// <inheritdoc cref="ShowPopUp(PopUpType, bool, PopUpPlacement, int)"/>
    public static T? ShowPopUp<T>(
        Predicate<T>? poolPredicate = null,
        Predicate<T>? newPredicate = null,
        PopUpPlacement placement = PopUpPlacement.Overlay,
        int orderInLayer = -1
    )
        where T : PopUp
    {
        if (!CanOpen<T>(out var open))
        {
            return open;
        }

        var idle = Idle(static popUp => popUp is T)
            .Cast<T>()
            .FirstOrDefault(popUp => poolPredicate?.Invoke(popUp) != false);
        var made = CreatePopUps(static template => template.Class.IsAssignableTo(typeof(T)))
            .Where(popUp => newPredicate?.Invoke((T)popUp) != false);
        return (T?)Show(idle, made, $"type: {typeof(T).FullName}", placement, orderInLayer);
    }

    /// <summary>Opens a popup by its template. Returns null if one is already open and only one is allowed.</summary>
    /// <param name="poolPredicate">Whether a closed popup can be reused. Null to accept any.</param>
    /// <inheritdoc cref="ShowPopUp(PopUpType, bool, PopUpPlacement, int)"/>
    public static PopUp? ShowPopUp(
        PopUpTemplate template,
        Predicate<PopUp>? poolPredicate = null,
        PopUpPlacement placement = PopUpPlacement.Overlay,
        int orderInLayer = -1
    )
    {
        if (!CanOpen(Is(template.Class)))
        {
            return null;
        }

        var idle = Idle(Is(template.Class)).FirstOrDefault(popUp => poolPredicate?.Invoke(popUp) != false);
        return Show(
            idle,
            new[] { template }.Select(static row => row.Make()),
            $"type: {template.Class}",
            placement,
            orderInLayer
        );
    }

    /// <summary>
    /// Opens a message with one button. The game doesn't wait until the message is closed. Unlike other popups, it
    /// isn't kept for reuse.
    /// </summary>
    public static PopUp? ShowInfoPopUp(
        string title,
        string info,
        string button,
        PopUpPlacement placement = PopUpPlacement.Overlay
    ) => ShowInfoPopUp(message => message.Initialize(title, info, button), placement);

    /// <inheritdoc cref="ShowInfoPopUp(string, string, string, PopUpPlacement)"/>
    public static PopUp? ShowInfoPopUp(string info, string button, PopUpPlacement placement = PopUpPlacement.Overlay) =>
        ShowInfoPopUp(message => message.Initialize(info, button), placement);

    /// <summary>Destroys a popup.</summary>
    [Unused]
    public static void Destroy(PopUp popUp)
    {
        Remove(popUp);
        popUp.Object.Destroy();
    }

    internal static void Add(PopUpsCanvas canvas) => canvases.Add(canvas);

    internal static void Remove(PopUpsCanvas canvas) => canvases.Remove(canvas);

    internal static void Remove(PopUp popUp) => pool.Remove(popUp);

    private static IEnumerable<PopUp> CreatePopUps(Func<PopUpTemplate, bool> filter) =>
        CachedPopUpPrefabs.Where(filter).Select(static template => template.Make());

    private static InfoPopUp? ShowInfoPopUp(Action<InfoPopUp> initialize, PopUpPlacement placement)
    {
        var message = InfoPopUp.Build().Get<InfoPopUp>()!;
        initialize(message);
        return Open(message, placement, -1) ? message : null;
    }

    /// <summary>Opens the popup kept for reuse, or else a new one.</summary>
    private static PopUp? Show(
        PopUp? idle,
        IEnumerable<PopUp> made,
        string request,
        PopUpPlacement placement,
        int orderInLayer
    )
    {
        if (idle != null)
        {
            CurrentPopUp = idle;
            idle.Object.Active = true;
            Shown(idle, orderInLayer);
            return idle;
        }

        if (made.FirstOrDefault() is not { } popUp)
        {
            Log.Error($"NoPopUp found, of {request}");
            CurrentPopUp = null;
            return null;
        }

        pool.Add(popUp);
        return Open(popUp, placement, orderInLayer) ? popUp : null;
    }

    private static bool Open(PopUp popUp, PopUpPlacement placement, int orderInLayer)
    {
        if ((canvases.Find(canvas => canvas.Placement == placement) ?? canvases.FirstOrDefault()) is not { } canvas)
        {
            Log.Error("No PopUpsCanvas found in the scene. Please ensure there is a PopUpsCanvas in the scene.");
            pool.Remove(popUp);
            return false;
        }

        CurrentPopUp = popUp;
        canvas.Object.Add(popUp.Object);
        Shown(popUp, orderInLayer);
        return true;
    }

    private static void Shown(PopUp popUp, int orderInLayer)
    {
        // Cancel a drag. Otherwise releasing the button behind the popup would make a move.
        Stage.Current!.Pointer.Cancel();
        popUp.Order = orderInLayer;
        popUp.Object.SiblingIndex = orderInLayer == -1 ? int.MaxValue : orderInLayer;
        popUp.DimmerController.Refresh();
        OnPopupShow?.Invoke();
    }
}
