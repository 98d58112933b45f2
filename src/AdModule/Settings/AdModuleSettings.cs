using Skyloom;
using Skyloom.Joybay.Auth;
using SdkLogLevel = Skyloom.Logging.LogLevel;

namespace EmberwickGames.Ads;

/// <summary>
/// Startup configuration of the ad module. The settings types don't override ToString, so that API keys don't get into
/// logs.
/// </summary>
public sealed class AdModuleSettings(
    DateTime appLaunchInitiatedTimestamp,
    IdsSettings? ids,
    AdSettings? ad,
    ExternalServices? services,
    BackendSettings? backend,
    DebugSettings? debug = null
)
{
    /// <summary>Time (UTC) at which the game was started.</summary>
    public DateTime AppLaunchInitiatedTimestamp { get; } = appLaunchInitiatedTimestamp;

    public IdsSettings? Ids { get; } = ids;

    public AdSettings? Ad { get; } = ad;

    public ExternalServices? Services { get; } = services;

    public BackendSettings? Backend { get; } = backend;

    public DebugSettings Debug { get; } = debug ?? new();
}

/// <summary>IDs of the ad units and of the app at the ad services.</summary>
public sealed class IdsSettings(
    string[]? bannerAdUnits,
    string[]? interstitialAdUnits,
    string[]? rewardedAdUnits,
    AmazonSdkIds? amazon,
    string? ironSourceAdQualityApp
)
{
    public string[]? BannerAdUnits { get; } = bannerAdUnits;

    public string[]? InterstitialAdUnits { get; } = interstitialAdUnits;

    public string[]? RewardedAdUnits { get; } = rewardedAdUnits;

    public AmazonSdkIds? Amazon { get; } = amazon;

    /// <summary>API key of the ad quality service. Without it, the quality of ads isn't monitored.</summary>
    public string? IronSourceAdQualityApp { get; } = ironSourceAdQualityApp;
}

public sealed class AmazonSdkIds(
    string? appId,
    string? bannerSlotId,
    string? interstitialSlotId,
    string? rewardedSlotId
)
{
    public string? AppId { get; } = appId;

    public string? BannerSlotId { get; } = bannerSlotId;

    public string? InterstitialSlotId { get; } = interstitialSlotId;

    public string? RewardedSlotId { get; } = rewardedSlotId;
}

/// <summary>How ads are loaded, unless the backend specifies something else.</summary>
public sealed class AdSettings(
    AdSettings.FormatSettings? interstitial,
    AdSettings.FormatSettings? rewarded,
    int adLoadStrategy = AdSettings.DefaultAdLoadStrategy,
    BannerPosition bannerPosition = AdSettings.DefaultBannerPosition,
    float[]? cumulativeAdRevenueThresholds = null
)
{
    public const int DefaultAdLoadStrategy = (int)AdUnitLoadStrategy.Pooling_v2_6;
    public const BannerPosition DefaultBannerPosition = BannerPosition.TopCenter;

    public BannerPosition BannerPosition { get; } = bannerPosition;

    /// <summary>The number of an <see cref="AdUnitLoadStrategy"/>. Any other number selects the default.</summary>
    public int AdLoadStrategy { get; } = adLoadStrategy;

    public FormatSettings? Interstitial { get; } = interstitial;

    public FormatSettings? Rewarded { get; } = rewarded;

    /// <summary>Amounts of accumulated ad revenue, in US dollars, at which an additional event is reported.</summary>
    public float[]? CumulativeAdRevenueThresholds { get; } = cumulativeAdRevenueThresholds;

    /// <param name="adLoadingRetryTimeoutsInSec">Seconds to wait after each failed load, by ad unit.</param>
    /// <param name="adWatchedToSendAdEndedEvent">Numbers of watched ads that trigger an additional event.</param>
    /// <param name="isFlexible">
    /// Whether an interstitial may replace a rewarded ad. The value for interstitials only affects analytics.
    /// </param>
    public sealed class FormatSettings(
        int adLoadingAfterInitializationDelayInSec,
        int adRecacheTimeoutInSec,
        int maxConcurrentAdLoadingRequests,
        IReadOnlyDictionary<string, int[]>? adLoadingRetryTimeoutsInSec,
        int[]? adWatchedToSendAdEndedEvent,
        bool isFlexible
    )
    {
        public int AdLoadingAfterInitializationDelayInSec { get; } = adLoadingAfterInitializationDelayInSec;

        public int AdRecacheTimeoutInSec { get; } = adRecacheTimeoutInSec;

        public int MaxConcurrentAdLoadingRequests { get; } = maxConcurrentAdLoadingRequests;

        public bool IsFlexible { get; } = isFlexible;

        public IReadOnlyDictionary<string, int[]>? AdLoadingRetryTimeoutsInSec { get; } = adLoadingRetryTimeoutsInSec;

        public int[]? AdWatchedToSendAdEndedEvent { get; } = adWatchedToSendAdEndedEvent;
    }
}

