namespace EmberwickGames.Ads.Internal;

/// <summary>
/// Reports full-screen ads that were requested but not shown, with the load errors that preceded the request.
/// </summary>
/// <param name="unit">The ad unit from which the game requests ads.</param>
/// <param name="flow">Returns analytics parameters that describe how the last ad was selected.</param>
internal abstract class AdNotStartedAnalytics(
    AdUnitType type,
    AnalyticsSenders senders,
    BigAdEventsProvider events,
    IBigAdUnit unit,
    Func<EventParameters?> flow
) : IAdModuleService
{
    public const string NotAvailable = "not_available";
    public const string NotShown = "not_shown";

    /// <summary>Load errors since an ad was last ready.</summary>
    private readonly List<MediationErrorCode> errors = [];

    private IAdNotStartedAdditionalParamsProvider? game;
    private bool countsOtherType;

    public void Start(AdModuleSettings settings)
    {
        game = settings.Services!.AdNotStartedAdditionalParamsProvider;
        countsOtherType = (
            type == AdUnitType.Interstitial ? settings.Ad!.Interstitial : settings.Ad!.Rewarded
        )!.IsFlexible;
        events.AdNotLoaded += OnAdNotLoaded;
        events.AdStateChanged += OnAdStateChanged;
        events.AdNotStarted += OnAdNotStarted;
    }

    public void Stop()
    {
        events.AdNotLoaded -= OnAdNotLoaded;
        events.AdStateChanged -= OnAdStateChanged;
        events.AdNotStarted -= OnAdNotStarted;
    }

    private static MediationErrorCode GetErrorCode(CustomErrorAdInfo? error) =>
        error?.ErrorInfo?.Code ?? MediationErrorCode.Unspecified;

    private static EventParameters Count(IEnumerable<MediationErrorCode> codes) =>
        new(
            codes
                .GroupBy(static code => code)
                .Select(static group => KeyValuePair.Create($"error_code {group.Key}", (object?)group.Count()))
        );

    private static EventParameters Describe(MediationErrorInfo? error) =>
        error == null
            ? []
            : new()
            {
                { "error_message", error.Message },
                { "mediated_network_error_code", error.MediatedNetworkErrorCode },
                { "ad_load_failure_info", error.AdLoadFailureInfo },
                EventParameters.Optional(
                    "ad_waterfall_info",
                    error.WaterfallInfo == null ? null : $"{error.WaterfallInfo}"
                ),
                { "latency", error.LatencyMillis },
            };

    private void OnAdNotLoaded(AdUnitType failed, CustomErrorAdInfo error)
    {
        if (failed == type || countsOtherType)
        {
            errors.Add(GetErrorCode(error));
        }
    }

    private void OnAdStateChanged(AdUnitType changed, bool isReady)
    {
        // Changes are only reported for rewarded ads, so check interstitials whenever one is reported.
        if (changed == type ? isReady : unit.IsReady)
        {
            errors.Clear();
        }
    }

    private void OnAdNotStarted(AdUnitType requested, AdNotStartedInfo info)
    {
        if (requested != type)
        {
            return;
        }

        var parameters = new EventParameters
        {
            { "reason", info.Reason },
            info.Reason == NotShown ? Count([GetErrorCode(info.CustomErrorAdInfo)]) : Count(errors),
            info.Reason == NotShown ? Describe(info.CustomErrorAdInfo?.ErrorInfo) : [],
            EventParameters.Optional("id", info.AdGuid == default ? null : $"{info.AdGuid}"),
            { "ad_placement", info.Placement },
            { "is_downloaded", unit.IsReady },
            { "time_from_session_start", (float)Clock.Real },
        };
        var known = parameters.Select(static parameter => parameter.Key).ToHashSet();
        parameters.Add(game?.GetAdditionalParams(type, info).Where(parameter => !known.Contains(parameter.Key)));
        parameters.Add(flow());
        var name = $"{type}".ToLowerInvariant() + "_ad_not_started";
        senders.Amplitude.SendEvent(name, parameters);
        senders.Capture.SendEvent(name, parameters);
    }
}
