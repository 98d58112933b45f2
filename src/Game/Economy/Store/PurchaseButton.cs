namespace Vex.Purchaser;

/// <summary>Makes a button sell one item, and holds the player back until the store has answered.</summary>
public sealed class PurchaseButton : Component
{
    /// <summary>Seconds after which a player on a phone may go on without an answer.</summary>
    private const float ResponseTimeout = 5;

    private LoadingPopup? _loadingPopup;
    private IPurchasableItem? _config;
    private Action<string>? _onPurchaseFailed;
    private Action<string>? _onPurchaseSucceeded;
    private Action<string>? _onPurchaseDeferred;
    private PurchaseContext _context;
    private bool isWaiting;

    public string canonicalId { get; private set; } = "";

    /// <summary>Whether it can be pressed only while the store has products.</summary>
    public bool autoInteractable { get; init; } = true;

    public bool Interactable
    {
        get => Button.Interactable;
        set => Button.Interactable = value;
    }

    private static Purchaser Store => Purchaser.Instance;

    private Button Button => field ??= Get<Button>()!;

    /// <summary>A button with the price on it.</summary>
    /// <param name="icon">Outside the shop its bag, which tells a price from what leads on.</param>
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
        (_config, _context, canonicalId) = (config, context, config.Name);
        (_onPurchaseFailed, _onPurchaseSucceeded, _onPurchaseDeferred) = (
            onPurchaseFailed,
            onPurchaseSucceeded,
            onPurchaseDeferred
        );
        Refresh();
    }

    protected override void OnEnabled()
    {
        Store.onProductsFetched += Refresh;
        Store.onPurchasesFetched += Refresh;
        Refresh();
    }

    protected override void OnDisabled()
    {
        Store.onProductsFetched -= Refresh;
        Store.onPurchasesFetched -= Refresh;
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

    /// <summary>Only an answer for its own product counts, and one that names none.</summary>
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
