/*
 * Turns data about started, ended, failed and paid ads into analytics events. Most event classes
 * give their base class a function that builds the parameters, and override how the name is formed
 * or how the data is handed to Numbers. Start and end events share the fields and common
 * parameters of one base record, while failures and impressions have records of their own. The
 * start event also updates user properties with the player's ad totals, and the end event triggers
 * the milestone events that depend on them.
 */
using static Vex.Numbers.GameEventsData;

namespace Lexora.Analytics;

/// <summary>Parameters that all events about a shown ad have in common.</summary>
public abstract record ShownAdEventData
{
    /// <summary>The requested ad format.</summary>
    public AdType adType;

    /// <summary>Whether the shown ad is an interstitial. Interstitials can replace rewarded ads.</summary>
    public bool isInterstitial;

    public string? adUnitId;
    public string? adPlacement;
    public string levelId = "";
    public string levelStartId = "";
    public int level;
    public string levelType = "";
    public string gridSize = "";
    public string? waterfallMediatedNetwork;
    public string? waterfallName;
    public string? waterfallTestName;
    public string? waterfallAdUnit;

    /// <summary>Latency of the whole waterfall in milliseconds.</summary>
    public int waterfallTotalLatency;

    /// <summary>Time that it took to load the shown ad, in milliseconds.</summary>
    public int waterfallLatency;

    /// <summary>
    /// The start event sends a null as it is; the end event replaces it with an empty string.
    /// </summary>
    public string? adCreativeId;
    public float adValue;
    public string? dspName;
    public int retryCount;
    /// <summary>
    /// Sent under the short name "rc".
    /// </summary>
    public int readyCount;

    /// <summary>
    /// Read when the record is created, not when the event is sent. A copy made with a "with"
    /// expression keeps the old value.
    /// </summary>
    public int freeMemory = FreeMemoryTracker.FreeMemory;

    /// <summary>
    /// Builds a new set on every read. A parameter added here reaches both the start and the end
    /// event. Fields missing here, such as levelType and gridSize, are listed by both events
    /// themselves, so a new field of that kind must be added in two places.
    /// </summary>
    internal EventParameters Parameters =>
        new()
        {
            { "ad_unit_id", adUnitId },
            { "ad_placement", adPlacement },
            { "level_id", levelId },
            { "level_start_id", levelStartId },
            { "level", level },
            { "waterfall_mediated_network", waterfallMediatedNetwork },
            { "waterfall_name", waterfallName },
            { "waterfall_test_name", waterfallTestName },
        };
}

public sealed record AdStartedEventData : ShownAdEventData
{
    /// <summary>
    /// Whether the ad backend, not the game's settings, determined the cooldown before this interstitial.
    /// </summary>
    public bool cdAppUsed;
}

/// <summary>An ad was shown.</summary>
public sealed class AdStartedAnalyticsEvent()
    : AnalyticsEvent<AdStartedEventData>(data =>
        new()
        {
            data.Parameters,
            { "ad_creative_id", data.adCreativeId },
            { "waterfall_total_latency", data.waterfallTotalLatency },
            { "waterfall_latency", data.waterfallLatency },
            { "ad_value", data.adValue },
            { "dsp_name", data.dspName },
            { "is_interstitial", data.isInterstitial },
            { "retry_count", data.retryCount },
            { "rc", data.readyCount },
            { "waterfall_ad_unit", data.waterfallAdUnit },
            { "level_type", data.levelType },
            { "cd_app_used", data.cdAppUsed },
            { "grid_size", data.gridSize },
            { "free_memory", data.freeMemory },
        }
    )
{
    // The prefix is the requested format. An interstitial that replaces a rewarded ad therefore
    // gets the rewarded name, and is_interstitial is what tells it apart.
    protected override string NameFor(AdStartedEventData data) => $"{data.adType.ToAnalyticsString()}_{eventName}";

    // AdShowEventData is passed without values, so the details of the ad travel in the parameters
    // alone.
    protected override void Send(string name, AdStartedEventData data, EventParameters? parameters) =>
        Numbers.SendAdStartEvent(name, services, new AdShowEventData(), parameters);

    // Sends the saved count plus one, which includes the ad that has just started: with 4 saved,
    // the property becomes 5. The end event uses the saved count unchanged, so the two depend on
    // when that counter is raised. Other formats change no property.
    protected override void OnSent(AdStartedEventData data)
    {
        if (data.adType == AdType.Rewarded)
        {
            Numbers.SendUserProperty(UserPropertyKeys.AdRewardedTotal, SaveManager.RewardedAdCount + 1);
        }
        else if (data.adType == AdType.Interstitial)
        {
            Numbers.SendUserProperty(UserPropertyKeys.AdInterstitialTotal, SaveManager.InterstitialAdCount + 1);
        }
    }
}

