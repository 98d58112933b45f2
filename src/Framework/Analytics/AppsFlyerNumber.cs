using static Vex.Numbers.GameEventsData;

namespace Vex.Numbers;

/// <summary>Gives AppsFlyer every value as text. It learns of purchases from the store itself, and keeps no properties of players.</summary>
public sealed class AppsFlyerNumber(IAppsFlyer appsFlyer) : NumbersBase
{
    public override AnalyticsService ServiceType => AnalyticsService.AppsFlyer;

    protected override void InitInternal(NumbersSettings settings)
    {
        appsFlyer.Start(settings.AppsFlyerData, settings.UserId, settings.IsTestUser);

        // A desktop has no address for messages by which an uninstalled game could be told.
        Log.Info("[AppsFlyerUninstall] FCM token is null or empty, uninstall not registered");
        Log.Info($"[AppsFlyerNumber] AppsFlyer Initialized{settings.UserId} + {settings.IsTestUser} + {settings.AppsFlyerData.AppId}");
    }

    protected override void SendDesignEventInternal(string key, EventParameters? data)
    {
        var parameters = (data ?? []).As(EventParameters.TextOf);
        appsFlyer.SendEvent(key, parameters);
        Log.Info($"[AppsFlyerNumber] AppsFlyer Sending event {key} with {parameters.Count}");
    }

    protected override void SendAdImpressionEventInternal(string key, AdRevenuePaidEventData eventData, EventParameters? data)
    {
        var parameters = new EventParameters { { "ad_unit", eventData.AdUnit }, { "ad_type", eventData.AdType }, { "placement", eventData.Placement } }
            .As(EventParameters.TextOf);
        appsFlyer.LogAdRevenue(eventData.AdNetwork, eventData.Currency, eventData.Amount, parameters);
        Log.Info($"[AppsFlyerNumber] AppsFlyer Sending event impression: with {parameters.Count}:{EventParameters.TextOf(eventData.Amount)}:"
            + $"{eventData.AdNetwork}:{eventData.AdUnit}:{eventData.AdType}:{eventData.Placement}");
    }
}
