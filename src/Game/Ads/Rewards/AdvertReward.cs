namespace Lexora.Services;

/// <summary>What an advert brings in one place. Whoever wishes for the advert only shows that it has come.</summary>
/// <param name="Picture">What stands for it; none for what can't be counted.</param>
/// <param name="Amount">How much of it an advert brings now.</param>
/// <param name="Pay">Pays and counts it, in the open game as at the next start.</param>
public sealed record AdvertReward(Func<string>? Picture, Func<int> Amount, Action<OwedReward> Pay)
{
    private static readonly Dictionary<string, AdvertReward> All = new()
    {
        [AdsManager.HINT_REWARDED_AD_PLACEMENT] = new(
            static () => RewardIconFactory.GetIconForReward(RewardType.Hints),
            static () => ConfigController.Instance.GetConfig<GameplaySettings>().HintsPerRewardedAd,
            PayHints
        ),
        [AdsManager.OUT_OF_ENERGY_REWARDED_AD_PLACEMENT] = new(
            static () => "moves medal",
            static () => EnergyManager.Instance.ExtraMoves,
            PayMoves
        ),
        [AdsManager.DOUBLE_COINS_REWARDED_AD_PLACEMENT] = new(
            static () => RewardIconFactory.GetIconForReward(RewardType.Coins),
            static () => LevelCompleteRewardHandler.Instance.TotalBaseReward,
            static owed => LevelCompleteRewardHandler.Instance.GrantDoubleReward(owed.amount)
        ),
        [AdsManager.FREE_COINS_REWARDED_AD_PLACEMENT] = new(
            static () => RewardIconFactory.GetIconForReward(RewardType.Coins),
            static () => FreeCoinsController.Instance.GetFreeCoinsAmount(),
            static owed => FreeCoinsController.Instance.OnAdWatchedSuccess(owed.amount)
        ),
        [AdsManager.DAILY_CHALLENGE_REWARDED_AD_PLACEMENT] = new(
            Picture: null,
            static () => 1,
            static owed => DailyChallengeManager.Instance.OpenDay(owed.day)
        ),
    };

    /// <summary>What the player is told to get.</summary>
    public AdReward Description => Picture == null ? default : new(Picture(), $"+{Amount()}");

    public static AdvertReward? In(string placement) => All.GetValueOrDefault(placement);

    private static void PayHints(OwedReward owed)
    {
        HintsManager.Instance.GainHints(owed.amount, "RewardedAd", sourceId: null);
        if (EconomyManager.Instance.IsFeatureUnlocked())
        {
            new HintAds().Use();
        }
    }

    private static void PayMoves(OwedReward owed)
    {
        var hasCoins = EconomyManager.Instance.IsFeatureUnlocked();
        var isPaid = EnergyManager.Instance.Refill(owed.gameType, owed.amount, added =>
        {
            added.addEnergyAdsInLevelAttempt += owed.amount;
            added.adsWatchedInLevelAttempt++;
            if (hasCoins)
            {
                ReviveController.RaisePrice(added);
            }
        });
        if (!isPaid)
        {
            return;
        }

        SaveManager.IncrementOutOfEnergyAdsWatchedInLevelAttempt(owed.gameType, 1);
        var settings = ConfigController.Instance.GetConfig<EnergySystemSettings>();
        if (hasCoins || settings.CoinsPayment)
        {
            new MovesAds(settings).Use();
        }
    }
}
