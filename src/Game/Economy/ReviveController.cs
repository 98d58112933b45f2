namespace Lexora.CoinEconomy;

/// <summary>Sells more moves for coins or an advert. It takes the price, and who asks gives the moves.</summary>
public sealed class ReviveController : Component
{
    /// <summary>The player can't pay the price.</summary>
    public Action? OnInsufficientCoins { get; set; }

    public event Action? OnReviveWithCoins;

    public event Action? OnReviveWithAd;

    public event Action<int>? OnReviveCostChanged;

    private static EconomyManager economyManager => EconomyManager.Instance;

    private EnergySystemSettings _energySystemSettings => ConfigController.ConfigNullChecker(ref field);

    /// <summary>Grows each time that there are more moves in the same attempt.</summary>
    private static int costMultiplier => CostMultiplierOf(GameMode.Current.Board.addedMoves);

    public int GetCostMultiplier() => costMultiplier;

    public int GetCurrentReviveCost() =>
        (int)
            Math.Min(
                int.MaxValue,
                (long)_energySystemSettings.CoinPrice * (economyManager.Config.doubleRevivePrice ? costMultiplier : 1)
            );

    public bool CanAffordRevive() => economyManager.CoinWallet.HasEnoughCoins(GetCurrentReviveCost());

    /// <summary>What can be had at present.</summary>
    public ReviveOptions GetReviveOptions()
    {
        var (mode, isAny) = (economyManager.GetReviveMode(), EnergyManager.Instance.ExtraMoves > 0);
        return new(isAny && mode != ReviveMode.AdOnly, isAny && mode != ReviveMode.CoinsOnly, GetCurrentReviveCost());
    }

    /// <param name="callback">Told whether it worked and what was paid, and then gives the moves.</param>
    public void ReviveWithCoins(Action<bool, int> callback)
    {
        var cost = GetCurrentReviveCost();
        if (!economyManager.IsEconomyEnabled())
        {
            Log.Warning("ReviveController: Economy is not enabled!");
            callback(false, 0);
        }
        else if (!GetReviveOptions().coinsAvailable)
        {
            Log.Warning("ReviveController: Coin revive is not available in current mode!");
            callback(false, 0);
        }
        else if (!CanAffordRevive())
        {
            OnInsufficientCoins?.Invoke();
            callback(false, 0);
        }
        else if (!economyManager.Charge(cost, "add_energy", HandOver))
        {
            callback(false, 0);
        }

        void HandOver()
        {
            SaveManager.Instance.CountAddedMoves(GameManager.Instance.CurrentGameType, RaisePrice);
            OnReviveCostChanged?.Invoke(GetCurrentReviveCost());
            OnReviveWithCoins?.Invoke();
            callback(true, cost);
        }
    }

    public void ReviveWithAd(Action<bool> callback)
    {
        if (!economyManager.IsEconomyEnabled() || !GetReviveOptions().adAvailable)
        {
            callback(false);
            return;
        }

        AdsManager.Instance.OutOfEnergyButtonClicked(status =>
        {
            if (status == AdStatus.Success)
            {
                OnReviveCostChanged?.Invoke(GetCurrentReviveCost());
                OnReviveWithAd?.Invoke();
            }

            callback(status == AdStatus.Success);
        });
    }

    public void OpenShopForInsufficientCoins() => ShopRouter.OpenShop();

    /// <summary>Makes the next moves of an attempt dearer.</summary>
    public static void RaisePrice(AddedMoves added)
    {
        if (economyManager.Config.doubleRevivePrice)
        {
            added.energyReviveCostMultiplierInLevelAttempt = (int)Math.Min(int.MaxValue, 2L * CostMultiplierOf(added));
        }
    }

    private static int CostMultiplierOf(AddedMoves added) =>
        Math.Max(1, added.energyReviveCostMultiplierInLevelAttempt);

    public readonly record struct ReviveOptions(bool coinsAvailable, bool adAvailable, int currentCost);
}
