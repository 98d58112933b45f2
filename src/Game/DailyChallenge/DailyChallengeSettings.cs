namespace Lexora.DailyChallenge;

/// <summary>Settings of the daily challenge. Values above 0 switch an option on.</summary>
public sealed class DailyChallengeSettings : AbstractConfig
{
    /// <summary>Whether to highlight the lobby button until the player first opens the calendar.</summary>
    public int forceFTUE = 1;

    /// <summary>Number of hints for a completed month.</summary>
    [NonNegative]
    public int hintsPrize = 3;

    /// <summary>Whether past days require watching an ad.</summary>
    public int rewardedAds = 1;

    /// <summary>Whether the player has to finish the tutorial before leaving the calendar for the first time.</summary>
    public int forceInternalTutorial = 1;

    public bool ForceFTUE => forceFTUE > 0;
    public int HintsPrize => hintsPrize;
    public bool RewardedAds => rewardedAds > 0;
    public bool ForceInternalTutorial => forceInternalTutorial > 0;
}
