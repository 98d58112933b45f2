namespace Lexora.DailyChallenge;

/// <summary>Settings of the daily challenge.</summary>
public sealed class DailyChallengeSettings : AbstractConfig
{
    /// <summary>
    /// If greater than 0, opening the calendar while its lobby button is highlighted counts as a tutorial in analytics.
    /// </summary>
    public int forceFTUE = 1;

    /// <summary>Number of hints for a completed month.</summary>
    [NonNegative]
    public int hintsPrize = 3;

    /// <summary>If greater than 0, the player must watch an ad to play a past day.</summary>
    public int rewardedAds = 1;

    /// <summary>
    /// If greater than 0, the player must finish the tutorial before leaving the calendar for the first time.
    /// </summary>
    public int forceInternalTutorial = 1;

    public bool ForceFTUE => forceFTUE > 0;
    public int HintsPrize => hintsPrize;
    public bool RewardedAds => rewardedAds > 0;
    public bool ForceInternalTutorial => forceInternalTutorial > 0;
}
