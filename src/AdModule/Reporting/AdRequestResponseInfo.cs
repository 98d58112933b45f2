namespace EmberwickGames.Ads.Internal;

/// <summary>One load of a full-screen ad unit and what came of it.</summary>
/// <param name="Id">The advert; empty when none came.</param>
/// <param name="RequestDuration">In milliseconds.</param>
/// <param name="ReadyCount">The adverts of the kind that are ready now.</param>
/// <param name="Retries">The failures before.</param>
/// <param name="Flow">The number of what has chosen the ad unit.</param>
/// <param name="WinState">Whether the advert would be the next to be shown.</param>
/// <param name="BidFloor">What it had to pay, as the backend wants to read it.</param>
/// <param name="FloorIndex">Which of the bid floors that was.</param>
internal sealed record AdRequestResponseInfo(
    AdUnitType Type,
    AdRequestResult Result,
    Guid Id,
    long RequestDuration,
    int ReadyCount,
    int Retries,
    int Flow,
    bool? WinState,
    double? BidFloor = null,
    int? FloorIndex = null
);

/// <summary>Tells the backend's data hub of every load.</summary>
internal sealed class AdRequestAnalytics(AdEventsCaptureSender capture, AdUnitRequestCounters requests)
{
    public void Send(AdRequestResponseInfo response)
    {
        var (info, error) = (response.Result.AdInfo, response.Result.ErrorInfo);
        var waterfall = info?.WaterfallInfo ?? error?.WaterfallInfo;
        var latency = error?.LatencyMillis ?? waterfall?.LatencyMillis ?? 0;
        capture.SendEvent(
            response.Type == AdUnitType.Interstitial ? "interstitial_request_response" : "rewarded_request_response",
            new()
            {
                { "response_text", info != null ? "success" : $"{error?.Code}" },
                { "waterfall_adunit", response.Result.AdUnitId },
                { "waterfall_mediated_network", info?.NetworkName ?? "" },
                { "waterfall_name", waterfall?.Name ?? "" },
                { "waterfall_test_name", waterfall?.TestName ?? "" },
                { "rn", requests.GetTotal(response.Type) },
                { "arn", requests.GetCount(response.Result.AdUnitId, response.Type) },
                { "ra_time", response.RequestDuration },
                { "rc", response.ReadyCount },
                { "ad_creative_id", info?.CreativeIdentifier ?? "" },
                { "dsp_name", info?.DspName ?? "" },
                { "rtr_c", response.Retries },
                EventParameters.Optional("id", response.Id == default ? null : $"{response.Id}"),
                EventParameters.Optional("waterfall_latency", latency == 0 ? null : latency),
                EventParameters.Optional("ad_value", info is null or { Revenue: 0 } ? null : info.Revenue),
                EventParameters.Optional("error_text", error?.Message),
                { "flow", response.Flow },
                EventParameters.Optional("win_state", response.WinState),
                EventParameters.Optional("b_timer", response.BidFloor),
                EventParameters.Optional("cr", response.FloorIndex),
            }
        );
    }
}
