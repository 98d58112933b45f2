namespace Lexora.Rewards;

/// <summary>Pays the player what a gift, a goal, an event or a bonus level gives.</summary>
public static class RewardGranter
{
    /// <param name="reason">Why the player receives it, as analytics names it.</param>
    /// <param name="sourceId">What gave it, where there are several of a kind.</param>
    /// <param name="tellsOfCoins">Whether analytics hears of coins.</param>
    public static void Grant(IEnumerable<Reward> rewards, string reason, string? sourceId = null, bool tellsOfCoins = true)
    {
        foreach (var reward in rewards)
        {
            Grant(reward.type, reward.amount, reason, sourceId, tellsOfCoins);
        }
    }

    /// <inheritdoc cref="Grant(IEnumerable{Reward}, string, string?, bool)"/>
    /// <param name="amount">Seconds of time without adverts. Nothing is paid below 1.</param>
    public static void Grant(RewardType type, int amount, string reason, string? sourceId = null, bool tellsOfCoins = true)
    {
        switch (type)
        {
            case var _ when amount < 1:
                break;
            case RewardType.Hints:
                HintsManager.Instance.GainHints(amount, reason, sourceId);
                break;
            case RewardType.NoAds:
                NoAdsManager.Instance.GainNoAdsTime(amount, reason);
                break;
            case RewardType.Coins when tellsOfCoins:
                EconomyManager.Instance.GainCoins(amount, reason, sourceId);
                break;
            case RewardType.Coins:
                EconomyManager.Instance.CoinWallet.AddCoins(amount);
                break;
        }
    }
}
