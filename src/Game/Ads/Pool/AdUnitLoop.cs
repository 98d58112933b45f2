/*
 * Runs one background task per ad unit that alternates between loading an ad and watching that it
 * stays available. TryLoad starts the task; Run repeats Attempt with growing delays until IsReady
 * is true, then waits in Recache until the SDK no longer has the ad. The SDK answers through
 * events, whose handlers set IsReady and complete the task that Attempt awaits. Show hands the ad
 * over, and the hidden or display-failed callback then calls TryLoad, which replaces the waiting
 * run with a new one. The load slots and the pool token come from the creator, so a wait or a
 * cancellation there also affects this loop.
 */
using Lexora.Mediation;

namespace OrreryGames.Halcyra.Pool;

/// <summary>Keeps an ad of one ad unit loaded and shows it. Retries failed loads and reloads expired ads.</summary>
public sealed class AdUnitLoop : IDisposable
{
    /// <summary>Timeout of a load in seconds.</summary>
    private const double LoadTimeout = 30;

    private readonly AppLovinHalcyra _parent;
    private readonly IFullscreenAds ads;
    private readonly string _adUnitId;
    private readonly int _recacheTimeoutSec;
    private readonly int[] _retryTimeoutsSec;
    /// <summary>
    /// Passed in by the creator and not disposed here. An attempt takes one slot and gives it back
    /// when it ends.
    /// </summary>
    private readonly SemaphoreSlim _loadSlots;
    private readonly bool _promoteInterstitialAsRewarded;
    private readonly PreBidRequest? preBid;
    private readonly CancellationToken _poolToken;
    /// <summary>
    /// Controls the current run. Null before the first TryLoad and after Dispose.
    /// </summary>
    private CancellationTokenSource? _loopCts;

    /// <summary>Completed when the current load has a result.</summary>
    private TaskCompletionSource? load;
    /// <summary>
    /// Cleared by Show, set by the reward callback and read when the ad is hidden.
    /// </summary>
    private bool _receivedReward;
    private HalcyraAdInfo? _lastLoadedInfo;

    /// <summary>Creates the loop without starting it.</summary>
    /// <param name="preBid">Pre-bid to request before each load, or null.</param>
    internal AdUnitLoop(
        AppLovinHalcyra parent,
        string adUnitId,
        AdKind format,
        int tieBreakerIndex,
        int recacheTimeoutSec,
        int[] retryTimeoutsSec,
        SemaphoreSlim loadSlots,
        bool promoteInterstitialAsRewarded,
        PreBidRequest? preBid,
        CancellationToken poolToken
    )
    {
        _parent = parent;
        _adUnitId = adUnitId;
        Format = format;
        TieBreakerIndex = tieBreakerIndex;
        _loadSlots = loadSlots;
        _poolToken = poolToken;
        _promoteInterstitialAsRewarded = promoteInterstitialAsRewarded;
        this.preBid = preBid;
        ads = format == AdKind.Rewarded ? AppLovinHalcyra.Sdk.RewardedAds : AppLovinHalcyra.Sdk.Interstitials;
        // At least one second, since Recache would otherwise loop without a pause: a setting of 0
        // becomes 1.
        _recacheTimeoutSec = Math.Max(1, recacheTimeoutSec);
        // Run indexes this array with Length - 1, so it must not be empty. An empty setting means
        // one step of 60 seconds.
        _retryTimeoutsSec = retryTimeoutsSec.Length > 0 ? retryTimeoutsSec : [60];
        Log.Info(
            $"[AdPool] AdUnitLoop created: {Format} {_adUnitId} with retryTimeoutsSec: {string.Join(", ", retryTimeoutsSec)}"
        );
        // The handlers stay attached until Dispose, which must remove the same set. The events are
        // shared by the ad units of a format, so each handler compares the ID first.
        ads.Loaded += OnLoaded;
        ads.LoadFailed += OnLoadFailed;
        ads.Displayed += OnDisplayed;
        ads.DisplayFailed += OnDisplayFailed;
        ads.Hidden += OnHidden;
        ads.Clicked += OnClicked;
        ads.ReviewCreativeIdGenerated += OnReviewCreativeId;
        ads.RewardReceived += OnRewardReceived;
    }

    public enum AdKind
    {
        Interstitial,
        Rewarded,
    }

    public AdKind Format { get; }

    /// <summary>
    /// Index of the ad unit in the settings. Among ad units with equal revenues, the one with the lowest index is
    /// shown.
    /// </summary>
    public int TieBreakerIndex { get; }

    /// <summary>Revenue of the loaded ad in dollars per impression.</summary>
    public double EstimatedRevenue { get; private set; }

