/*
 * Forwards events and ad revenue to an IAppsFlyer object and logs what it reports back.
 * NumbersBase runs InitInternal first and queues other calls until that has succeeded, so the send
 * methods can rely on a started service. EventParameters.ConvertValues drops null values and turns
 * the rest into strings. The adapter passes itself as the listener, and its callbacks only write
 * to the log.
 */
using static Vex.Numbers.GameEventsData;

namespace Vex.Numbers;

/// <summary>
/// Sends events to AppsFlyer, with all values as strings. The service receives purchases from the store itself, and
/// doesn't support user properties.
/// </summary>
public sealed class AppsFlyerNumber(IAppsFlyer appsFlyer) : NumbersBase, IAppsFlyerListener
{
    public override AnalyticsService ServiceType => AnalyticsService.AppsFlyer;

    public void OnRequestResponse(int? statusCode) => LogInfo("On Request Response", FormatStatusCode(statusCode));

    public void OnInAppResponse(int? statusCode) => LogInfo("On IAP Response", FormatStatusCode(statusCode));

    public void onConversionDataSuccess(string conversionData) => LogInfo("Conversion Data Success", conversionData);

    public void didReceivePurchaseRevenueValidationInfo(string validationInfo) =>
        LogInfo("Purchase Revenue Validation Info", validationInfo);

    public void didReceivePurchaseRevenueError(string error) => LogInfo("Purchase Revenue Error", error);

    protected override void InitInternal(NumbersSettings settings)
    {
        // Observing purchases has its own try block, so a failure there is logged and Start below
        // still runs. An exception from Start leaves this method instead, and NumbersBase.Init
        // then keeps the adapter unstarted and its queue intact.
        try
        {
            appsFlyer.ObservePurchases(settings.IsTestUser, this);
            Log.Info("[AppsFlyerNumber] AppsFlyer Purchase Connector initialized without setting StoreKitVersion");
        }
        catch (Exception exception)
        {
            LogService.LogError(
                $"[AppsFlyerNumber] AppsFlyer Purchase Connector init failed: {exception.WithStackTrace()}"
            );
        }

        appsFlyer.Start(settings.AppsFlyerData, settings.UserId, settings.IsTestUser, this);

        // Desktops have no push tokens, which the service would need to detect uninstallations.
        Log.Info("[AppsFlyerUninstall] FCM token is null or empty, uninstall not registered");
        Log.Info(
            $"[AppsFlyerNumber] AppsFlyer Initialized{settings.UserId} + {settings.IsTestUser} + {settings.AppsFlyerData.AppId}"
        );
    }

    protected override void SendDesignEventInternal(string key, EventParameters? data)
    {
        // Null data becomes an empty list, so the event goes out without parameters. With level =
        // 3 and placement = null, only level = "3" is left and the log counts 1.
        var parameters = (data ?? []).ConvertValues(EventParameters.ToInvariantString);
        appsFlyer.SendEvent(key, parameters);
        Log.Info($"[AppsFlyerNumber] AppsFlyer Sending event {key} with {parameters.Count}");
    }

    protected override void SendAdImpressionEventInternal(
        string key,
        AdRevenuePaidEventData eventData,
        EventParameters? data
    )
    {
        // Network, currency and amount are separate arguments of the call, so only these three
        // become parameters. Null ones are dropped, which puts the logged count between 0 and 3.
        var parameters = new EventParameters
        {
            { "ad_unit", eventData.AdUnit },
            { "ad_type", eventData.AdType },
            { "placement", eventData.Placement },
        }.ConvertValues(EventParameters.ToInvariantString);
        appsFlyer.LogAdRevenue(
            eventData.AdNetwork,
            IAppsFlyer.Mediation,
            eventData.Currency,
            eventData.Amount,
            parameters
        );
        Log.Info($"[AppsFlyerNumber] AppsFlyer Sending event impression: with {parameters.Count}:{eventData}");
    }

    /// <summary>
    /// Gives "200" for 200, and the word "null" for a missing code.
    /// </summary>
    private static string FormatStatusCode(int? statusCode) =>
        statusCode is { } code ? EventParameters.ToInvariantString(code) : "null";

    private static void LogInfo(string title, string text) => Log.Info($"[AppsFlyerNumber] AppsFlyer {title}: {text}");
}
