namespace EmberwickGames.Ads.Internal;

/// <summary>All services that receive analytics about ads.</summary>
internal sealed record AnalyticsSenders(
    FirebaseAnalyticsSender Firebase,
    AmplitudeEventSender Amplitude,
    AppsFlyerAdRevenueSender AppsFlyer,
    AdEventsCaptureSender Capture,
    TelemetryEventFactory Telemetry,
    AdSessionAnalyticsCounters Counters,
    CumulativeRevenueReporter Revenue
);

/// <summary>Analytics for ads of one type.</summary>
/// <param name="totals">Services that store the player's total number of ads and their revenue.</param>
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

    /// <summary>The parameters that Firebase and telemetry receive about a shown ad.</summary>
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

    /// <summary>Called when a shown ad has earned revenue.</summary>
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

    /// <summary>Counts a shown ad.</summary>
    /// <returns>Number of ads of this type that were shown in this session.</returns>
    protected int Count()
    {
        Add($"{Key}_total", 1);
        return senders.Counters.Increment(Type);
    }

    private void Add(string property, double value) =>
        Array.ForEach(totals, counter => counter.AddUserProperty(property, value));
}
