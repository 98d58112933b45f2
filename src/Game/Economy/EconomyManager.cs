namespace Lexora.CoinEconomy;

/// <summary>The player's coins. The game has none yet.</summary>
public sealed class EconomyManager : SceneSingleton<EconomyManager>
{
    /// <summary>The first level with coins; 0 leaves them out of the game.</summary>
    public int UnlockLevel { get; set; }

    /// <summary>Whether the player has come to the level from which there are coins.</summary>
    public bool IsFeatureUnlocked() => IsFeatureUnlocked(SaveManager.CurrentLevel);

    public bool IsFeatureUnlocked(int levelNumber) => UnlockLevel > 0 && levelNumber >= UnlockLevel;
}
