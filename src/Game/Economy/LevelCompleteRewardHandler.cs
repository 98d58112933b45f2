namespace Lexora.CoinEconomy;

/// <summary>Pays coins for a won level, and once more for an advert.</summary>
public sealed class LevelCompleteRewardHandler : SceneSingleton<LevelCompleteRewardHandler>
{
    private bool _rewardGranted;
    private bool _doubleRewardGranted;

    public int CompletionReward { get; private set; }

    /// <summary>For the moves that were left.</summary>
    public int EnergyBonus { get; private set; }

    public int TotalBaseReward => int.CreateSaturating((long)CompletionReward + EnergyBonus);

    public int BalanceBeforeReward { get; private set; }

    private static EconomyManager Economy => EconomyManager.Instance;

    /// <summary>Pays for the level that was just won.</summary>
    public void Refresh()
    {
        _rewardGranted = _doubleRewardGranted = false;
        (CompletionReward, EnergyBonus) = (0, 0);
        BalanceBeforeReward = Economy.CoinWallet.DisplayedBalance;
        if (!Economy.IsFeatureUnlocked(LevelManager.CurrentLevelIndex(GameType.MainGame)))
        {
            return;
        }

        var isHard = LevelManager.Instance.GetCurrentLevelDifficulty() == LevelDifficultyState.Hard;
        CompletionReward = isHard ? Economy.Config.rewardLevelHard : Economy.Config.rewardLevelNormal;
        var energy = EnergyManager.Instance;
        EnergyBonus =
            energy.Unlocked && CompletionReward > 0
                ? int.CreateSaturating(Math.Max(0L, energy.CurrentEnergy) * Economy.Config.extraEnergyMultiplier)
                : 0;
        Log.Info(
            $"[LevelCompleteRewardHandler] Level {LevelManager.Instance.MainLevelIndexAtLoad} reward calculated — base: {CompletionReward}, energy bonus: {EnergyBonus}"
        );
        GrantBaseReward();
    }

    /// <summary>Pays the coins of a won level once more; false when there is nothing to pay.</summary>
    public bool GrantDoubleReward(int coins)
    {
        if (_doubleRewardGranted || coins <= 0)
        {
            return false;
        }

        _doubleRewardGranted = true;
        GrantCoins(coins, "double_level_win");
        Log.Info($"[LevelCompleteRewardHandler] Granted double reward — extra {coins} coins");
        return true;
    }

    private void GrantBaseReward()
    {
        if (_rewardGranted || CompletionReward <= 0)
        {
            return;
        }

        _rewardGranted = true;
        GrantCoins(TotalBaseReward, "level_win");
        Log.Info(
            $"[LevelCompleteRewardHandler] Granted {TotalBaseReward} coins (base: {CompletionReward} + energy: {EnergyBonus})"
        );
    }

    private static void GrantCoins(int coins, string reason)
    {
        Economy.CoinWallet.AddCoins(coins);
        CoinAnalyticsHelper.SendCurrencyReceived(coins, reason, sourceId: null);
    }
}
