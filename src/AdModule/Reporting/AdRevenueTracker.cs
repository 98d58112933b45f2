namespace EmberwickGames.Ads.Internal;

/// <summary>Reports ad revenue to the attribution service.</summary>
internal sealed class AdRevenueTracker(
    IInterstitialAd interstitial,
    IRewardedAd rewarded,
    IBannerAd banner,
    AppsFlyerAdRevenueSender sender
) : IAdModuleService
{
    private IAdUnit[] Units => [interstitial, rewarded, banner];

    public void Start(AdModuleSettings settings) =>
        Array.ForEach(Units, unit => unit.OnImpressionRevenue += ReportRevenue);

    public void Stop() => Array.ForEach(Units, unit => unit.OnImpressionRevenue -= ReportRevenue);

    private void ReportRevenue(MediationAdInfo info) =>
        sender.LogAdRevenue(info.NetworkName, info.Revenue, info.AdFormat);
}

/// <summary>Adds up how long the player has watched ads.</summary>
internal sealed class AdPlaytimeTracker(
    IInterstitialAd interstitial,
    IRewardedAd rewarded,
    AmplitudeEventSender amplitude
) : IAdModuleService
{
    private IBigAdUnit[] Units => [interstitial, rewarded];

    public void Start(AdModuleSettings settings) => Array.ForEach(Units, unit => unit.AdHidden += Add);

    public void Stop() => Array.ForEach(Units, unit => unit.AdHidden -= Add);

    private void Add(AdHiddenPayload payload) => amplitude.AddUserProperty("ad_playtime", payload.Duration);
}
