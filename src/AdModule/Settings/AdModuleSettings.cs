using Skyloom;
using Skyloom.Joybay.Auth;
using SdkLogLevel = Skyloom.Logging.LogLevel;

namespace EmberwickGames.Ads;

/// <summary>All that the module has to know at its start. None of these has a text form: there are keys in them.</summary>
public sealed class AdModuleSettings(
    DateTime appLaunchInitiatedTimestamp,
    IdsSettings? ids,
    AdSettings? ad,
    ExternalServices? services,
    BackendSettings? backend,
    DebugSettings? debug = null
)
{
    public DateTime AppLaunchInitiatedTimestamp { get; } = appLaunchInitiatedTimestamp;

    public IdsSettings? Ids { get; } = ids;

    public AdSettings? Ad { get; } = ad;

    public ExternalServices? Services { get; } = services;

    public BackendSettings? Backend { get; } = backend;

    public DebugSettings Debug { get; } = debug ?? new();
}

/// <summary>The names of ad units and programs at the advertising services.</summary>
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

    /// <summary>A key: without one, nobody watches over the quality of adverts.</summary>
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

/// <summary>How adverts are loaded as long as the backend doesn't say otherwise.</summary>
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

    /// <summary>The number of an <see cref="AdUnitLoadStrategy"/>; any other leaves it at the default.</summary>
    public int AdLoadStrategy { get; } = adLoadStrategy;

    public FormatSettings? Interstitial { get; } = interstitial;

    public FormatSettings? Rewarded { get; } = rewarded;

    /// <summary>Sums of revenue that are an event of their own.</summary>
    public float[]? CumulativeAdRevenueThresholds { get; } = cumulativeAdRevenueThresholds;

    /// <param name="adLoadingRetryTimeoutsInSec">By ad unit, the waits after each further failure.</param>
    /// <param name="adWatchedToSendAdEndedEvent">The numbers of watched adverts that are an event of their own.</param>
    /// <param name="isFlexible">Whether the other full-screen kind may serve this one's wishes.</param>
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

/// <summary>Who reaches the module's own backend.</summary>
/// <param name="userContext">What the backend is to know of the player, such as the segment.</param>
/// <param name="telemetryUrl">Without one there is no telemetry.</param>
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

/// <summary>What the game does for the module.</summary>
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
