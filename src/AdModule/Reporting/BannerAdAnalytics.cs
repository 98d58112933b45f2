namespace EmberwickGames.Ads.Internal;

/// <summary>Analytics for banners.</summary>
internal abstract class BannerAdAnalytics(
    AnalyticsSenders senders,
    IAdModuleLogger logger,
    params IUserPropertyCounter[] totals
) : AdAnalytics(AdUnitType.Banner, senders, totals)
{
    private readonly AnalyticsSenders senders = senders;

    public void SendShowEvent(AdUnitContext context)
    {
        Count();
        senders.Telemetry.Send("Banner ad shown", "Placement", context.Placement);
    }

    public void SendHiddenEvent(AdUnitContext context) =>
        senders.Telemetry.Send("Banner ad hidden", "Placement", context.Placement);

    /// <summary>Counts an ad that was shown in the visible banner.</summary>
    public void OnBannerImpression()
    {
        const string Total = "ad_banner_impression_total";
        senders.Amplitude.AddUserProperty(Total, 1);
        senders.Capture.AddUserProperty(Total, 1);
        senders.Counters.IncrementBannerImpression();
    }

    public void OnBannerLoadFailed(MediationErrorInfo error)
    {
        logger.Log(error.Message);
        senders.Telemetry.Send("banner ad load failed", "Error Message", error.Message);
    }
}
