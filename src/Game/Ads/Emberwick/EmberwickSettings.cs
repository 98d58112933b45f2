/*
 * Collects configuration, credentials, consent and session data from the game's services and
 * arranges them in the two objects that the ad module takes: its settings from Build and its
 * platform services from BuildPlatform. The configs are looked up again on each access, so nothing
 * is cached here. Build first cleans the ad unit IDs, because the same arrays are used both as the
 * ID lists and as keys of the retry steps. It logs the resulting ad units before returning.
 */
using EmberwickGames.Ads;
using Lexora.Mediation;
using LogLevel = Skyloom.Logging.LogLevel;

namespace Lexora.Services;

/// <summary>Converts the game's settings to those of the ad module.</summary>
internal static class EmberwickSettings
{
    private static AdsSettings Ads => ConfigController.Instance.GetConfig<AdsSettings>();

    private static AdUnitsSettings Units => ConfigController.Instance.GetConfig<AdUnitsSettings>();

    private static CredentialsConfigs Credentials =>
        ConfigController.Instance.GetCredentialsConfig<CredentialsConfigs>()!;

    /// <summary>Returns the settings, or null if the player's consent is unknown.</summary>
    public static AdModuleSettings? Build()
    {
        var skyloom = SkyloomService.Instance;
        // The consent provider below is built from these services, so nothing can be configured
        // without them. Callers have to handle the null result as "don't start the module".
        if (UCConsentService.Instance.ConsentServices is not { } consent)
        {
            Log.Error("[ConsentService] Consent services unavailable - ABORTING Emberwick ad module init");
            return null;
        }

        var appsflyer = ConfigController.Instance.GetConfig<AppsflyerConfig>();
        // Cleaned once and kept in locals, because the arrays are used twice: in the ID settings
        // and as the keys for BackoffSteps.
        string[] interstitials = RemoveDuplicates(Units.InterstitialAdIds),
            rewarded = RemoveDuplicates(Units.RewardedAdIds);
        var ids = new IdsSettings(
            RemoveDuplicates(Units.BannerAdIds),
            interstitials,
            rewarded,
            ToAmazonIds(Credentials.Amazon),
            Credentials.IronSource.AppId
        );
        // The two format blocks take their values by position and in the same order, so a swapped
        // pair of numbers would still compile. Only the rewarded block follows the FlexibleAd
        // setting; the interstitial block is always inflexible.
        var ad = new AdSettings(
            new(
                Ads.BootInterLoadDelay,
                Ads.InterValidationInterval,
                Ads.InterReqLimit,
                BackoffSteps(interstitials),
                [.. appsflyer.interstitialAdStartedN],
                isFlexible: false
            ),
            new(
                Ads.BootRewardLoadDelay,
                Ads.RewardValidationInterval,
                Ads.RewardReqLimit,
                BackoffSteps(rewarded),
                [.. appsflyer.rewardedAdEndedN],
                Ads.FlexibleAd
            ),
            Ads.AdLoadStrategy,
            BannerPosition.BottomCenter
        );
        LogAdUnits(ids, ad);
        return new(
            ServicesController.Instance.AppLaunchInitiatedTimestampUtc,
            ids,
            ad,
            new(
                skyloom.SDK,
                new EmberwickConsentProvider(consent.DoNotSellFlagProvider, consent.ConsentService),
                adNotStartedAdditionalParamsProvider: new AdNotStartedParamsProvider()
            ),
            new(
                skyloom.GetApiKey(),
                skyloom.CurrentSession,
                new Dictionary<string, string?> { ["segment"] = skyloom.SegmentName }
            ),
            ToDebugSettings(ServicesController.Instance.IsTestUser)
        );
    }

