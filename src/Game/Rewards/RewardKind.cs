namespace Lexora.Rewards;

/// <summary>Grants an amount of one reward type to the player.</summary>
/// <param name="reason">The reason reported to analytics.</param>
/// <param name="sourceId">ID of the reward's source if there are several for the same reason.</param>
/// <param name="reportsCoins">Whether coins are reported to analytics.</param>
public delegate void RewardGrantAction(int amount, string reason, string? sourceId, bool reportsCoins);

/// <summary>Properties of a reward type. Every member of <see cref="RewardType"/> must be described here.</summary>
public sealed class RewardKind
{
    /// <summary>Names of the reward type in reward tables. Case-insensitive.</summary>
    public required string[] TableNames { get; init; }

    /// <summary>Names of the reward type in remote levels and events. Case-sensitive.</summary>
    public required string[] ItemIds { get; init; }

    /// <summary>Name of the reward type in the analytics events of bonus levels.</summary>
    public required string AnalyticsKey { get; init; }

    /// <summary>Default icon. The settings can replace it.</summary>
    public required string Picture { get; init; }

    public required RewardGrantAction Grant { get; init; }

    /// <summary>Factor by which an amount in a table is multiplied to get the granted amount.</summary>
    public int Unit { get; init; } = 1;

    /// <summary>Formats an amount of this reward type as text for the player.</summary>
    public Func<int, string> FormatAmount { get; init; } =
        static amount => amount.ToString(CultureInfo.InvariantCulture);

    /// <summary>
    /// Text key of an explanation below the amount, for rewards whose icon and amount aren't self-explanatory.
    /// </summary>
    public string Subtitle { get; init; } = "";

    public static RewardKind Of(RewardType rewardType) =>
        Enum.IsDefined(rewardType)
            ? Describe(rewardType)
            : throw new ArgumentOutOfRangeException(nameof(rewardType), rewardType, null);

    private static RewardKind Describe(RewardType type) =>
        type switch
        {
            RewardType.Hints => new()
            {
                TableNames = ["hint", "hints"],
                ItemIds = ["Hint", "Hints"],
                AnalyticsKey = "hint",
                Picture = "hint medal",
                Grant = static (hints, reason, source, _) => HintsManager.Instance.GainHints(hints, reason, source),
            },

            // Reward tables, season events and bonus levels list ad-free time in minutes. Granted rewards use seconds.
            RewardType.NoAds => new()
            {
                TableNames = ["noads", "no-ads"],
                ItemIds = ["NoAd", "NoAds"],
                AnalyticsKey = "no_ads",
                Picture = "no advert medal",
                Grant = static (seconds, reason, _, _) => NoAdsManager.Instance.GainNoAdsTime(seconds, reason),
                Unit = 60,
                FormatAmount = static seconds => TimeSpan.FromSeconds(seconds).FromTimeSpanToString(),
                Subtitle = LocallyKeys.SHOP_NO_ADS_TITLE,
            },
            RewardType.Coins => new()
            {
                TableNames = ["coin", "coins"],
                ItemIds = ["Coin", "Coins"],
                AnalyticsKey = "coins",
                Picture = "coin",
                Grant = GrantCoins,
            },
        };

    private static void GrantCoins(int coins, string reason, string? sourceId, bool isReported)
    {
        if (isReported)
        {
            EconomyManager.Instance.GainCoins(coins, reason, sourceId);
        }
        else
        {
            EconomyManager.Instance.CoinWallet.AddCoins(coins);
        }
    }
}