/// <summary>
/// PendingReward also holds a record of this type, for an ad whose end hasn't been reported yet. A
/// change to the fields affects that reward too.
/// </summary>
public sealed record AdEndedEventData : ShownAdEventData
{
    /// <summary>Seconds from the request to show the ad until it was closed.</summary>
    public long adDuration;

    public string? reason;
    public string? adReviewCreativeId;
}

/// <summary>An ad was closed.</summary>
public sealed class AdEndedAnalyticsEvent()
    : AnalyticsEvent<AdEndedEventData>(data =>
        new()
        {
            data.Parameters,
            { "waterfall_total_latency", data.waterfallTotalLatency },
            { "waterfall_latency", data.waterfallLatency },
            { "ad_value", data.adValue },
            { "is_interstitial", data.isInterstitial },
            { "dsp_name", data.dspName },
            { "ad_duration", data.adDuration },
            { "reason", data.reason },
            { "ad_creative_id", data.adCreativeId ?? "" },
            { "ad_review_creative_id", data.adReviewCreativeId ?? "" },
            { "retry_count", data.retryCount },
            { "rc", data.readyCount },
            { "waterfall_ad_unit", data.waterfallAdUnit },
            { "level_type", data.levelType },
            { "grid_size", data.gridSize },
            { "free_memory", data.freeMemory },
        }
    )
{
    protected override string NameFor(AdEndedEventData data) => $"{data.adType.ToAnalyticsString()}_{eventName}";

    // IsDisplayed is fixed to true, because this event is for ads that were on screen. Ads that
    // couldn't be shown go through AdStartFailedAnalyticsEvent.
    protected override void Send(string name, AdEndedEventData data, EventParameters? parameters) =>
        Numbers.SendAdEndEvent(name, services, new AdCloseEventData(IsDisplayed: true), parameters);

    // Chooses the milestone by requested format, so an interstitial that replaced a rewarded ad
    // triggers the rewarded one. Other formats trigger none.
    protected override void OnSent(AdEndedEventData data)
    {
        if (data.adType == AdType.Interstitial)
        {
            AnalyticsHelpers.Send<InterstitialAdEndedNAnalyticsEvent, int>(static () =>
                SaveManager.InterstitialAdCount
            );
        }
        else if (data.adType == AdType.Rewarded)
        {
            AnalyticsHelpers.Send<RewardedAdEndedNAnalyticsEvent, int>(static () => SaveManager.RewardedAdCount);
        }
    }
}

/// <summary>The player has seen a certain number of interstitials.</summary>
public sealed class InterstitialAdEndedNAnalyticsEvent()
    : MilestoneAnalyticsEvent("Ad count {0} is not in configs list {1}", static config =>
        config.interstitialAdStartedN
    );

/// <summary>The player has watched a certain number of rewarded ads.</summary>
public sealed class RewardedAdEndedNAnalyticsEvent()
    : MilestoneAnalyticsEvent("Ad count {0} is not in configs list {1}", static config => config.rewardedAdEndedN);

/// <summary>
/// Doesn't derive from ShownAdEventData, so parameters added there don't appear in this event. The
/// cooldown is sent twice, as ad_cooldown and as inter_timeout_time_left, and a change to its
/// meaning affects both.
/// </summary>
public sealed record AdStartFailedEventData
{
    public AdType adType { get; init; }

