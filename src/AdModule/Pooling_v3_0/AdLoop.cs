namespace EmberwickGames.Ads.Internal.Pooling_v3_0;

/// <summary>
/// Services that ad units of loading strategy v3.0 need in addition to <see cref="FullscreenTypeServices"/>.
/// </summary>
internal sealed record AdLoopServices(
    AdUnitRequestCounters Requests,
    AdPoolClient Client,
    AdPoolSettingsUpdater Updater,
    AdToShowSelector Selector,
    AdModuleErrorReporter Errors
);

/// <summary>
/// Loads the ads of one ad unit with the backend's settings. Uses the game's settings if the backend has sent none for
/// the ad type, and the game's retry delays if it has sent none for the ad unit.
/// </summary>
internal sealed class AdLoop : FullscreenAdLoop
{
    /// <summary>Factor by which bid floors are multiplied in analytics events.</summary>
    private const double ReportedFloorFactor = 7;

    private readonly AdFormatLoadingConfig config;
    private readonly AdTypeSettings? typeSettings;
    private readonly AdLoopServices services;

    /// <summary>
    /// Index of the bid floor and of the retry delay for the next load; -1 after <see cref="RestartAttempts"/>.
    /// </summary>
    private int attempt;

    /// <summary>
    /// Attempt number of the last load with a bid floor, starting at 0. Can exceed the number of bid floors.
    /// </summary>
    private int floorIndex;

    private bool isPaused;

    public AdLoop(
        FullscreenTypeServices typeServices,
        AdUnitSettings settings,
        AdTypeSettings? typeSettings,
        AdFormatLoadingConfig config,
        bool takesPreBids,
        SemaphoreSlim loadSlots,
        AdLoopListeners listeners,
        AdLoopServices services
    )
        : base(typeServices, settings.AdUnitId!, takesPreBids, loadSlots, listeners)
    {
        Settings = settings;
        this.typeSettings = typeSettings;
        this.config = config;
        this.services = services;
        services.Updater.AdUnitSettingsChanged += OnAdUnitSettingsChanged;
        Slot.HiddenUnexpectedly += () =>
            Report(
                $"Unexpected callback of OnAdHiddenEvent. State is {State}, expected {AdState.Playing}. CurrentContext: {CurrentContext?.ToString() ?? "null"}. Ignoring the event."
            );
    }

    /// <summary>The backend's settings of this ad unit. They are read again for each load.</summary>
    public AdUnitSettings Settings { get; set; }

    public AdRequestFlowInfo FlowInfo { get; } = new();

    protected override int RecacheInterval =>
        typeSettings == null
            ? config.RecacheInterval
            : AdFormatLoadingConfig.NormalizeRecacheInterval(typeSettings.AdRecacheTimeoutInSec);

    protected override bool IsPaused => isPaused;

    protected override EventParameters Flow => FlowInfo.ToParameters();

    public override void Stop()
    {
        services.Updater.AdUnitSettingsChanged -= OnAdUnitSettingsChanged;
        base.Stop();
    }

    /// <summary>Called when the backend no longer lists this ad unit. A loaded ad can still be shown.</summary>
    public void Pause() => isPaused = true;

    public void Resume()
    {
        if (isPaused)
        {
            isPaused = false;
            if (State is not (AdState.NotInitialized or AdState.Loading or AdState.Ready or AdState.Playing))
            {
                StartLoading();
            }
        }
    }

    /// <summary>Makes the next load start with the first bid floor and the first delay.</summary>
    public void RestartAttempts() => attempt = -1;

    protected override void OnLoading()
    {
        attempt = Math.Max(0, attempt);
        services.Requests.Increment(AdUnitId, AdUnitType);
        ApplyBidFloor();
    }

    protected override int NextRetryDelay()
    {
        var delays =
            Settings.RetryDelay.Count > 0 ? Settings.RetryDelay : (IReadOnlyList<int>)config.GetRetryTimeouts(AdUnitId);
        return AdFormatLoadingConfig.GetRetryDelay(delays, Math.Max(0, attempt++));
    }

    protected override void OnReady()
    {
        attempt = 0;
        services.Client.RequestAsync().Forget();
    }

    protected override void OnNotReady() =>
        Report($"Attempt to watch ad while it is not ready to show (State: {State}).");

    protected override AdRequestResponseInfo Complete(AdRequestResponseInfo response) =>
        response with
        {
            Flow = (int)FlowInfo.GetSourceType(),
            WinState = response.Result.IsSuccess
                ? services.Selector.GetMostValuableAdFromLocalCache(AdUnitType) == this
                : null,
            BidFloor = FlowInfo.ReportedBidFloor,
            FloorIndex = floorIndex,
        };

    private void ApplyBidFloor()
    {
        if (Settings.Bidfloor.Count == 0)
        {
            FlowInfo.ReportedBidFloor = null;
            return;
        }

        var text = Settings.Bidfloor[Math.Min(attempt, Settings.Bidfloor.Count - 1)];
        try
        {
            var floor = double.Parse(text, NumberStyles.Float, CultureInfo.InvariantCulture);
            if (!double.IsFinite(floor))
            {
                throw new FormatException("The number is not finite.");
            }

            Slot.SetExtraParameter("bid_floor", text);
            FlowInfo.ReportedBidFloor = floor * ReportedFloorFactor;
            floorIndex = attempt;
        }
        catch (FormatException exception)
        {
            Report(
                $"[AdLoadingAttempt: {attempt}] Can't cast b_timer '{text}' to double. {exception.GetType().Name}: {exception.Message}"
            );
        }
    }

    private void OnAdUnitSettingsChanged(AdUnitKey changed)
    {
        if (changed == new AdUnitKey(AdUnitType, AdUnitId))
        {
            RestartAttempts();
        }
    }

    private void Report(string text) => services.Errors.Report($"[AdLoop] [{AdUnitType}] [{AdUnitId}] {text}");
}
