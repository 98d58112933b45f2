/*
 * Runs the bid step that comes before an ad load. The base class checks the setup, turns the
 * callback-based bid request into an awaitable one and stores the outcome, bid or error, as a
 * local extra parameter of the ad unit. The subclasses supply the format and size of the request
 * and choose the ad network API that receives the parameter. SlotId has to be set before the first
 * load, and LoadAdAsync has to complete before the ad itself is loaded, or the ad network wouldn't
 * have the parameter in time.
 */
namespace EmberwickGames.Ads.Internal;

/// <summary>
/// Requests a bid from the bidding partner before an ad of one type is loaded, and passes it to the ad network.
/// </summary>
/// <param name="strategy">The active loading strategy, which determines the wording of error messages.</param>
/// <param name="request">Name of the operation in error messages of strategy v2.6.</param>
/// <param name="asksOnce">Whether only the first load of a session requests a bid.</param>
internal abstract class AmazonAdLoaderProxy(
    IPreBidSdk preBids,
    IAdModuleLogger logger,
    AdUnitLoadStrategyProvider strategy,
    AdUnitType type,
    string request,
    bool asksOnce
)
{
    private const string Network = "MAX";

    /// <summary>
    /// Shared by all ad units that use this loader, and never reset.
    /// </summary>
    private bool hasRequestedBid;

    public string SlotId { get; set; } = "";

    /// <summary>
    /// Requests a bid and passes it to the ad network. Never throws, because the ad can also be loaded without a bid.
    /// </summary>
    /// <returns>False if a bid was needed but couldn't be obtained.</returns>
    public async Task<bool> LoadAdAsync(string adUnitId)
    {
        // Checked before the single request is used up, so a load that comes too early doesn't
        // cost the session its bid.
        if (!preBids.IsInitialized || SlotId.Length == 0)
        {
            var (message, cause) = DescribeMissingSetup(adUnitId);
            // The exception is only logged, not thrown, so the caller can go on to load the ad.
            logger.LogFailure(message, new InvalidOperationException(cause));
            return false;
        }

        // True means that no further bid was needed. The parameter set by the first load isn't
        // touched.
        if (asksOnce && hasRequestedBid)
        {
            return true;
        }

        // Set before the await, so that an overlapping load doesn't send a second request. A
        // failed request counts too: with asksOnce, the first load returns false and the next one
        // true.
        hasRequestedBid = true;
        try
        {
            // Code after the await doesn't run inside the partner's callback. The result is an
            // object because it holds either a response or an error, and TrySetResult ignores a
            // second callback instead of throwing.
            var completion = new TaskCompletionSource<object>(TaskCreationOptions.RunContinuationsAsynchronously);
            preBids.Request(
                Request(SlotId, Network),
                response => completion.TrySetResult(response),
                error => completion.TrySetResult(error)
            );
            var bid = await completion.Task;
            // Errors are passed on as well, under their own key.
            SetLocalExtra(adUnitId, bid is PreBidError ? "amazon_ad_error" : "amazon_ad_response", bid);
            return bid is not PreBidError;
        }
        catch (Exception exception)
        {
            logger.LogFailure(
                $"[AmazonAdLoaderProxy.LoadAdAsync] [{type}] AdUnitId: {adUnitId} SlotId: {SlotId}",
                exception
            );
            return false;
        }
    }

    /// <summary>
    /// Called inside the try block of LoadAdAsync, so an exception here is logged and counts as a
    /// missing bid.
    /// </summary>
    protected abstract PreBidRequest Request(string slotId, string network);

    protected abstract void SetLocalExtra(string adUnitId, string key, object bid);

    /// <summary>
    /// Called only if the setup is incomplete, so an initialized SDK implies an empty slot. If both
    /// are missing, only the SDK is reported. Example: strategy v2.6 without the SDK gives
    /// "[AmazonSDKManager.LoadRewardedAd] [Rewarded] SDK not initialized" for rewarded ads.
    /// </summary>
    private (string Message, string Cause) DescribeMissingSetup(string adUnitId)
    {
        var skipping = $"Skipping Amazon {$"{type}".ToLowerInvariant()} ad request.";
        return (strategy.Current, preBids.IsInitialized) switch
        {
            (AdUnitLoadStrategy.Pooling_v2_6, false) => (
                $"[AmazonSDKManager.{request}] [{type}] SDK not initialized",
                $"Amazon SDK is not initialized. {skipping}"
            ),
            (AdUnitLoadStrategy.Pooling_v2_6, true) => (
                $"[AmazonSDKManager.{request}] [{type}] {type}SlotId is empty",
                $"{type}SlotId is null or empty. {skipping}"
            ),
            (_, false) => (
                $"[AmazonAdLoaderProxy.LoadAdAsync] [{type}] AdUnitId: {adUnitId} SlotId: {SlotId}",
                "Amazon SDK is not initialized"
            ),
            (_, true) => (
                $"[AmazonAdLoaderProxy.LoadAdAsync] [{type}] AdUnitId: {adUnitId} SlotId is empty",
                "SlotId is null or empty. Amazon SDK may not be initialized"
            ),
        };
    }
}

/// <summary>
/// Requests a new bid for each load, unlike the loaders for full-screen ads.
/// </summary>
internal sealed class AmazonBannerAdLoader(
    IPreBidSdk preBids,
    IMediationSdk network,
    IAdModuleLogger logger,
    AdUnitLoadStrategyProvider strategy
) : AmazonAdLoaderProxy(preBids, logger, strategy, AdUnitType.Banner, "LoadBannerAd", asksOnce: false)
{
    protected override PreBidRequest Request(string slotId, string adNetwork) =>
        network.IsTablet
            ? new(PreBidFormat.Banner, slotId, adNetwork, 728, 90)
            : new(PreBidFormat.Banner, slotId, adNetwork, 320, 50);

    protected override void SetLocalExtra(string adUnitId, string key, object bid) =>
        network.Banners.SetLocalExtraParameter(adUnitId, key, bid);
}

/// <summary>
/// With several ad units, only the one that loads first gets a bid.
/// </summary>
internal sealed class AmazonInterstitialAdLoader(
    IPreBidSdk preBids,
    IMediationSdk network,
    IAdModuleLogger logger,
    AdUnitLoadStrategyProvider strategy
) : AmazonAdLoaderProxy(preBids, logger, strategy, AdUnitType.Interstitial, "LoadStaticInterstitialAd", asksOnce: true)
{
    protected override PreBidRequest Request(string slotId, string adNetwork) =>
        new(PreBidFormat.Interstitial, slotId, adNetwork);

    protected override void SetLocalExtra(string adUnitId, string key, object bid) =>
        network.Interstitials.SetLocalExtraParameter(adUnitId, key, bid);
}

internal sealed class AmazonVideoAdLoader(
    IPreBidSdk preBids,
    IMediationSdk network,
    IAdModuleLogger logger,
    AdUnitLoadStrategyProvider strategy
) : AmazonAdLoaderProxy(preBids, logger, strategy, AdUnitType.Rewarded, "LoadRewardedAd", asksOnce: true)
{
    protected override PreBidRequest Request(string slotId, string adNetwork) =>
        new(PreBidFormat.Video, slotId, adNetwork, 320, 480);

    /// <summary>
    /// Has to use the API of the same ad type that loads the ad unit.
    /// </summary>
    protected override void SetLocalExtra(string adUnitId, string key, object bid) =>
        network.RewardedAds.SetLocalExtraParameter(adUnitId, key, bid);
}
