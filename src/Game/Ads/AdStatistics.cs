namespace Lexora.Configs;

/// <summary>The adverts that were shown, and what they earned in billionths of the currency.</summary>
public sealed class AdStatistics
{
    public int interstitialAdCount;
    public int rewardedAdCount;
    public int bannerAdCount;
    public long interstitialRevenue;
    public long rewardedRevenue;
    public long bannerRevenue;

    /// <summary>The last reward that the player has got.</summary>
    public string lastRewardId = "";
}
