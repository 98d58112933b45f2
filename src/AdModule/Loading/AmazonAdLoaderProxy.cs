namespace EmberwickGames.Ads.Internal;

/// <summary>Asks the partner for an offer before an advert of one kind is loaded, and hands the answer to the network.</summary>
/// <param name="asksOnce">Only the first load of a run gets an offer.</param>
internal abstract class AmazonAdLoaderProxy(IPreBidSdk preBids, IAdModuleLogger logger, AdUnitType type, bool asksOnce)
{
    private const string Network = "MAX";

    private bool hasAsked;

    public string SlotId { get; set; } = "";

    /// <summary>Ends when the answer is known, and never fails: an advert is loaded with an offer or without.</summary>
    /// <returns>False when there was none although one was due.</returns>
    public async Task<bool> LoadAdAsync(string adUnitId)
    {
        try
        {
            if (!preBids.IsInitialized)
            {
                throw new InvalidOperationException("Amazon SDK is not initialized");
            }

            if (SlotId.Length == 0)
            {
                throw new InvalidOperationException("SlotId is null or empty. Amazon SDK may not be initialized");
            }

            if (asksOnce && hasAsked)
            {
                return true;
            }

            hasAsked = true;
            var answer = new TaskCompletionSource<object>(TaskCreationOptions.RunContinuationsAsynchronously);
            preBids.Request(Request(SlotId, Network), response => answer.TrySetResult(response), error => answer.TrySetResult(error));
            var offer = await answer.Task;
            SetLocalExtra(adUnitId, offer is PreBidError ? "amazon_ad_error" : "amazon_ad_response", offer);
            return offer is not PreBidError;
        }
        catch (Exception exception)
        {
            logger.LogFailure($"[AmazonAdLoaderProxy.LoadAdAsync] [{type}] AdUnitId: {adUnitId} SlotId: {SlotId}", exception);
            return false;
        }
    }

    protected abstract PreBidRequest Request(string slotId, string network);

    protected abstract void SetLocalExtra(string adUnitId, string key, object offer);
}

internal sealed class AmazonBannerAdLoader(IPreBidSdk preBids, IMediationSdk network, IAdModuleLogger logger)
    : AmazonAdLoaderProxy(preBids, logger, AdUnitType.Banner, asksOnce: false)
{
    protected override PreBidRequest Request(string slotId, string adNetwork) => network.IsTablet
        ? new(PreBidFormat.Banner, slotId, adNetwork, 728, 90)
        : new(PreBidFormat.Banner, slotId, adNetwork, 320, 50);

    protected override void SetLocalExtra(string adUnitId, string key, object offer) => network.Banners.SetLocalExtraParameter(adUnitId, key, offer);
}

internal sealed class AmazonInterstitialAdLoader(IPreBidSdk preBids, IMediationSdk network, IAdModuleLogger logger)
    : AmazonAdLoaderProxy(preBids, logger, AdUnitType.Interstitial, asksOnce: true)
{
    protected override PreBidRequest Request(string slotId, string adNetwork) => new(PreBidFormat.Interstitial, slotId, adNetwork);

    protected override void SetLocalExtra(string adUnitId, string key, object offer) => network.Interstitials.SetLocalExtraParameter(adUnitId, key, offer);
}

internal sealed class AmazonVideoAdLoader(IPreBidSdk preBids, IMediationSdk network, IAdModuleLogger logger)
    : AmazonAdLoaderProxy(preBids, logger, AdUnitType.Rewarded, asksOnce: true)
{
    protected override PreBidRequest Request(string slotId, string adNetwork) => new(PreBidFormat.Video, slotId, adNetwork, 320, 480);

    protected override void SetLocalExtra(string adUnitId, string key, object offer) => network.RewardedAds.SetLocalExtraParameter(adUnitId, key, offer);
}
