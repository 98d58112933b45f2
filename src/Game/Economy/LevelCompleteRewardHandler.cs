namespace Lexora.CoinEconomy;

/// <summary>Grants coins for a completed level, and doubles them if the player watches an ad.</summary>
public sealed class LevelCompleteRewardHandler : SceneSingleton<LevelCompleteRewardHandler>
{
    // These only describe the current win popup, because each popup resets them.
    private bool _rewardGranted;
    private bool _doubleRewardGranted;

    /// <summary>Coins for completing the level.</summary>
    public int CompletionReward { get; private set; }

    /// <summary>Coins for the moves that were left.</summary>
    public int EnergyBonus { get; private set; }

    public int TotalBaseReward => int.CreateSaturating((long)CompletionReward + EnergyBonus);

    /// <summary>The displayed balance before the reward was granted.</summary>
    public int BalanceBeforeReward { get; private set; }

    private static EconomyManager Economy => EconomyManager.Instance;

    /// <summary>Calculates and grants the reward of the level that was just completed.</summary>
    public void Refresh()
    {
        _rewardGranted = false;
        _doubleRewardGranted = false;
        CompletionReward = 0;
        EnergyBonus = 0;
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

    /// <summary>
    /// Grants the coins for watching the ad, once per level. Returns false if there is nothing to grant.
    /// </summary>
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
