namespace Lexora.CoinEconomy;

/// <summary>
/// Sells hints for coins. Takes the coins from the player, but leaves it to the caller to grant the hints.
/// </summary>
public sealed class HintPurchaseController : Component
{
    private int currentHintCost;

    [Unused]
    public event Action? OnHintPurchased;

    [Unused]
    public event Action? OnInsufficientCoins;

    [Unused]
    public event Action<int>? OnHintCostChanged;

    private static EconomyManager economyManager => EconomyManager.Instance;

    private static CoinWallet coinWallet => economyManager.CoinWallet;

    /// <summary>Price of one purchase, in coins.</summary>
    public int GetHintCost() => currentHintCost = economyManager.Config.GetHintPrice();

    /// <summary>Number of hints in one purchase.</summary>
    public int GetHintQuantity() => economyManager.Config.GetHintQuantity();

    public bool CanAffordHint() => coinWallet.HasEnoughCoins(currentHintCost);

    /// <param name="callback">
    /// Called with true to grant the hints, or with false if the purchase failed. An exception while granting counts as
    /// a failure: the player gets the coins back, and the callback is called again with false.
    /// </param>
    public void PurchaseHintWithCoins(Action<bool> callback)
    {
        if (!economyManager.IsEconomyEnabled())
        {
            Log.Warning("HintPurchaseController: Economy is not enabled!");
            callback(false);
        }
        else if (!CanAffordHint())
        {
            Log.Info($"HintPurchaseController: Insufficient coins. Need {currentHintCost}, have {coinWallet.Balance}");
            OnInsufficientCoins?.Invoke();
            callback(false);
        }
        else if (!economyManager.Charge(currentHintCost, Deliver))
        {
            Log.Error("HintPurchaseController: Failed to spend coins!");
            callback(false);
        }

        void Deliver()
        {
            Log.Info($"HintPurchaseController: Successfully purchased hint for {currentHintCost} coins");
            CoinAnalyticsHelper.SendCurrencyUsed(currentHintCost, "hint");
            OnHintPurchased?.Invoke();
            callback(true);
        }
    }

    public void OpenShopForInsufficientCoins()
    {
        Log.Info("HintPurchaseController: Opening shop due to insufficient coins...");
        ShopRouter.OpenShop();
    }

    public void RefreshHintCost() => OnHintCostChanged?.Invoke(GetHintCost());

    protected override void OnStarted() => RefreshHintCost();
}
