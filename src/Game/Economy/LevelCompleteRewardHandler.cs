namespace Lexora.CoinEconomy;

/// <summary>Pays coins for a won level. As long as the game has no coins, a level brings none.</summary>
public sealed class LevelCompleteRewardHandler : SceneSingleton<LevelCompleteRewardHandler>
{
    public int CompletionReward { get; set; }

    /// <summary>For the moves that were left.</summary>
    public int EnergyBonus { get; set; }

    public int TotalBaseReward => CompletionReward + EnergyBonus;

    public int BalanceBeforeReward => SaveManager.Coins;

    /// <summary>Pays for the level that was just won.</summary>
    public void Refresh()
    {
    }

    /// <summary>Pays the same once more; false when there is nothing to pay.</summary>
    public bool GrantDoubleReward() => false;
}
