namespace EmberwickGames.Ads.Internal;

/// <summary>Settings for additional analytics events.</summary>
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

    /// <summary>Whether an additional event is sent when the player has watched this number of ads.</summary>
    public bool IsMilestone(AdUnitType type, int watched) =>
        watchCounts.GetValueOrDefault(type)?.Contains(watched) == true;
}
