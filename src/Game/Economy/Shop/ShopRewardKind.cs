namespace Lexora.Configs;

/// <summary>All that the game knows of a kind of goods that it sells for money: who adds one to <see cref="ShopRewardType"/> describes it here.</summary>
public sealed class ShopRewardKind
{
    private const string HolidayOffer = "holiday_offer";

    /// <summary>The same among the rewards of play, from which it has its picture.</summary>
    public required RewardType Gift { get; init; }

    /// <summary>How much of it a line of the remote shop table sells.</summary>
    public required Func<ShopCollectionItem, int> AmountIn { get; init; }

    /// <summary>Hands over so much, and is told whether the holiday offer has sold it.</summary>
    public required Action<int, bool> Grant { get; init; }

    /// <summary>The text around an amount, where that is more than a number.</summary>
    public string? TextKey { get; init; }

    public static ShopRewardKind Of(ShopRewardType type) =>
        type switch
        {
            ShopRewardType.Hints => new()
            {
                Gift = RewardType.Hints,
                AmountIn = static row => row.hint,
                Grant = static (hints, isHoliday) =>
                    HintsManager.Instance.GainHints(hints, isHoliday ? HolidayOffer : "in shop buy", sourceId: null),
            },
            ShopRewardType.NoAds => new()
            {
                Gift = RewardType.NoAds,
                AmountIn = static row => row.noAdsDays,
                Grant = static (days, _) => NoAdsManager.Instance.GainPurchasedDays(days),
                TextKey = LocallyKeys.NO_ADS_DAYS_REWARD,
            },
            ShopRewardType.Coins => new()
            {
                Gift = RewardType.Coins,
                AmountIn = static row => row.coin,
                Grant = static (coins, isHoliday) =>
                    EconomyManager.Instance.GainPurchasedCoins(coins, isHoliday ? HolidayOffer : "in_shop_buy"),
            },
        };
}
