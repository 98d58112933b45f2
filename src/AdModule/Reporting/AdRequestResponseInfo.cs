namespace EmberwickGames.Ads.Internal;

/// <summary>The result of loading a full-screen ad unit, for analytics.</summary>
/// <param name="Id">ID of the loaded ad; empty if the load failed.</param>
/// <param name="RequestDuration">Duration of the load in milliseconds.</param>
/// <param name="ReadyCount">Number of ready ads that can serve a request of this type.</param>
/// <param name="Retries">Number of failed loads before this one.</param>
/// <param name="Flow">
/// The value of "flow" in analytics: a constant in loading strategy v2.6, a <see cref="Pooling_v3_0.SourceType"/> in
/// v3.0.
/// </param>
/// <param name="WinState">
/// Whether the loaded ad has the highest revenue of all ready ads that can serve a request of its type; null if the
/// load failed.
/// </param>
/// <param name="BidFloor">
/// The bid floor as reported to analytics, which is a multiple of the real one; null if there was none.
/// </param>
/// <param name="FloorIndex">Attempt number of the last load with a bid floor, starting at 0; null in v2.6.</param>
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

/// <summary>Reports every load to the backend's analytics service.</summary>
internal sealed class AdRequestAnalytics(AdEventsCaptureSender capture, AdUnitRequestCounters requests)
{
    public void Send(AdRequestResponseInfo response)
    {
        var info = response.Result.AdInfo;
        var error = response.Result.ErrorInfo;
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
