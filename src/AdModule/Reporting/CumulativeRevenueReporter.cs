namespace EmberwickGames.Ads.Internal;

/// <summary>
/// Reports ad revenue to Firebase: an event for each ad, and another one each time the accumulated revenue reaches a
/// threshold from the settings. Reports nothing if the settings have no thresholds.
/// </summary>
internal sealed class CumulativeRevenueReporter(FirebaseAnalyticsSender firebase, AdAnalyticsSettings settings)
{
    private const float MinThreshold = 1e-5f;

    /// <summary>Keys under which older versions stored revenue sums. Their values are deleted.</summary>
    private static readonly string[] LegacyKeys =
    [
        "[EWAMPP] cumulative_total_ad_revenue",
        "[EWAMPP] cumulative_next_revenue_threshold_index",
        "cumulative_troas_cache",
    ];

    private List<(float Value, string EventName)>? thresholds;

    public void OnImpressionRevenue(MediationAdInfo info)
    {
        thresholds ??= Read();
        if (thresholds.Count == 0 || !double.IsFinite(info.Revenue) || info.Revenue < 0)
        {
            return;
        }

        firebase.LogEvent("Ad_Impression_Revenue", AdAnalytics.GetImpressionParameters(info, info.Revenue));
        foreach (var (value, eventName) in thresholds)
        {
            var key = $"[EWAMPP] cumulative_cache_{eventName}";
            var sum = KeyValueStore.Current.GetFloat(key) + (float)info.Revenue;
            if (sum >= value)
            {
                firebase.LogEvent(eventName, AdAnalytics.GetImpressionParameters(info, sum));
                sum = 0;
            }

            KeyValueStore.Current.Set(key, sum);
        }

        KeyValueStore.Current.Flush();
    }

    private List<(float Value, string EventName)> Read()
    {
        Array.ForEach(LegacyKeys, KeyValueStore.Current.Delete);
        return
        [
            .. (settings.RevenueThresholds ?? [])
                .Where(static value => value >= MinThreshold)
                .Select(static value =>
                    (value, "ad_revenue_" + value.ToString("0.#####", CultureInfo.InvariantCulture).Replace(".", ""))
                )
                .DistinctBy(static threshold => threshold.Item2),
        ];
    }
}
