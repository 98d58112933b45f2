namespace EmberwickGames.Ads.Internal;

/// <summary>Counts the ads shown in this session.</summary>
internal sealed class AdSessionAnalyticsCounters : IAdSessionAnalyticsCounters
{
    private DateTime launchTime;

    public int InterstitialTotal { get; private set; }

    public int RewardedTotal { get; private set; }

    public int BannerTotal { get; private set; }

    public int BannerImpressionTotal { get; private set; }

    public int FullscreenTotal => InterstitialTotal + RewardedTotal;

    public void SetLaunchTime(DateTime utc) => launchTime = utc;

    public int GetSecondsSinceLaunch() => (int)(Clock.UtcNow - launchTime).TotalSeconds;

    /// <returns>The new number of ads of this type.</returns>
    public int Increment(AdUnitType type) =>
        type switch
        {
            AdUnitType.Interstitial => ++InterstitialTotal,
            AdUnitType.Rewarded => ++RewardedTotal,
            _ => ++BannerTotal,
        };

    public void IncrementBannerImpression() => BannerImpressionTotal++;
}
