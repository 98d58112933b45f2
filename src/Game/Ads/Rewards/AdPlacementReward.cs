namespace Lexora.Services;

/// <summary>What an advert brings in one place. Whoever wishes for the advert only shows that it has come.</summary>
/// <param name="Picture">What stands for it; none for what can't be counted.</param>
/// <param name="Amount">How much of it an advert brings now.</param>
/// <param name="Pay">Pays and counts it, in the open game as at the next start.</param>
public sealed record AdPlacementReward(Func<string>? Picture, Func<int> Amount, Action<PendingReward> Pay)
{
    private static readonly Dictionary<string, AdPlacementReward> All = new()
    {
        [AdsManager.HINT_REWARDED_AD_PLACEMENT] = new(
            static () => RewardIconFactory.GetIconForReward(RewardType.Hints),
            static () => ConfigController.Instance.GetConfig<GameplaySettings>().HintsPerRewardedAd,
            GrantHints
        ),
        [AdsManager.OUT_OF_ENERGY_REWARDED_AD_PLACEMENT] = new(
            static () => "moves medal",
            static () => EnergyManager.Instance.ExtraMoves,
            GrantMoves
        ),
        [AdsManager.DOUBLE_COINS_REWARDED_AD_PLACEMENT] = new(
            static () => RewardIconFactory.GetIconForReward(RewardType.Coins),
            static () => LevelCompleteRewardHandler.Instance.TotalBaseReward,
            static pending => LevelCompleteRewardHandler.Instance.GrantDoubleReward(pending.amount)
        ),
        [AdsManager.FREE_COINS_REWARDED_AD_PLACEMENT] = new(
            static () => RewardIconFactory.GetIconForReward(RewardType.Coins),
            static () => FreeCoinsController.Instance.GetFreeCoinsAmount(),
            static pending => FreeCoinsController.Instance.OnAdWatchedSuccess(pending.amount)
        ),
        [AdsManager.DAILY_CHALLENGE_REWARDED_AD_PLACEMENT] = new(
            Picture: null,
            static () => 1,
            static pending => DailyChallengeManager.Instance.ActivateDay(pending.day)
        ),
    };

    /// <summary>What the player is told to get.</summary>
    public AdReward Description => Picture == null ? default : new(Picture(), $"+{Amount()}");

    public static AdPlacementReward? ForPlacement(string placement) => All.GetValueOrDefault(placement);

    private static void GrantHints(PendingReward pending)
    {
        HintsManager.Instance.GainHints(pending.amount, "RewardedAd", sourceId: null);
        if (EconomyManager.Instance.IsFeatureUnlocked())
        {
            new HintAds().Use();
        }
    }

    private static void GrantMoves(PendingReward pending)
    {
        var hasCoins = EconomyManager.Instance.IsFeatureUnlocked();
        var isPaid = EnergyManager.Instance.Refill(pending.gameType, pending.amount, added =>
        {
            added.addEnergyAdsInLevelAttempt += pending.amount;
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

        SaveManager.IncrementOutOfEnergyAdsWatchedInLevelAttempt(pending.gameType, 1);
        var settings = ConfigController.Instance.GetConfig<EnergySystemSettings>();
        if (hasCoins || settings.CoinsPayment)
        {
            new MovesAdAllowance(settings).Use();
        }
    }
}
