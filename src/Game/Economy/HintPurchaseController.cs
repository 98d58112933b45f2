namespace Lexora.CoinEconomy;

/// <summary>Sells hints for coins. It takes the coins, and who asks gives the hints.</summary>
public sealed class HintPurchaseController : Component
{
    private int currentHintCost;

    public event Action? OnHintPurchased;

    public event Action? OnInsufficientCoins;

    public event Action<int>? OnHintCostChanged;

    private static EconomyManager economyManager => EconomyManager.Instance;

    private static CoinWallet coinWallet => economyManager.CoinWallet;

    /// <summary>The price in coins.</summary>
    public int GetHintCost() => currentHintCost = economyManager.Config.GetHintPrice();

    /// <summary>The hints for that price.</summary>
    public int GetHintQuantity() => economyManager.Config.GetHintQuantity();

    public bool CanAffordHint() => coinWallet.HasEnoughCoins(currentHintCost);

    /// <param name="callback">Told whether the coins were taken, and then gives the hints.</param>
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
        else if (!economyManager.Charge(currentHintCost, "hint", HandOver))
        {
            Log.Error("HintPurchaseController: Failed to spend coins!");
            callback(false);
        }

        void HandOver()
        {
            Log.Info($"HintPurchaseController: Successfully purchased hint for {currentHintCost} coins");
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
