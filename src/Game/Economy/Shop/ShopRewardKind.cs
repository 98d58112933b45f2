namespace Lexora.Configs;

/// <summary>Properties of a <see cref="ShopRewardType"/>. Describe new types here.</summary>
public sealed class ShopRewardKind
{
    private const string HolidayOffer = "holiday_offer";

    /// <summary>The corresponding <see cref="RewardType"/>, which determines the icon.</summary>
    public required RewardType Gift { get; init; }

    /// <summary>Reads the amount from a row of the remote shop table.</summary>
    public required Func<ShopCollectionItem, int> AmountIn { get; init; }

    /// <summary>Grants the amount. The second parameter is true if it was bought with the holiday offer.</summary>
    public required Action<int, bool> Grant { get; init; }

    /// <summary>Key of the text that contains the amount; null if the amount is shown as a plain number.</summary>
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
