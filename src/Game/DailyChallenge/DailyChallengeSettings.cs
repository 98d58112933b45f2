namespace Lexora.DailyChallenge;

/// <summary>How the daily challenge is introduced, and what a month brings. Switches are on above 0.</summary>
public sealed class DailyChallengeSettings : AbstractConfig
{
    /// <summary>The door asks for the first visit.</summary>
    public int forceFTUE = 1;

    /// <summary>Hints for a month of won days.</summary>
    [NonNegative]
    public int hintsPrize = 3;

    /// <summary>Past days cost an advert.</summary>
    public int rewardedAds = 1;

    /// <summary>The first visit ends with its hints, not before.</summary>
    public int forceInternalTutorial = 1;

    public bool ForceFTUE => forceFTUE > 0;
    public int HintsPrize => hintsPrize;
    public bool RewardedAds => rewardedAds > 0;
    public bool ForceInternalTutorial => forceInternalTutorial > 0;
}
