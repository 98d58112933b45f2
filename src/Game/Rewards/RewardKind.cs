namespace Lexora.Rewards;

/// <summary>Gives the player so much of a kind of reward.</summary>
/// <param name="reason">Why the player receives it, as analytics names it.</param>
/// <param name="sourceId">What gave it, where there are several of a kind.</param>
/// <param name="tellsOfCoins">Whether analytics hears of coins.</param>
public delegate void RewardGrantAction(int amount, string reason, string? sourceId, bool tellsOfCoins);

/// <summary>All that the game knows of a kind of reward: who adds one to <see cref="RewardType"/> describes it here.</summary>
public sealed class RewardKind
{
    /// <summary>Its names in the tables of gifts, where case doesn't count.</summary>
    public required string[] TableNames { get; init; }

    /// <summary>Its names in the levels and events that come from afar, where case counts.</summary>
    public required string[] ItemIds { get; init; }

    /// <summary>Its name in what analytics learns of bonus levels.</summary>
    public required string AnalyticsKey { get; init; }

    /// <summary>What stands for it, unless the settings have something else.</summary>
    public required string Picture { get; init; }

    public required RewardGrantAction Grant { get; init; }

    /// <summary>How much of it a 1 in a table is.</summary>
    public int Unit { get; init; } = 1;

    /// <summary>How an amount reads.</summary>
    public Func<int, string> FormatAmount { get; init; } =
        static amount => amount.ToString(CultureInfo.InvariantCulture);

    /// <summary>Stands below an amount that doesn't say what is given, not even beside the picture.</summary>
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

            // Minutes in tables, and seconds everywhere else.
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

    private static void GrantCoins(int coins, string reason, string? sourceId, bool isTold)
    {
        if (isTold)
        {
            EconomyManager.Instance.GainCoins(coins, reason, sourceId);
        }
        else
        {
            EconomyManager.Instance.CoinWallet.AddCoins(coins);
        }
    }
}
