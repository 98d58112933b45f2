namespace EmberwickGames.Ads.Internal;

/// <summary>What the settings want to be told apart in analytics.</summary>
internal sealed class AdAnalyticsSettings
{
    private readonly Dictionary<AdUnitType, int[]> watchCounts = [];

    public float[]? RevenueThresholds { get; private set; }

    public void Apply(AdSettings settings)
    {
        watchCounts[AdUnitType.Interstitial] = settings.Interstitial?.AdWatchedToSendAdEndedEvent ?? [];
        watchCounts[AdUnitType.Rewarded] = settings.Rewarded?.AdWatchedToSendAdEndedEvent ?? [];
        RevenueThresholds = settings.CumulativeAdRevenueThresholds;
    }

    /// <summary>Whether the end of the player's so many-th advert is an event of its own.</summary>
    public bool IsMilestone(AdUnitType type, int watched) =>
        watchCounts.GetValueOrDefault(type)?.Contains(watched) == true;
}
