namespace Lexora.CoinEconomy;

/// <summary>Sells more moves for coins or an advert. The game has no coins yet, so it sells nothing.</summary>
public sealed class ReviveController : Component
{
    /// <summary>What can be had at present.</summary>
    public ReviveOptions Options { get; set; }

    /// <summary>The player can't pay the price.</summary>
    public Action? OnInsufficientCoins { get; set; }

    public int GetCurrentReviveCost() => Options.currentCost;

    public ReviveOptions GetReviveOptions() => Options;

    public void ReviveWithAd(Action<bool> callback) => callback(false);

    /// <param name="callback">Told whether it worked and what was paid.</param>
    public void ReviveWithCoins(Action<bool, int> callback) => callback(false, 0);

    public void OpenShopForInsufficientCoins() => ShopRouter.OpenShop();

    public readonly record struct ReviveOptions(bool coinsAvailable, bool adAvailable, int currentCost);
}