    /// <summary>Returns the services that the module needs from the game.</summary>
    public static AdModulePlatform BuildPlatform()
    {
        var network = AdNetwork.Instance;
        var host = ConfigController.GetEditorConfig<AdHostSettings>();
        var secrets = Credentials.Emberwick;
        // Changes the shared SDK object before it is handed over, so this method has a side effect
        // besides its result.
        network.Sdk.SdkKey = Credentials.Applovin.AppId;
        return new()
        {
            Network = network.Sdk,
            PreBids = network.PreBid,
            AdQuality = network.AdQuality,
            Analytics = AnalyticsController.Instance.Platforms,
            PackageName = LinkScheme.Name,
            IsCaptureAllowed = static () => UCConsentService.Instance.Platform.IsAllowed(AnalyticsService.Amplitude),
            CrashReporter = LogService.CrashReporter,
            ApiHost = $"https://{host.host}",
            PreviewHost = $"https://{host.previewHost}",
            PayloadKeySalt = secrets.PayloadKeySalt,
            LogScramblingKey = secrets.LogScramblingKey,
        };
    }

    /// <summary>
    /// A missing list becomes an empty array, so the callers need no null checks. For example, the
    /// IDs a, b, a become a, b.
    /// </summary>
    private static string[] RemoveDuplicates(string[]? adUnitIds) => [.. (adUnitIds ?? []).Distinct()];

    private static AmazonSdkIds ToAmazonIds(AmazonCredentials amazon) =>
        new(amazon.AppId, amazon.BannerAdId, amazon.InterstitialAdId, amazon.RewardedAdId);

    /// <summary>
    /// Needs distinct IDs, because ToDictionary throws on a repeated key. The collection is fetched
    /// once, when the method reference is created, and then asked for the steps of each ID.
    /// </summary>
    private static Dictionary<string, int[]> BackoffSteps(string[] adUnitIds) =>
        adUnitIds.ToDictionary(
            static id => id,
            ConfigController.Instance.GetConfig<AdUnitCollection>().GetBackoffSteps
        );

    /// <summary>
    /// A single flag controls everything here: test users get all four switches and detailed logs,
    /// while for other players the switches are off and only errors are logged.
    /// </summary>
    private static DebugSettings ToDebugSettings(bool isTestUser) =>
        new(
            isTestUser,
            isTestUser,
            isTestUser,
            isTestUser,
            adQualityLogLevel: isTestUser ? AdQualityLogLevel.VERBOSE : AdQualityLogLevel.ERROR,
            skyloomLogLevel: isTestUser ? LogLevel.Info : LogLevel.Error
        );

    /// <summary>Logs the ad units, but no keys or session data.</summary>
    private static void LogAdUnits(IdsSettings ids, AdSettings ad)
    {
        Log.Info($"[EmberwickAdModule] settings.BannerAdUnits: [{string.Join(", ", ids.BannerAdUnits!)}]");
        Log.Info($"[EmberwickAdModule] settings.AdLoadStrategy: {ad.AdLoadStrategy}");
        LogAdUnits("Interstitial", ids.InterstitialAdUnits!, ad.Interstitial!);
        LogAdUnits("Rewarded", ids.RewardedAdUnits!, ad.Rewarded!);
    }

    /// <summary>
    /// The retry steps are written as a map from ID to its list. For example, steps 2 and 4 for an
    /// ad unit a appear as {a: [2, 4]}. The null-forgiving operators rely on Build having filled
    /// all the collections.
    /// </summary>
    private static void LogAdUnits(string format, string[] adUnitIds, AdSettings.FormatSettings settings) =>
        Log.Info(
            $"[EmberwickAdModule] settings.{format}: [{string.Join(", ", adUnitIds)}], "
                + $"AdLoadingAfterInitializationDelayInSec: {settings.AdLoadingAfterInitializationDelayInSec}, AdRecacheTimeoutInSec: {settings.AdRecacheTimeoutInSec}, "
                + $"MaxConcurrentAdLoadingRequests: {settings.MaxConcurrentAdLoadingRequests}, AdLoadingRetryTimeoutsInSec: "
                + $"{{{string.Join(", ", settings.AdLoadingRetryTimeoutsInSec!.Select(static entry => $"{entry.Key}: [{string.Join(", ", entry.Value)}]"))}}}, "
                + $"AdWatchedToSendAdEndedEvent: [{string.Join(", ", settings.AdWatchedToSendAdEndedEvent!)}]"
        );
}
