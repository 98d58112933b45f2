namespace EmberwickGames.Ads.Internal;

/// <summary>
/// Keeps one full-screen ad unit loaded and shows its advert. It has one run at a time: a show ends it, and begins another when the
/// advert has gone. The generations differ in who says how to load.
/// </summary>
/// <param name="loadSlots">Taken for the time of a load, so that not too many run at once.</param>
internal abstract class FullscreenAdLoop(
    FullscreenTypeServices kind,
    string adUnitId,
    bool takesPreBids,
    SemaphoreSlim loadSlots,
    AdLoopListeners listeners
)
{
    private CancellationToken pool;
    private CancellationTokenSource? run;

    /// <summary>Told after every step.</summary>
    public event Action? StateChanged;

    public AdUnitType AdUnitType => kind.Type;

    public string AdUnitId => adUnitId;

    public Guid LoadId { get; private set; }

    public string NetworkName { get; private set; } = "";

    public double Revenue { get; private set; }

    public DateTime? LoadedAt { get; private set; }

    public AdUnitType? RequestedType { get; private set; }

    public bool IsReadyToShow => State == AdState.Ready && Slot.IsLoaded;

    /// <summary>For tests: adverts fail instead of showing.</summary>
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

    /// <summary>The current wish, or the last one.</summary>
    protected AdUnitContext? CurrentContext { get; private set; }

    protected FullscreenAdSlot Slot { get; } = new(kind.Format, adUnitId);

    /// <summary>The failed loads since the last advert.</summary>
    protected int Retries { get; private set; }

    /// <summary>Seconds from one look at the loaded advert to the next.</summary>
    protected abstract int RecacheInterval { get; }

    /// <summary>A paused loop keeps its advert, but loads no other.</summary>
    protected virtual bool IsPaused => false;

    /// <summary>What a show tells of how it was chosen.</summary>
    protected virtual EventParameters? Flow => null;

    /// <summary>Where reports say that a show has ended.</summary>
    protected virtual string ShowEndedLogSource => "AdLoop.OnAdHiddenEvent";

    private double SecondsSinceLoaded => LoadedAt is { } time ? Math.Max(0, (Clock.UtcNow - time).TotalSeconds) : 0;

    /// <param name="pool">Ends the loop.</param>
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

    /// <summary>Ends when the advert has gone; true when it was seen to its end.</summary>
    /// <param name="requestedType">What the player was promised.</param>
    /// <param name="readyCount">The adverts that could have been chosen.</param>
    /// <exception cref="AdDisplayFailedException">It didn't come onto the screen.</exception>
    public async Task<bool> ShowAsync(AdUnitContext context, AdUnitType requestedType, int readyCount)
    {
        if (!IsReadyToShow)
        {
            OnNotReady();
            return false;
        }

        run?.Cancel();
        (CurrentContext, RequestedType) = (context, requestedType);
        var isForReward = requestedType == AdUnitType.Rewarded || kind.Type == AdUnitType.Rewarded;
        var analytics = isForReward ? listeners.RewardedAds : listeners.Interstitials;
        var show = new AdShowStartedInfo(
            context,
            LoadId,
            kind.Type,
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

            // Who was promised a reward and got an advert without one has earned it by watching.
            var isComplete = hasReward || kind.Type == AdUnitType.Interstitial;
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

    /// <summary>Seconds to wait after a load that failed.</summary>
    protected abstract int NextRetryDelay();

    protected virtual void OnLoading() { }

    protected virtual void OnReady() { }

    protected virtual void OnNotReady() { }

    /// <summary>Adds what the generation knows of a load.</summary>
    protected abstract AdRequestResponseInfo Complete(AdRequestResponseInfo response);

    /// <summary>Begins to load, and ends whatever the loop did before.</summary>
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
                    $"[AdLoop.SetErrorState] [{kind.Type}] [{adUnitId}] State: {State} Retries: {Retries}",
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

    /// <returns>False when the load failed.</returns>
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
            await kind.PreBids.LoadAdAsync(adUnitId);
        }

        var result = await Slot.Load(token);
        var response = new AdRequestResponseInfo(
            kind.Type,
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
            (Revenue, NetworkName, LoadedAt, LoadId) = (info.Revenue, info.NetworkName, Clock.UtcNow, Guid.NewGuid());
            listeners.Infos.Set(kind.Type, adUnitId, info);
            State = AdState.Ready;
        }
        else
        {
            listeners.Infos.Reset(kind.Type, adUnitId);
        }

        kind.LoadEvents.Raise(result);
        listeners.Requests.Send(
            Complete(response with { Id = LoadId, ReadyCount = listeners.Events.GetReadyAdsCount(kind.Type) })
        );
        if (result.IsSuccess)
        {
            OnReady();
        }
        else
        {
            listeners.Events.RaiseAdNotLoaded(kind.Type, new(adUnitId, result.ErrorInfo));
        }

        return result.IsSuccess;
    }

    private void ClearAd(AdState next)
    {
        (Revenue, NetworkName, LoadedAt, LoadId, Retries) = (0, "", null, default, 0);
        State = next;
    }

    /// <summary>Whoever listens can't keep the player from an advert, or from its reward.</summary>
    private void Notify(AdUnitContext context, string where, Action notify)
    {
        try
        {
            notify();
        }
        catch (Exception exception)
        {
            listeners.Logger.LogFailure(
                $"[{where}] [{kind.Type}] [{adUnitId}] Placement: {context.Placement}",
                exception
            );
        }
    }
}