    /// <summary>
    /// Set by OnLoaded; cleared by a failed load, a successful Show and Recache. It can lag behind
    /// the SDK between two checks of Recache.
    /// </summary>
    public bool IsReady { get; private set; }

    /// <summary>
    /// True while an attempt waits for a slot or for its result, but false during retry delays and
    /// in Recache. That is why TryLoad can cut those two short but not a running load.
    /// </summary>
    public bool IsLoading { get; private set; }

    /// <summary>Number of failed attempts since the last successful load or show.</summary>
    public int RetryIndex { get; private set; }

    public string AdUnitId => _adUnitId;

    /// <summary>Whether the current ad is an interstitial that replaces a rewarded ad.</summary>
    public bool UsedAsRewarded { get; private set; }

    /// <summary>
    /// Built anew on every read from the current UsedAsRewarded. A handler that resets the flag
    /// must take this object first, or a replaced rewarded ad would be reported as an interstitial.
    /// </summary>
    private FullscreenAdEvents Events => new(_parent, UsedAsRewarded || Format == AdKind.Rewarded);

    public void Start() => TryLoad();

    /// <summary>Loads an ad unless one is loaded or loading. Ends any retry delay.</summary>
    public void TryLoad()
    {
        // Recache may already have started the next load while the last ad was still on screen.
        // The TryLoad call from OnHidden then ends here and leaves that load alone.
        if (IsLoading || IsReady || _poolToken.IsCancellationRequested)
        {
            return;
        }

        // The previous run may still sit in a retry delay or in Recache. Without the cancellation,
        // two runs would load the same ad unit.
        _loopCts?.Cancel();
        _loopCts?.Dispose();
        _loopCts = CancellationTokenSource.CreateLinkedTokenSource(_poolToken);
        // Run executes synchronously up to its first real wait, so Attempt has already set
        // IsLoading when this call returns. A second TryLoad right after it is therefore turned
        // away.
        Run(_loopCts.Token).Forget();
    }

    /// <summary>Shows the loaded ad.</summary>
    /// <returns>False if no ad is loaded or the network reported an error.</returns>
    public bool Show(string placement, bool usedAsRewarded)
    {
        if (!IsReady)
        {
            return false;
        }

        // Must be set before Events and DescribeShow are used, because both read it. After a
        // successful show it stays set until the ad is hidden or fails to display.
        UsedAsRewarded = usedAsRewarded;
        Log.Info($"[AdPool] Going to show {Format}  {_adUnitId} (usedAsRewarded={usedAsRewarded})");
        try
        {
            Events.GoingToShow(DescribeShow(placement));
            Log.Info(
                string.Create(
                    CultureInfo.InvariantCulture,
                    $"[AdPool] Show {Format} {_adUnitId} with revenue={EstimatedRevenue}"
                )
            );
            _receivedReward = false;
            // Asks the SDK again, because the ad can have expired since the last check of Recache.
            // GoingToShow has been reported by then, even if this returns false.
            if (!ads.IsReady(_adUnitId))
            {
                Log.Info($"[AdPool] {Format} not ready at show time: {_adUnitId}");
                UsedAsRewarded = false;
                return false;
            }

            ads.Show(_adUnitId, placement);
        }
        catch (Exception exception)
        {
            Log.Error($"[AdPool] Show error for {Format} {_adUnitId}: {exception.WithStackTrace()}");
            UsedAsRewarded = false;
            return false;
        }

        // The ad is used up from here on. The values are reset only after DescribeShow has read
        // the revenue and the retry count.
        IsReady = false;
        EstimatedRevenue = 0;
        RetryIndex = 0;
        return true;
    }

    public void Dispose()
    {
        _loopCts?.Cancel();
        _loopCts?.Dispose();
        _loopCts = null;
        ads.Loaded -= OnLoaded;
        ads.LoadFailed -= OnLoadFailed;
        ads.Displayed -= OnDisplayed;
        ads.DisplayFailed -= OnDisplayFailed;
        ads.Hidden -= OnHidden;
        ads.Clicked -= OnClicked;
        ads.ReviewCreativeIdGenerated -= OnReviewCreativeId;
        ads.RewardReceived -= OnRewardReceived;
    }

