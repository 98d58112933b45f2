namespace Lexora.CoinEconomy;

/// <summary>The player's coins. The game has none yet.</summary>
public sealed class EconomyManager : SceneSingleton<EconomyManager>
{
    /// <summary>Whether the player has come to the level from which there are coins.</summary>
    public bool IsFeatureUnlocked() => false;
}
