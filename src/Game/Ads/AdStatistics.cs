namespace Lexora.Configs;

/// <summary>Numbers of shown ads, and their revenue in billionths of a US dollar.</summary>
public sealed class AdStatistics
{
    public int interstitialAdCount;
    public int rewardedAdCount;
    public int bannerAdCount;
    public long interstitialRevenue;
    public long rewardedRevenue;
    public long bannerRevenue;

    /// <summary>ID of the last granted reward, so that it isn't granted twice.</summary>
    public string lastRewardId = "";
}