/// <summary>Access to the module's own backend.</summary>
/// <param name="userContext">Properties of the player for the backend, such as the segment.</param>
/// <param name="telemetryUrl">Address of the telemetry service; null disables telemetry.</param>
public sealed class BackendSettings(
    string? apiKey,
    Session? currentSkyloomSession,
    IReadOnlyDictionary<string, string?>? userContext,
    string? telemetryUrl = null
)
{
    public string? ApiKey { get; } = apiKey;

    public Session? CurrentSkyloomSession { get; } = currentSkyloomSession;

    public IReadOnlyDictionary<string, string?>? UserContext { get; } = userContext;

    public string? TelemetryUrl { get; } = telemetryUrl;

    public string UserId => CurrentSkyloomSession?.User.UserUid ?? "";
}

public sealed class DebugSettings(
    bool isApplovinVerboseLogsEnabled = false,
    bool isApplovinCreativeDebuggerEnabled = false,
    bool isAmazonLogsEnabled = false,
    bool isAmazonTestModeEnabled = false,
    bool isAmplitudeLogsForModuleEnabled = false,
    AdQualityLogLevel adQualityLogLevel = AdQualityLogLevel.NONE,
    SdkLogLevel skyloomLogLevel = SdkLogLevel.None,
    string? logsDecryptionKey = null,
    bool isSkyloomPreviewEnvironment = false
)
{
    public bool IsApplovinVerboseLogsEnabled { get; } = isApplovinVerboseLogsEnabled;

    public bool IsApplovinCreativeDebuggerEnabled { get; } = isApplovinCreativeDebuggerEnabled;

    public bool IsAmazonLogsEnabled { get; } = isAmazonLogsEnabled;

    public bool IsAmazonTestModeEnabled { get; } = isAmazonTestModeEnabled;

    public bool IsAmplitudeLogsForModuleEnabled { get; } = isAmplitudeLogsForModuleEnabled;

    public AdQualityLogLevel AdQualityLogLevel { get; } = adQualityLogLevel;

    public SdkLogLevel SkyloomLogLevel { get; } = skyloomLogLevel;

    public string? LogsDecryptionKey { get; } = logsDecryptionKey;

    public bool IsSkyloomPreviewEnvironment { get; } = isSkyloomPreviewEnvironment;
}

/// <summary>Services that the game provides for the module.</summary>
public sealed class ExternalServices(
    ISkyloomSdk? skyloomSdk,
    IConsentProvider? consentProvider,
    ITelemetryEventAdditionalInfoProvider? telemetryEventAdditionalInfoProvider = null,
    ISessionUpdatedEventProvider? backendSessionUpdatedEventProvider = null,
    IAdNotStartedAdditionalParamsProvider? adNotStartedAdditionalParamsProvider = null
)
{
    public ISkyloomSdk? SkyloomSdk { get; } = skyloomSdk;

    public IConsentProvider? ConsentProvider { get; } = consentProvider;

    public ITelemetryEventAdditionalInfoProvider? TelemetryEventAdditionalInfoProvider { get; } =
        telemetryEventAdditionalInfoProvider;

    public ISessionUpdatedEventProvider? BackendSessionUpdatedEventProvider { get; } =
        backendSessionUpdatedEventProvider;

    public IAdNotStartedAdditionalParamsProvider? AdNotStartedAdditionalParamsProvider { get; } =
        adNotStartedAdditionalParamsProvider;
}
