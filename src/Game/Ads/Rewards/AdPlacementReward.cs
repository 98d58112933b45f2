namespace Lexora.Services;

/// <summary>
/// Describes and grants the reward for ads of one placement. The code that requests an ad doesn't grant the reward
/// itself.
/// </summary>
/// <param name="Picture">Returns the reward's icon; null for rewards without an amount.</param>
/// <param name="Amount">Returns the current amount.</param>
/// <param name="Pay">Grants the reward, either after the ad or at the next start of the game.</param>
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

    /// <summary>Icon and amount shown to the player.</summary>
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