    /// <summary>Loads ads, and reloads expired ones, until the loop is canceled.</summary>
    private async Task Run(CancellationToken token)
    {
        // The loop has no exit of its own; it ends when a canceled wait throws.
        while (true)
        {
            while (!await Attempt(token))
            {
                // The last step repeats once the list is used up. With steps 5, 15, 60, the
                // failures at index 0, 1, 2 and 3 wait 5, 15, 60 and 60 seconds. A step of 0 or
                // less becomes 1 second.
                var delay = Math.Max(1, _retryTimeoutsSec[Math.Min(RetryIndex, _retryTimeoutsSec.Length - 1)]);
                Log.Info(
                    $"[AdPool] Load failed for {Format} {_adUnitId}. Start retry delay for {delay} seconds... (idx={RetryIndex})"
                );
                // Raised before the delay, so a TryLoad that interrupts the delay doesn't start
                // the steps over: if the next load fails too, it waits for the following step.
                RetryIndex++;
                await Frame.DelayUntilPlayerActive(delay, token);
                Log.Info("[AdPool] Retry delay completed");
            }

            RetryIndex = 0;
            await Recache(token);
        }
    }

    /// <summary>
    /// Waits for a free load slot and loads an ad. Leaves <see cref="IsLoading"/> unchanged after a cancellation,
    /// because a newer run may already have set it.
    /// </summary>
    private async Task<bool> Attempt(CancellationToken token)
    {
        IsLoading = true;
        Log.Info(
            $"[AdPool] Ad unit {Format} {_adUnitId} requested permission to load. Slots free: {_loadSlots.CurrentCount}"
        );
        if (_loadSlots.CurrentCount == 0)
        {
            Log.Info($"[AdPool] Loading count(for {Format}) is already max. Waiting for slot...");
        }

        // Stands outside the try block, so a canceled wait doesn't release a slot that was never
        // taken.
        await _loadSlots.WaitAsync(token);
        try
        {
            // Must exist before the request, because the callbacks complete whatever is stored
            // here. It carries no outcome: success and failure both complete it, and IsReady tells
            // them apart.
            load = new();
            RequestAd();
            await Frame.Within(load.Task, LoadTimeout, token);
        }
        catch (Exception exception) when (exception is not OperationCanceledException)
        {
            // The error counts as a failed attempt unless an ad is ready. Cancellations aren't
            // caught, so they pass through and end Run.
            Log.Error($"[AdPool] Load error for {Format} {_adUnitId}: {exception.WithStackTrace()}");
        }
        finally
        {
            // Runs on success, error and cancellation alike; a slot that isn't returned would be
            // lost to the other users of the semaphore.
            _loadSlots.Release();
            if (!token.IsCancellationRequested)
            {
                IsLoading = false;
            }
        }

        Log.Info(
            $"[AdPool] Load {(IsReady ? "success" : "finished (failure)")} for {Format} {_adUnitId}. Released slot. Slots free: {_loadSlots.CurrentCount}"
        );
        return IsReady;
    }

    private void RequestAd()
    {
        // With a pre-bid, the load starts from the last callback, after the bid response was
        // attached as an extra parameter. The slot stays taken during that time.
        if (preBid == null)
        {
            ads.Load(_adUnitId);
            return;
        }

        AppLovinHalcyra.LoadWithPreBid(
            preBid,
            error =>
                Log.Info(
                    $"[AdPool][APS] {Format} APS {(error == null ? "success" : "failed")} for {Format} {_adUnitId}{(error == null ? "" : $": {error}")}"
                ),
            (key, response) => ads.SetLocalExtraParameter(_adUnitId, key, response),
            () => ads.Load(_adUnitId)
        );
    }

    /// <summary>Checks regularly whether the loaded ad is still available. Returns when it has expired.</summary>
    private async Task Recache(CancellationToken token)
    {
        while (true)
        {
            Log.Info($"[AdPool] Start recache delay for {Format} {_adUnitId} for {_recacheTimeoutSec} seconds...");
            await Frame.Delay(_recacheTimeoutSec, Time.Real, token);
            Log.Info($"[AdPool] Recache delay completed {Format} {_adUnitId}");
            // Expiry is noticed at the next check, not at once. With a timeout of 60 seconds, an
            // ad that expires 10 seconds after a check is found 50 seconds later.
            if (!ads.IsReady(_adUnitId))
            {
                break;
            }

            Log.Info($"[AdPool] Recache: ad {Format} - {_adUnitId} is still available. Skipping loading...");
        }

        Log.Info($"[AdPool] Recache: ad {Format} - {_adUnitId} became unavailable. Start loading again...");
        // Attempt returns this flag, so a leftover true would make a reload without an answer look
        // successful.
        IsReady = false;

        // Let buttons that offer rewarded ads check the availability again.
        EventManager.Instance.Notify(new RewardedAdLoadedEvent());
    }

    private HalcyraAdInfo DescribeShow(string placement)
    {
        var info = _lastLoadedInfo?.Clone()
            ?? new()
            {
                AdUnitIdentifier = _adUnitId,
                AdFormat = Format == AdKind.Rewarded ? "rewarded" : "inter",
                Revenue = EstimatedRevenue,
                WaterfallInfo = new("", "", 0),
            };
        info.Placement = placement;
        return Complete(info, _parent.GetTotalReadyAdUnitsCount());
    }

