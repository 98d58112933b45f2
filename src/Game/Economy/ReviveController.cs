namespace Lexora.CoinEconomy;

/// <summary>
/// Sells extra moves for coins or for watching an ad. Takes the coins from the player, but leaves it to the caller to
/// grant the moves.
/// </summary>
public sealed class ReviveController : Component
{
    /// <summary>Called if the player has too few coins.</summary>
    public Action? OnInsufficientCoins { get; set; }

    [Unused]
    public event Action? OnReviveWithCoins;

    [Unused]
    public event Action? OnReviveWithAd;

    [Unused]
    public event Action<int>? OnReviveCostChanged;

    private static EconomyManager economyManager => EconomyManager.Instance;

    private EnergySystemSettings _energySystemSettings => ConfigController.ConfigNullChecker(ref field);

    /// <summary>Price multiplier. It can double with each purchase in the same attempt.</summary>
    private static int costMultiplier => GetCostMultiplier(GameMode.Current.Board.addedMoves);

    [Unused]
    public int GetCostMultiplier() => costMultiplier;

    public int GetCurrentReviveCost() =>
        (int)
            Math.Min(
                int.MaxValue,
                (long)_energySystemSettings.CoinPrice * (economyManager.Config.doubleRevivePrice ? costMultiplier : 1)
            );

    public bool CanAffordRevive() => economyManager.CoinWallet.HasEnoughCoins(GetCurrentReviveCost());

    /// <summary>Returns the ways in which the player can get extra moves now.</summary>
    public ReviveOptions GetReviveOptions()
    {
        var mode = economyManager.GetReviveMode();
        var hasMoves = EnergyManager.Instance.ExtraMoves > 0;
        return new(
            hasMoves && mode != ReviveMode.AdOnly,
            hasMoves && mode != ReviveMode.CoinsOnly,
            GetCurrentReviveCost()
        );
    }

    /// <param name="callback">
    /// Called with true and the paid coins to grant the moves, or with false if the purchase failed. An exception while
    /// granting counts as a failure: the player gets the coins back, and the callback is called again with false.
    /// </param>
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
        else if (!economyManager.Charge(cost, Deliver))
        {
            callback(false, 0);
        }

        void Deliver()
        {
            var multiplier = costMultiplier;
            var gameType = GameManager.Instance.CurrentGameType;
            SaveManager.Instance.CountAddedMoves(gameType, RaisePrice);
            try
            {
                OnReviveCostChanged?.Invoke(GetCurrentReviveCost());
                OnReviveWithCoins?.Invoke();
                CoinAnalyticsHelper.SendCurrencyUsed(cost, "add_energy");
                callback(true, cost);
            }
            catch
            {
                // The player gets the coins back and no moves, so the next purchase must not cost more.
                SaveManager.Instance.CountAddedMoves(gameType, added =>
                    added.energyReviveCostMultiplierInLevelAttempt = multiplier
                );
                OnReviveCostChanged?.Invoke(cost);
                throw;
            }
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

    /// <summary>Doubles the price of the next extra moves in the same attempt, if the settings say so.</summary>
    public static void RaisePrice(AddedMoves added)
    {
        if (economyManager.Config.doubleRevivePrice)
        {
            added.energyReviveCostMultiplierInLevelAttempt = (int)Math.Min(int.MaxValue, 2L * GetCostMultiplier(added));
        }
    }

    private static int GetCostMultiplier(AddedMoves added) =>
        Math.Max(1, added.energyReviveCostMultiplierInLevelAttempt);

    public readonly record struct ReviveOptions(bool coinsAvailable, bool adAvailable, int currentCost);
}
