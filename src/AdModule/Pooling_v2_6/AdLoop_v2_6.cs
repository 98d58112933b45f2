namespace EmberwickGames.Ads.Internal.Pooling_v2_6;

/// <summary>Keeps one ad unit loaded, according to the game's settings.</summary>
/// <param name="getBest">Returns the ad unit whose ad would be shown next for an ad type.</param>
internal sealed class AdLoop_v2_6(
    FullscreenTypeServices typeServices,
    string adUnitId,
    AdFormatLoadingConfig config,
    SemaphoreSlim loadSlots,
    AdLoopListeners listeners,
    Func<AdUnitType, FullscreenAdLoop?> getBest
) : FullscreenAdLoop(typeServices, adUnitId, adUnitId == config.PreBidAdUnitId, loadSlots, listeners)
{
    public const int Flow_v2_6 = 2;

    protected override int RecacheInterval => config.RecacheInterval;

    protected override string ShowEndedLogSource =>
        AdUnitType == AdUnitType.Interstitial
            ? "InterstitialAdLoop.OnInterstitialHiddenEvent"
            : "RewardedAdLoop.OnRewardedAdHiddenEvent";

    protected override int NextRetryDelay() =>
        AdFormatLoadingConfig.GetRetryDelay(config.GetRetryTimeouts(AdUnitId), Math.Max(0, Retries - 1));

    protected override AdRequestResponseInfo Complete(AdRequestResponseInfo response) =>
        response with
        {
            Flow = Flow_v2_6,
            WinState = response.Result.IsSuccess ? getBest(AdUnitType) == this : null,
        };
}
