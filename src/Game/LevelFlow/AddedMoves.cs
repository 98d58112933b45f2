namespace Lexora.Configs;

/// <summary>What the player has added to the moves of an attempt, and at what price. It lives as long as the attempt's board.</summary>
public sealed class AddedMoves
{
    /// <summary>Moves that were bought with coins.</summary>
    public int addEnergyCoinsInLevelAttempt;

    /// <summary>Moves that adverts have brought.</summary>
    public int addEnergyAdsInLevelAttempt;

    /// <summary>How many adverts that were: the next one may bring more.</summary>
    public int adsWatchedInLevelAttempt;
    public int energyCoinsSpentInLevelAttempt;

    /// <summary>How often there were more moves, gifts among them.</summary>
    public int addEnergyBuysCountInLevelAttempt;

    /// <summary>How many times the usual price the next moves cost.</summary>
    public int energyReviveCostMultiplierInLevelAttempt = 1;
}
