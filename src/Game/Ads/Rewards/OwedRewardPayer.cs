namespace Lexora.Services;

/// <summary>Pays at the start what an advert has earned in a run that was ended before the advert was closed.</summary>
public sealed class OwedRewardPayer : Component
{
    private static PlayerSave Save => PlayerSave.Instance;

    protected override void OnEnabled()
    {
        if (Save.OwedReward is not { id.Length: > 0 } owed)
        {
            return;
        }

        Log.Info($"[OwedRewardPayer] {owed.placement}: {owed.amount}");
        Save.InOneWrite(() =>
        {
            // The cloud may know already that it is paid, but no board.
            if (Save.TryTakeReward(owed.id) || owed.placement == AdsManager.OUT_OF_ENERGY_REWARDED_AD_PLACEMENT)
            {
                SaveManager.RewardedAdCount++;
                Pay(owed);
            }
        });
    }

    private static void Pay(OwedReward owed)
    {
        switch (owed.placement)
        {
            case AdsManager.HINT_REWARDED_AD_PLACEMENT:
                HintsManager.Instance.GainHints(owed.amount, "RewardedAd", sourceId: null);
                if (EconomyManager.Instance.IsFeatureUnlocked())
                {
                    new HintAds().Use();
                }

                break;
            case AdsManager.OUT_OF_ENERGY_REWARDED_AD_PLACEMENT:
                PayMoves(owed);
                break;
            case AdsManager.FREE_COINS_REWARDED_AD_PLACEMENT:
                FreeCoinsController.Instance.OnAdWatchedSuccess();
                break;
            case AdsManager.DOUBLE_COINS_REWARDED_AD_PLACEMENT:
                EconomyManager.Instance.GainCoins(owed.amount, "double_level_win", sourceId: null);
                break;
            case AdsManager.DAILY_CHALLENGE_REWARDED_AD_PLACEMENT:
                DailyChallengeManager.Instance.OpenDay(owed.day);
                break;
        }
    }

    /// <summary>No board lies there yet, so they go to the one that was left.</summary>
    private static void PayMoves(OwedReward owed)
    {
        if (SaveManager.Instance.GetBoardState(owed.gameType) is not { energy: >= 0 } board)
        {
            return;
        }

        board.energy += owed.amount;
        SaveManager.Instance.SaveBoardState(board, owed.gameType);
        MovesAds.Count(owed.gameType, owed.amount);
        SaveManager.Instance.CountAddedMoves(owed.gameType, static added => added.addEnergyBuysCountInLevelAttempt++);
        var settings = ConfigController.Instance.GetConfig<EnergySystemSettings>();
        if (settings.CoinsPayment || EconomyManager.Instance.IsFeatureUnlocked())
        {
            new MovesAds(settings).Use();
        }
    }
}
