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

    /// <summary>Whether the end of the player's ad with this number is a separate event.</summary>
    public bool IsMilestone(AdUnitType type, int watched) =>
        watchCounts.GetValueOrDefault(type)?.Contains(watched) == true;
}
