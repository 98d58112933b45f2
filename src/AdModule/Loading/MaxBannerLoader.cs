namespace EmberwickGames.Ads.Internal;

/// <summary>
/// Loads the banner from the ad network, with a bid from the bidding partner if there is one. Simultaneous calls share
/// one load.
/// </summary>
/// <param name="keepsBanner">Whether a loaded banner is reused. Otherwise each show creates a new one.</param>
internal abstract class MaxBannerLoader(
    IMediationSdk network,
    AmazonBannerAdLoader preBids,
    AdSettingsHolder settings,
    BannerAdAnalytics analytics,
    IAdInfoService infos,
    BannerAdLoadEventsProvider events,
    bool keepsBanner
)
{
    private Task<bool>? current;

    /// <summary>The banner's ad unit; null if none is configured.</summary>
    public string? AdUnitId => GetAdUnitIds().FirstOrDefault() is { Length: > 0 } id ? id : null;

    /// <summary>
    /// Whether the latest load has succeeded. Reset to false after each load if banners aren't reused.
    /// </summary>
    public bool IsLoaded => current is { IsCompletedSuccessfully: true, Result: true };

    public async Task<bool> LoadAsync()
    {
        var load = current ??= Load();
        try
        {
            return await load;
        }
        finally
        {
            if (current == load && !(IsLoaded && keepsBanner))
            {
                current = null;
            }
        }
    }

    protected abstract IEnumerable<string> GetAdUnitIds();

    private async Task<bool> Load()
    {
        if (AdUnitId is not { } adUnitId)
        {
            return false;
        }

        // Request the bid for the last ad unit, even if another one is shown, because only the last one accepts bids.
        await preBids.LoadAdAsync(GetAdUnitIds().Last());
        var result = await Create(adUnitId);
        if (result.AdInfo is { } info)
        {
            infos.Set(AdUnitType.Banner, info);
        }
        else
        {
            infos.Reset(AdUnitType.Banner);
            analytics.OnBannerLoadFailed(result.ErrorInfo!);
        }

        events.Raise(result);
        return result.IsSuccess;
    }

    private async Task<AdRequestResult> Create(string adUnitId)
    {
        var outcome = new TaskCompletionSource<AdRequestResult>(TaskCreationOptions.RunContinuationsAsynchronously);
        var banners = network.Banners;
        banners.Loaded += OnLoaded;
        banners.LoadFailed += OnLoadFailed;
        try
        {
            banners.Create(adUnitId, settings.Settings!.BannerPosition, isAdaptive: false);
            return await outcome.Task;
        }
        finally
        {
            banners.Loaded -= OnLoaded;
            banners.LoadFailed -= OnLoadFailed;
        }

        void OnLoaded(string id, MediationAdInfo info)
        {
            if (id == adUnitId)
            {
                outcome.TrySetResult(AdRequestResult.Success(id, info));
            }
        }

        void OnLoadFailed(string id, MediationErrorInfo error)
        {
            if (id == adUnitId)
            {
                outcome.TrySetResult(AdRequestResult.Failure(id, error));
            }
        }
    }
}
