namespace EmberwickGames.Ads.Internal;

/// <summary>A full-screen ad that is starting.</summary>
/// <param name="AdUnitType">Type of the loaded ad. It can differ from the requested type.</param>
/// <param name="CachedAdAge">Seconds since the ad was loaded.</param>
/// <param name="ReadyCount">Number of ads that were ready.</param>
/// <param name="AdValue">Expected revenue in US dollars.</param>
internal sealed record AdShowStartedInfo(
    AdUnitContext Context,
    Guid ShowId,
    AdUnitType AdUnitType,
    string AdUnitId,
    double CachedAdAge,
    int RetryCount,
    int ReadyCount,
    double AdValue
);

/// <summary>A full-screen ad that has ended.</summary>
/// <param name="Duration">Seconds for which the ad was shown.</param>
internal sealed record AdShowEndedInfo(
    AdShowStartedInfo Started,
    double CachedAdAge,
    double Duration,
    string ReviewCreativeId
);

/// <summary>Analytics for full-screen ads of one type.</summary>
/// <param name="cooldown">Provides the time of the next interstitial; null if it isn't reported.</param>
internal abstract class BigAdAnalytics(
    AdUnitType type,
    AnalyticsSenders senders,
    IAdInfoService infos,
    AdViewCounters views,
    AdAnalyticsSettings settings,
    BigAdEventsProvider events,
    ICooldownSettingsProvider? cooldown,
    params IUserPropertyCounter[] totals
) : AdAnalytics(type, senders, totals)
{
    private readonly AnalyticsSenders senders = senders;

    private string Name => $"{Type}".ToLowerInvariant();

    /// <param name="flow">How the ad was selected; null if it isn't reported.</param>
    public void SendStartedEvent(AdShowStartedInfo show, EventParameters? flow)
    {
        var parameters = new EventParameters { { "ad_placement", show.Context.Placement }, { "id", $"{show.ShowId}" } };
        AddGameParameters(parameters, show.Context, show.Context.AdStartedParameters);
        parameters.Add(Describe(show));
        parameters.Add("cached_ad_age", show.CachedAdAge);
        parameters.Add("retry_count", show.RetryCount);
        parameters.Add("rc", show.ReadyCount);
        parameters.Add("ad_value", show.AdValue);
        AddIsInterstitial(parameters, show);
        parameters.Add(flow);
        var shown = Count();
        parameters.Add("time_since_last_launch", senders.Counters.GetSecondsSinceLaunch());
        parameters.Add("ads_since_last_launch", shown);
        parameters.Add("ads_full_since_last_launch", senders.Counters.FullscreenTotal);
        if (cooldown?.Value.NextInterAllowed is { } next)
        {
            parameters.Add("t_nia", new DateTimeOffset(next, TimeSpan.Zero).ToUnixTimeSeconds());
        }

        Send("started", parameters);
    }

    public void SendEndedEvent(AdShowEndedInfo end)
    {
        SendMilestone();
        var show = end.Started;
        var parameters = new EventParameters
        {
            { "ad_placement", show.Context.Placement },
            { "ad_duration", end.Duration },
            { "id", $"{show.ShowId}" },
        };
        AddGameParameters(parameters, show.Context, show.Context.AdEndedParameters);
        if (Type == AdUnitType.Rewarded && show.Context.Type == Type)
        {
            parameters["is_reward_received"] = show.Context.IsRewardReceived;
        }

        parameters.Add(Describe(show));
        parameters.Add("cached_ad_age", end.CachedAdAge);
        parameters.Add("retry_count", show.RetryCount);
        parameters.Add("rc", events.GetReadyAdsCount(Type));
        parameters.Add("ad_value", show.AdValue);
        AddIsInterstitial(parameters, show);
        parameters.Add(EventParameters.Optional("ad_review_creative_id", end.ReviewCreativeId));
        Send("ended", parameters);
    }

    /// <summary>
    /// Adds the parameters that the game passed with its ad request, and overwrites existing ones. Does nothing if the
    /// game requested another ad type.
    /// </summary>
    private void AddGameParameters(
        EventParameters parameters,
        AdUnitContext context,
        IDictionary<string, object?>? gameParameters
    )
    {
        if (context.Type == Type && gameParameters != null)
        {
            foreach (var (key, value) in gameParameters)
            {
                parameters[key] = value;
            }
        }
    }

    private void AddIsInterstitial(EventParameters parameters, AdShowStartedInfo show)
    {
        if (Type == AdUnitType.Rewarded)
        {
            parameters.Add("is_interstitial", show.AdUnitType == AdUnitType.Interstitial);
        }
    }

    private EventParameters Describe(AdShowStartedInfo show) =>
        infos.Get(show.AdUnitType, show.AdUnitId) is not { } info
            ? []
            : new()
            {
                EventParameters.Optional("waterfall_mediated_network", info.WaterfallMediatedNetwork),
                EventParameters.Optional("waterfall_name", info.WaterfallName),
                EventParameters.Optional("waterfall_test_name", info.WaterfallTestName),
                EventParameters.Optional(
                    "waterfall_latency",
                    info.WaterfallLatency == 0 ? null : info.WaterfallLatency
                ),
                EventParameters.Optional("ad_creative_id", info.CreativeIdentifier),
                EventParameters.Optional("waterfall_adunit", info.WaterfallAdUnitId),
                EventParameters.Optional(
                    "waterfall_total_latency",
                    info.WaterfallFullLatency == 0 ? null : info.WaterfallFullLatency
                ),
                EventParameters.Optional("ad_type", info.AdTypeProperty),
                EventParameters.Optional("dsp_name", info.DspName),
            };

    private void SendMilestone()
    {
        var watched = views.GetViewedCount(Type);
        if (settings.IsMilestone(Type, watched))
        {
            var name = string.Create(CultureInfo.InvariantCulture, $"{Name}_ad_ended_{watched}");
            senders.AppsFlyer.SendEvent(name);
            senders.Firebase.LogEvent(name);
        }
    }

    private void Send(string what, EventParameters parameters)
    {
        senders.Amplitude.SendEvent($"{Name}_ad_{what}", parameters);
        senders.Telemetry.Send($"{Type} ad {what}", parameters);
    }
}
