namespace EmberwickGames.Ads.Internal;

/// <summary>All that hears of adverts.</summary>
internal sealed record AnalyticsSenders(
    FirebaseAnalyticsSender Firebase,
    AmplitudeEventSender Amplitude,
    AppsFlyerAdRevenueSender AppsFlyer,
    AdEventsCaptureSender Capture,
    TelemetryEventFactory Telemetry,
    AdSessionAnalyticsCounters Counters,
    CumulativeRevenueReporter Revenue
);

/// <summary>Tells of the adverts of one kind.</summary>
/// <param name="totals">Who keeps the player's sums of adverts and of what they bring in.</param>
internal abstract class AdAnalytics(AdUnitType type, AnalyticsSenders senders, params IUserPropertyCounter[] totals)
{
    protected AdUnitType Type { get; } = type;

    private string Key =>
        Type switch
        {
            AdUnitType.Banner => "ad_banner",
            AdUnitType.Interstitial => "ad_inter",
            _ => "ad_rewarded",
        };

    /// <summary>An advert as all services are told of it.</summary>
    public static EventParameters GetImpressionParameters(MediationAdInfo info, double value) =>
        new()
        {
            { "ad_platform", "AppLovin" },
            { "ad_source", info.NetworkName },
            { "ad_unit_name", info.AdUnitIdentifier },
            { "ad_format", info.AdFormat },
            { "value", value },
            { "currency", "USD" },
        };

    /// <summary>An advert was shown and has paid.</summary>
    public void OnImpression(MediationAdInfo info)
    {
        var parameters = GetImpressionParameters(info, info.Revenue);
        senders.Firebase.LogEvent("ad_impression", parameters);
        senders.Telemetry.Send("ad_impression", parameters);
        senders.Revenue.OnImpressionRevenue(info);
        foreach (var property in (string[])[$"{Key}_revenue_total", "ad_revenue_total", "revenue_total"])
        {
            Add(property, (float)info.Revenue);
        }
    }

    /// <summary>One more was shown.</summary>
    /// <returns>How many of the kind this run has shown.</returns>
    protected int Count()
    {
        Add($"{Key}_total", 1);
        return senders.Counters.Increment(Type);
    }

    private void Add(string property, double value) =>
        Array.ForEach(totals, counter => counter.AddUserProperty(property, value));
}
