namespace EmberwickGames.Ads.Internal;

/// <summary>Sends events and ad revenue to AppsFlyer.</summary>
internal sealed class AppsFlyerAdRevenueSender(IAppsFlyer appsFlyer)
{
    public void SendEvent(string name) => appsFlyer.SendEvent(name, []);

    public void LogAdRevenue(string networkName, double revenue, string adFormat) =>
        appsFlyer.LogAdRevenue(
            networkName,
            IAppsFlyer.Mediation,
            "USD",
            revenue,
            [KeyValuePair.Create("AdFormat", adFormat)]
        );
}
