namespace Lexora.Configs;

/// <summary>Extra moves in the current attempt, and what they cost. Saved together with the board.</summary>
public sealed class AddedMoves
{
    /// <summary>Moves bought with coins.</summary>
    public int addEnergyCoinsInLevelAttempt;

    /// <summary>Moves received for watching ads.</summary>
    public int addEnergyAdsInLevelAttempt;

    /// <summary>
    /// Number of ads watched for moves. Can increase the number of moves that the next ad or purchase gives.
    /// </summary>
    public int adsWatchedInLevelAttempt;
    public int energyCoinsSpentInLevelAttempt;

    /// <summary>Number of times that moves were added, including free moves.</summary>
    public int addEnergyBuysCountInLevelAttempt;

    /// <summary>Price multiplier for the next extra moves.</summary>
    public int energyReviveCostMultiplierInLevelAttempt = 1;
}