    /// <summary>
    /// Changes the given object and returns the same one. Call it before UsedAsRewarded is reset.
    /// </summary>
    private HalcyraAdInfo Complete(HalcyraAdInfo info, int ready)
    {
        info.WaterfallAdUnitId = _adUnitId;
        info.UsedAsRewarded = UsedAsRewarded;
        info.RetryAttempts = RetryIndex;
        info.ReadyAdUnitsCount = ready;
        return info;
    }

    private void OnLoaded(string id, MediationAdInfo info)
    {
        if (id != _adUnitId)
        {
            return;
        }

        // Set before the task is completed, because the waiting Attempt may continue inside
        // TrySetResult and reads this flag.
        IsReady = true;
        EstimatedRevenue = info.Revenue;
        Log.Info(
            string.Create(
                CultureInfo.InvariantCulture,
                $"[AdPool] {Format} loaded {Format} {_adUnitId} revenue={info.Revenue}"
            )
        );
        _lastLoadedInfo = info.GetHalcyraAdInfo();
        load?.TrySetResult();
        new FullscreenAdEvents(_parent, Format == AdKind.Rewarded).Loaded(_lastLoadedInfo);
        if (_promoteInterstitialAsRewarded)
        {
            // Which role an interstitial will play is decided in Show, so it is also announced as
            // a rewarded ad here.
            new FullscreenAdEvents(_parent, isRewarded: true).Loaded(_lastLoadedInfo);
        }
    }

    private void OnLoadFailed(string id, MediationErrorInfo error)
    {
        if (id == _adUnitId)
        {
            IsReady = false;
            EstimatedRevenue = 0;
            Log.Info($"[AdPool] {Format} load failed {Format} {_adUnitId}: {error.Message}");
            // Ends the waiting attempt now instead of after the full load timeout.
            load?.TrySetResult();
        }
    }

    private void OnDisplayed(string id, MediationAdInfo info)
    {
        if (id == _adUnitId)
        {
            Log.Info($"[AdPool] {Format} displayed {Format} {_adUnitId}");
            // Show has already cleared IsReady, so the ad on screen is added back: a count of 2 is
            // reported as 3.
            Events.Displayed(Complete(info.GetHalcyraAdInfo(), Math.Max(1, _parent.GetTotalReadyAdUnitsCount() + 1)));
        }
    }

    private void OnDisplayFailed(string id, MediationErrorInfo error, MediationAdInfo info)
    {
        if (id != _adUnitId)
        {
            return;
        }

        Log.Info($"[AdPool] {Format} display failed {Format} {_adUnitId}: {error.Message}");
        var failure = error.GetHalcyraErrorInfo(info);
        Complete(failure.AdInfo!, _parent.GetTotalReadyAdUnitsCount());
        // Taken before the reset, so the failure is reported in the role the ad was shown in.
        // Loading starts before listeners are told.
        var events = Events;
        UsedAsRewarded = false;
        TryLoad();
        events.FailedToDisplay(failure);
    }

    private void OnHidden(string id, MediationAdInfo info)
    {
        if (id != _adUnitId)
        {
            return;
        }

        Log.Info($"[AdPool] {Format} hidden {Format} {_adUnitId}");
        var events = Events;
        // An interstitial that replaces a rewarded ad counts as rewarded once it is closed. A real
        // rewarded ad needs the reward callback, so closing it early gives false.
        var hasReward = _receivedReward || UsedAsRewarded;
        UsedAsRewarded = false;
        TryLoad();
        events.Closed(hasReward);
    }

    /// <summary>
    /// Uses |= so that the reward of another ad unit doesn't clear a reward already noted.
    /// Listeners learn of it in OnHidden.
    /// </summary>
    private void OnRewardReceived(string id, MediationReward reward, MediationAdInfo info) =>
        _receivedReward |= id == _adUnitId;

    /// <summary>
    /// Reports a click on an interstitial as an interstitial click, even if it replaces a rewarded ad.
    /// </summary>
    private void OnClicked(string id, MediationAdInfo info)
    {
        if (id == _adUnitId)
        {
            new FullscreenAdEvents(_parent, Format == AdKind.Rewarded).Clicked();
        }
    }

    private void OnReviewCreativeId(string id, string creativeId, MediationAdInfo info)
    {
        if (id == _adUnitId)
        {
            var reviewed = info.GetHalcyraAdInfo();
            reviewed.AdReviewCreativeIdentifier = creativeId;
            Events.ReviewCreativeIdGenerated(reviewed);
        }
    }
}
