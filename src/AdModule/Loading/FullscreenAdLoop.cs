namespace EmberwickGames.Ads.Internal;

/// <summary>
/// Keeps one full-screen ad unit loaded and shows its ad. Showing an ad stops the loop, which restarts when the ad is
/// closed. The subclasses differ in the settings for loading.
/// </summary>
/// <param name="loadSlots">Limits the number of simultaneous loads.</param>
internal abstract class FullscreenAdLoop(
    FullscreenTypeServices typeServices,
    string adUnitId,
    bool takesPreBids,
    SemaphoreSlim loadSlots,
    AdLoopListeners listeners
)
{
    private CancellationToken pool;
    private CancellationTokenSource? run;

    /// <summary>Raised whenever <see cref="State"/> is set, even to the same value.</summary>
    public event Action? StateChanged;

    public AdUnitType AdUnitType => typeServices.Type;

    public string AdUnitId => adUnitId;

    public Guid LoadId { get; private set; }

    public string NetworkName { get; private set; } = "";

    public double Revenue { get; private set; }

    public DateTime? LoadedAt { get; private set; }

    public AdUnitType? RequestedType { get; private set; }

    public bool IsReadyToShow => State == AdState.Ready && Slot.IsLoaded;

    /// <summary>For testing: ads fail instead of being shown.</summary>
    public bool IsTriggeringAdDisplayFailedInsteadOfAdShow { get; set; }

    public AdState State
    {
        get;
        private set
        {
            field = value;
            StateChanged?.Invoke();
        }
    }

    /// <summary>Context of the current or the last ad request.</summary>
    protected AdUnitContext? CurrentContext { get; private set; }

    protected FullscreenAdSlot Slot { get; } = new(typeServices.Format, adUnitId);

    /// <summary>Number of failed attempts to load the current ad.</summary>
    protected int Retries { get; private set; }

    /// <summary>Seconds between two checks whether the loaded ad has expired.</summary>
    protected abstract int RecacheInterval { get; }

    /// <summary>Whether loading is paused. A paused loop keeps its loaded ad but doesn't load another one.</summary>
    protected virtual bool IsPaused => false;

    /// <summary>Analytics parameters about how the ad was selected.</summary>
    protected virtual EventParameters? Flow => null;

    /// <summary>Source name in log messages about the end of an ad.</summary>
    protected virtual string ShowEndedLogSource => "AdLoop.OnAdHiddenEvent";

    private double SecondsSinceLoaded => LoadedAt is { } time ? Math.Max(0, (Clock.UtcNow - time).TotalSeconds) : 0;

    /// <param name="pool">Canceled to stop the loop.</param>
    public void Start(CancellationToken pool)
    {
        this.pool = pool;
        StartLoading();
    }

    public virtual void Stop()
    {
        run?.Cancel();
        Slot.Close();
    }

    /// <summary>
    /// Shows the loaded ad and completes when it was closed. Returns whether it was watched to the end, which is always
    /// true for interstitials. Returns false if no ad is ready.
    /// </summary>
    /// <param name="requestedType">The requested ad type. It can differ from the type of this ad unit.</param>
    /// <param name="readyCount">Number of ads that were ready, for analytics.</param>
    /// <exception cref="AdDisplayFailedException">The ad failed to be shown.</exception>
    public async Task<bool> ShowAsync(AdUnitContext context, AdUnitType requestedType, int readyCount)
    {
        if (!IsReadyToShow)
        {
            OnNotReady();
            return false;
        }

        run?.Cancel();
        CurrentContext = context;
        RequestedType = requestedType;
        var isForReward = requestedType == AdUnitType.Rewarded || typeServices.Type == AdUnitType.Rewarded;
        var analytics = isForReward ? listeners.RewardedAds : listeners.Interstitials;
        var show = new AdShowStartedInfo(
            context,
            LoadId,
            typeServices.Type,
            adUnitId,
            SecondsSinceLoaded,
            Retries,
            readyCount,
            Revenue
        );
        var start = Clock.Real;
        try
        {
            Notify(context, "AdLoop.ShowAsync", () => listeners.Events.RaiseAdShowing(requestedType, context));
            State = AdState.Playing;
            Notify(context, "AdLoop.SendStartedAnalyticsEvent", () => analytics.SendStartedEvent(show, Flow));
            var hasReward = await Slot.Show(LoadId, IsTriggeringAdDisplayFailedInsteadOfAdShow);

            // An interstitial never reports a reward. Always count it as watched, so that the player gets the reward if
            // it replaced a rewarded ad.
            var isComplete = hasReward || typeServices.Type == AdUnitType.Interstitial;
            context.IsRewardReceived = isForReward && isComplete;
            var duration = Clock.Real - start;
            Notify(context, ShowEndedLogSource, () =>
                listeners.Events.RaiseAdCompleted(requestedType, context, duration)
            );
            Notify(context, ShowEndedLogSource, () =>
                analytics.SendEndedEvent(new(show, SecondsSinceLoaded, duration, Slot.ReviewCreativeId))
            );
            return isComplete;
        }
        catch (AdDisplayFailedException)
        {
            ClearAd(AdState.Error);
            throw;
        }
        finally
        {
            RequestedType = null;
            StartLoading();
        }
    }

    /// <summary>
    /// Returns the seconds to wait after a failed load. Called once for each failure, because it may count them.
    /// </summary>
    protected abstract int NextRetryDelay();

    protected virtual void OnLoading() { }

    protected virtual void OnReady() { }

    protected virtual void OnNotReady() { }

    /// <summary>Adds the analytics data of the loading strategy to the result of a load.</summary>
    protected abstract AdRequestResponseInfo Complete(AdRequestResponseInfo response);

    /// <summary>Restarts the loop, which loads an ad if none is ready.</summary>
    protected void StartLoading()
    {
        run?.Cancel();
        if (pool.IsCancellationRequested)
        {
            return;
        }

        run = CancellationTokenSource.CreateLinkedTokenSource(pool);
        Run(run.Token).Forget();
    }

    private async Task Run(CancellationToken token)
    {
        while (true)
        {
            try
            {
                if (!IsReadyToShow)
                {
                    await LoadUntilReady(token);
                }

                await Frame.Delay(RecacheInterval, Time.Real, token);
            }
            catch (Exception exception) when (!token.IsCancellationRequested)
            {
                listeners.Logger.LogFailure(
                    $"[AdLoop.SetErrorState] [{typeServices.Type}] [{adUnitId}] State: {State} Retries: {Retries}",
                    exception
                );
                ClearAd(AdState.Error);
                await Frame.DelayUntilPlayerActive(NextRetryDelay(), token);
            }
        }
    }

    private async Task LoadUntilReady(CancellationToken token)
    {
        ClearAd(AdState.ReadyToLoad);
        while (!IsPaused && !await LoadWhenSlotIsFree(token))
        {
            Retries++;
            State = AdState.DelayedToLoad;
            await Frame.DelayUntilPlayerActive(NextRetryDelay(), token);
            State = AdState.ReadyToLoad;
        }
    }

    /// <returns>False if the load failed.</returns>
    private async Task<bool> LoadWhenSlotIsFree(CancellationToken token)
    {
        await loadSlots.WaitAsync(token);
        try
        {
            return IsPaused || await Load(token);
        }
        finally
        {
            loadSlots.Release();
        }
    }

    private async Task<bool> Load(CancellationToken token)
    {
        State = AdState.Loading;
        var start = Clock.Real;
        OnLoading();
        if (takesPreBids)
        {
            await typeServices.PreBids.LoadAdAsync(adUnitId);
        }

        var result = await Slot.Load(token);
        var response = new AdRequestResponseInfo(
            typeServices.Type,
            result,
            default,
            (long)((Clock.Real - start) * 1000),
            0,
            Retries,
            0,
            null
        );
        if (result.AdInfo is { } info)
        {
            Revenue = info.Revenue;
            NetworkName = info.NetworkName;
            LoadedAt = Clock.UtcNow;
            LoadId = Guid.NewGuid();
            listeners.Infos.Set(typeServices.Type, adUnitId, info);
            State = AdState.Ready;
        }
        else
        {
            listeners.Infos.Reset(typeServices.Type, adUnitId);
        }

        typeServices.LoadEvents.Raise(result);
        listeners.Requests.Send(
            Complete(response with { Id = LoadId, ReadyCount = listeners.Events.GetReadyAdsCount(typeServices.Type) })
        );
        if (result.IsSuccess)
        {
            OnReady();
        }
        else
        {
            listeners.Events.RaiseAdNotLoaded(typeServices.Type, new(adUnitId, result.ErrorInfo));
        }

        return result.IsSuccess;
    }

    private void ClearAd(AdState next)
    {
        Revenue = 0;
        NetworkName = "";
        LoadedAt = null;
        LoadId = default;
        Retries = 0;
        State = next;
    }

    /// <summary>Calls a listener and logs its exceptions, so that they prevent neither the ad nor its reward.</summary>
    private void Notify(AdUnitContext context, string source, Action notify)
    {
        try
        {
            notify();
        }
        catch (Exception exception)
        {
            listeners.Logger.LogFailure(
                $"[{source}] [{typeServices.Type}] [{adUnitId}] Placement: {context.Placement}",
                exception
            );
        }
    }
}
