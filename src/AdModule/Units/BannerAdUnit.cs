/*
 * Turns show and hide requests into calls to the network's banner API. Show and Hide pass the
 * request to the coordinator, which calls back into ShowAsync and HideAsync, the functions
 * registered in Start. The context field is the record of visibility: TryShow sets it, HideAsync
 * clears it, and IsShown and revenue reporting depend on it.
 */
namespace EmberwickGames.Ads.Internal;

/// <summary>The banner. <see cref="BannerVisibilityCoordinator"/> decides when it is shown and hidden.</summary>
internal abstract class BannerAdUnit(
    IMediationSdk network,
    BannerAdAnalytics analytics,
    MaxBannerLoader loader,
    BannerVisibilityCoordinator coordinator,
    IAdModuleLogger logger
) : AdUnit(AdUnitType.Banner, network, analytics), IBannerAd
{
    private readonly IMediationSdk network = network;

    /// <summary>Context of the request that showed the banner; null while the banner is hidden.</summary>
    private AdUnitContext? context;

    public override bool IsReady => IsSdkReady && loader.AdUnitId != null;

    public bool IsShown => context != null;

    public override void Start(AdModuleSettings settings)
    {
        base.Start(settings);
        network.Banners.RevenuePaid += OnAdRevenuePaid;
        coordinator.Initialize(() => IsShown, ShowAsync, HideAsync);
    }

    public override void Stop()
    {
        base.Stop();
        network.Banners.RevenuePaid -= OnAdRevenuePaid;
    }

    public Task<bool> Show(AdUnitContext context) => coordinator.RequestShow(context);

    public Task<bool> Hide() => coordinator.RequestHide();

    protected override void OnAdRevenuePaid(string adUnitId, MediationAdInfo info)
    {
        // Revenue reported while the banner is hidden is dropped before it reaches analytics or
        // the game.
        if (IsShown)
        {
            analytics.OnBannerImpression();
            base.OnAdRevenuePaid(adUnitId, info);
        }
    }

    private async Task<bool> ShowAsync(AdUnitContext requested)
    {
        try
        {
            // A false result from LoadAsync ends the request. IsShown is read after the wait, so a
            // banner that is already visible isn't started again.
            return await loader.LoadAsync() && (IsShown || TryShow(requested));
        }
        catch (Exception exception)
        {
            logger.LogFailure(
                $"[BannerAdUnit.ShowAsync] [Banner] Placement: {requested.Placement}, IsShown: {IsShown}, IsAdLoaded: {loader.IsLoaded}, "
                    + $"Context: {requested != null}, Loader: {loader != null}",
                exception
            );
            return false;
        }
    }

    private bool TryShow(AdUnitContext requested)
    {
        if (!IsReady)
        {
            return false;
        }

        try
        {
            requested.Type = AdUnitType.Banner;
            RaiseGoingToShow();
            network.Banners.StartAutoRefresh(loader.AdUnitId!);
            network.Banners.Show(loader.AdUnitId!);
            // Set after Show has returned: if an earlier call throws, IsShown stays false and so
            // does the result. If SendShowEvent throws, the banner is already visible and the
            // result is true.
            context = requested;
            analytics.SendShowEvent(requested);
            return true;
        }
        catch (Exception exception)
        {
            logger.LogFailure($"[BannerAdUnit.Show] [Banner] Placement: {requested.Placement}", exception);
            return IsShown;
        }
    }

    private Task<bool> HideAsync()
    {
        try
        {
            if (context is { } shown && loader.AdUnitId is { } adUnitId)
            {
                network.Banners.Hide(adUnitId);
                network.SetExtraParameter("allow_pause_auto_refresh_immediately", "true");
                network.Banners.StopAutoRefresh(adUnitId);
                context = null;
                analytics.SendHiddenEvent(shown);
                // The banner's LastShowTime is thus the time when it was hidden, not when it
                // appeared.
                RecordShowTime();
            }

            // True also when the banner was already hidden; false if it is shown but the loader
            // has no ad unit ID.
            return Task.FromResult(!IsShown);
        }
        catch (Exception exception)
        {
            logger.LogFailure($"[BannerAdUnit.HideAsync] [Banner] IsShown: {IsShown}", exception);
            return Task.FromResult(false);
        }
    }
}
