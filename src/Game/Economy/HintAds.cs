/*
 * Ties the ad allowance for hints to its data: limit and reset time come from the economy
 * settings, remaining count and cooldown start from the save. A new instance therefore continues
 * with the saved count.
 */
namespace Lexora.CoinEconomy;

/// <summary>The limited number of ads that the player can watch for hints.</summary>
public sealed class HintAds : AdAllowance
{
    private static EconomyConfig Config => EconomyManager.Instance.Config;

    public override int MaxAds => Config.GetHintMaxRewarded();

    public override int Left
    {
        get => SaveManager.HintAdsAvailable;
        protected set => SaveManager.HintAdsAvailable = value;
    }

    protected override int ResetMinutes => Config.GetHintAdsResetTimeMinutes();

    protected override DateTime UsedUpAt
    {
        get => SaveManager.HintAdsCooldownStartTime;
        set => SaveManager.HintAdsCooldownStartTime = value;
    }

    protected override DateTime UtcNow => Clock.UtcNow;
}