    /// <inheritdoc cref="ShownAdEventData.isInterstitial"/>
    public bool isInterstitial { get; init; }

    public string adUnitId { get; init; } = "";

    /// <summary>Seconds until the next interstitial can be shown.</summary>
    public float adCooldown { get; init; }

    public bool isDownloaded { get; init; }
    public int errorCode { get; init; }
    public string? errorMessage { get; init; }
    /// <summary>
    /// Sent as an empty string when not set, unlike the nullable texts around it.
    /// </summary>
    public string mediatedNetworkErrorCode { get; init; } = "";
    public string? adLoadFailureInfo { get; init; }
    public string? adWaterfallInfo { get; init; }

    /// <summary>Latency of the whole waterfall in milliseconds.</summary>
    public long waterfallLatency { get; init; }

    public int timeFromSessionStart { get; init; }
    public string? adPlacement { get; init; }
    public int retryCount { get; init; }
    public int readyCount { get; init; }
    public string? waterfallAdUnit { get; init; }
    public int freeMemory { get; init; } = FreeMemoryTracker.FreeMemory;
    public string levelType { get; init; } = "";
}

/// <summary>An ad couldn't be shown.</summary>
public sealed class AdStartFailedAnalyticsEvent()
    : AnalyticsEvent<AdStartFailedEventData>(data =>
        new()
        {
            { "ad_unit_id", data.adUnitId },
            { "ad_cooldown", data.adCooldown },
            { "is_downloaded", data.isDownloaded },
            { "error_code", data.errorCode },
            { "error_message", Truncate(data.errorMessage) },
            { "mediated_network_error_code", data.mediatedNetworkErrorCode },
            { "ad_load_failure_info", data.adLoadFailureInfo },
            { "ad_waterfall_info", data.adWaterfallInfo },
            { "waterfall_latency", data.waterfallLatency },
            { "time_from_session_start", data.timeFromSessionStart },
            { "inter_timeout_time_left", data.adCooldown },
            { "ad_placement", data.adPlacement },
            { "is_interstitial", data.isInterstitial },
            { "retry_count", data.retryCount },
            { "rc", data.readyCount },
            { "waterfall_ad_unit", data.waterfallAdUnit },
            { "free_memory", data.freeMemory },
            { "level_type", data.levelType },
        }
    )
{
    // The longest message that is sent unchanged. A text of 100 characters passes as it is; one of
    // 101 is shortened with a limit of 99.
    private const int MaxMessageLength = 100;

    protected override string NameFor(AdStartFailedEventData data) => $"{data.adType.ToAnalyticsString()}_{eventName}";

    // Null and empty messages become "Unknown Error", so the parameter always has a text. The call
    // on the message itself goes to a string extension, not back into this method.
    private static string Truncate(string? message) =>
        message switch
        {
            null or "" => "Unknown Error",
            { Length: > MaxMessageLength } => message.Truncate(MaxMessageLength - 1),
            _ => message,
        };
}

/// <summary>
/// Here the format is plain text, not an AdType value as in the other records. Only the amount and
/// the currency are required to be non-null.
/// </summary>
public sealed record AdImpressionEventData(
    double amount,
    string currency,
    string? adNetwork,
    string? adUnit,
    string? adType,
    string? placement
);

/// <summary>An ad has earned revenue.</summary>
public sealed class AdImpressionAnalyticsEvent : AnalyticsEvent<AdImpressionEventData>
{
    /// <summary>
    /// The values travel in AdRevenuePaidEventData, and the parameters argument isn't passed on.
    /// Several neighboring arguments are strings, so swapping two of them would still compile; keep
    /// the order the same as in the record. NameFor isn't overridden here, so this class puts no ad
    /// format in front of the name.
    /// </summary>
    protected override void Send(string name, AdImpressionEventData data, EventParameters? parameters) =>
        Numbers.SendAdImpressionEvent(
            name,
            services,
            new AdRevenuePaidEventData(
                data.amount,
                data.currency,
                data.adNetwork,
                data.adUnit,
                data.adType,
                data.placement
            )
        );
}
