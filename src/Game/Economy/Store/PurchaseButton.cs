namespace Vex.Purchaser;

/// <summary>A button that buys one item. It blocks the game until the store responds.</summary>
public sealed class PurchaseButton : Component
{
    /// <summary>
    /// Seconds after which the loading popup closes even if the store hasn't responded. Only used on Android.
    /// </summary>
    private const float ResponseTimeout = 5;

    private LoadingPopup? _loadingPopup;
    private IPurchasableItem? _config;
    private Action<string>? _onPurchaseFailed;
    private Action<string>? _onPurchaseSucceeded;
    private Action<string>? _onPurchaseDeferred;
    private PurchaseContext _context;
    private bool isWaiting;

    public string canonicalId { get; private set; } = "";

    /// <summary>Whether the button is disabled automatically while the product can't be bought.</summary>
    public bool autoInteractable { get; init; } = true;

    public bool Interactable
    {
        get => Button.Interactable;
        set => Button.Interactable = value;
    }

    private static Purchaser Store => Purchaser.Instance;

    private Button Button => field ??= Get<Button>()!;

    /// <summary>Builds a button that shows the price.</summary>
    /// <param name="icon">
    /// Name of the icon next to the price. Outside of the shop, use the shop's icon, so that the button can't be
    /// mistaken for one that continues the game.
    /// </param>
    public static SceneObject Build(Box box, bool isHalf = false, string icon = "")
    {
        var purchase = new PurchaseButton();
        var button = Button.Price(box, " ", purchase.OnClick, icon: icon, isHalf: isHalf);
        button.Add(purchase);
        return button;
    }

    public void Initialize(
        IPurchasableItem config,
        PurchaseContext context,
        Action<string>? onPurchaseFailed,
        Action<string>? onPurchaseSucceeded,
        Action<string>? onPurchaseDeferred = null
    )
    {
        _config = config;
        _context = context;
        canonicalId = config.Name;
        _onPurchaseFailed = onPurchaseFailed;
        _onPurchaseSucceeded = onPurchaseSucceeded;
        _onPurchaseDeferred = onPurchaseDeferred;
        Refresh();
    }

    protected override void OnEnabled()
    {
        var store = Store;
        Subscribe(Refresh, on => store.onProductsFetched += on, off => store.onProductsFetched -= off);
        Subscribe(Refresh, on => store.onPurchasesFetched += on, off => store.onPurchasesFetched -= off);
        Refresh();
    }

    protected override void OnDestroyed() => StopWaiting();

    private void Refresh()
    {
        if (autoInteractable)
        {
            Interactable = Store.AreProductsReady && !Store.IsAwaitingPayment(canonicalId);
        }

        if (_config != null)
        {
            Button.Text = Store.AreProductsReady ? Store.GetLocalizedProductPriceStringByName(canonicalId) : " ";
        }
    }

    private void OnClick()
    {
        if (canonicalId.Length == 0)
        {
            Log.Error("[PurchaseButton] canonicalId is empty.");
            return;
        }

        if (isWaiting)
        {
            return;
        }

        isWaiting = true;
        PurchaseContextService.SetContext(_context);
        _loadingPopup = PopUpsManager.ShowPopUp<LoadingPopup>();
        _loadingPopup?.Initialize(autoClose: OperatingSystem.IsAndroid(), ResponseTimeout);
        _loadingPopup?.KeepDimmer();
        Store.onPurchaseFailed += OnFailed;
        Store.onPurchaseSucceeded += OnSucceeded;
        Store.onPurchaseDeferred += OnDeferred;
        Store.Purchase(canonicalId);
    }

    private void OnFailed(string id, string reason) => End(id, _onPurchaseFailed);

    private void OnSucceeded(string id) => End(id, _onPurchaseSucceeded);

    private void OnDeferred(string id) => End(id, _onPurchaseDeferred);

    /// <summary>
    /// Handles the store's response to this purchase. Ignores responses for other products, but accepts those without a
    /// product ID.
    /// </summary>
    private void End(string id, Action<string>? callback)
    {
        if (id.Length == 0 || string.Equals(id, canonicalId, StringComparison.OrdinalIgnoreCase))
        {
            StopWaiting();
            Refresh();
            callback?.Invoke(canonicalId);
        }
    }

    private void StopWaiting()
    {
        if (!isWaiting)
        {
            return;
        }

        isWaiting = false;
        Store.onPurchaseFailed -= OnFailed;
        Store.onPurchaseSucceeded -= OnSucceeded;
        Store.onPurchaseDeferred -= OnDeferred;
        _loadingPopup?.ClosePopup();
        _loadingPopup = null;
    }
}
