namespace Lexora.Services;

/// <summary>
/// Provides the backend's time, and measures the player's play time. Requests the time at the start and after the
/// machine has slept.
/// </summary>
public sealed partial class TimerService : SceneSingleton<TimerService>, IService
{
    private const string LOG_TAG = "[TimerService]";
    private const int LastInvalidYear = 2019;

    /// <summary>Seconds until a failed request after sleep is retried.</summary>
    private const double ResyncRetryDelay = 30;

    private DateTime _startTime;
    private double _startRealTime;
    private bool _isInitialized;

    /// <summary>
    /// Whether the current time is based on the clock of this machine, because the backend didn't respond at the start.
    /// </summary>
    private bool isMachineTime;

    /// <summary>Whether the machine has slept and the backend's time hasn't been received since then.</summary>
    private bool isResyncDue;
    private Routine? resync;

    /// <summary>Raised once, as soon as the current time is known.</summary>
    public event Action? OnInitialized;

    /// <summary>
    /// Raised when the current time jumps: after a response of the backend, a change of the time zone, or a debug
    /// command.
    /// </summary>
    public event Action? OnClockChanged;

    /// <summary>Never raised: if the backend fails, the machine's time is used.</summary>
    public event Action? OnFailedToInitialize
    {
        add { }
        remove { }
    }

    /// <summary>The backend's current time in UTC.</summary>
    public static DateTime CurrentTime => Instance.StartTime.AddSeconds(Instance.SecondsSinceStart);

    /// <summary>
    /// The time that was received from the backend. Before that, or if it is invalid, the machine's time.
    /// </summary>
    public DateTime StartTime
    {
        get
        {
            if (_startTime.Year is <= LastInvalidYear or > SaveSanitizer.MaxYear)
            {
                Log.Info($"{LOG_TAG} StartTime is invalid, setting to DateTime.UtcNow");
                Anchor(Clock.UtcNow);
            }

            return _startTime;
        }
    }

    /// <summary>Seconds since <see cref="StartTime"/>.</summary>
    public float ElapsedSeconds => (float)SecondsSinceStart;

    public bool Initialized => _isInitialized;

    /// <summary>When the player last played before this start of the game.</summary>
    public DateTime PreviousLastPlayedDate { get; set; }

    private double SecondsSinceStart => Clock.Real - _startRealTime;

    public void Initialize()
    {
        SkyloomService.Instance.OnTimeReceived -= OnTimeReceived;
        SkyloomService.Instance.OnTimeReceived += OnTimeReceived;
        SkyloomService.Instance.GetTime();
    }

    protected override void OnEnabled()
    {
        Subscribe(
            RecordTimes,
            on => AbstractAnalyticsEvent.OnAnyAnalyticsEventTriggered += on,
            off => AbstractAnalyticsEvent.OnAnyAnalyticsEventTriggered -= off
        );
        var stage = Object.Stage!;
        Subscribe(OnApplicationPause, on => stage.PauseChanged += on, off => stage.PauseChanged -= off);
        Subscribe(OnApplicationFocus, on => stage.FocusChanged += on, off => stage.FocusChanged -= off);
        Subscribe(RecordTimes, on => stage.Quitting += on, off => stage.Quitting -= off);
        Subscribe(OnMachineSlept, on => stage.MachineResumed += on, off => stage.MachineResumed -= off);
        Subscribe(
            OnNetworkChanged,
            on => NetworkManager.OnNetworkChanged += on,
            off => NetworkManager.OnNetworkChanged -= off
        );
    }

    /// <summary>
    /// Shifts the current time after a developer has changed the game's date. The shift doesn't count as play time.
    /// </summary>
    public void Move(TimeSpan by)
    {
        RecordTimes();
        Anchor(CurrentTime + by);
        Resume();
        OnClockChanged?.Invoke();
    }

    private void Anchor(DateTime time)
    {
        _startTime = time;
        _startRealTime = Clock.Real;
    }

    private void OnTimeReceived(DateTime time)
    {
        SkyloomService.Instance.OnTimeReceived -= OnTimeReceived;
        Log.Info($"{LOG_TAG} OnTimeReceived: {time}");
        isMachineTime = !SkyloomService.Instance.HasServerTime;
        Anchor(time);
        StartSession();
        _isInitialized = true;
        OnInitialized?.Invoke();
        OnClockChanged?.Invoke();
    }

    /// <summary>
    /// Excludes the time for which the machine was asleep from the play time. Also requests the backend's time again,
    /// because the clock may be inaccurate after sleep.
    /// </summary>
    private void OnMachineSlept(double seconds)
    {
        _lastResumeTime = AddSecondsIfSet(_lastResumeTime, seconds);
        _levelLastResumeTime = AddSecondsIfSet(_levelLastResumeTime, seconds);
        RefreshTimeZone().Forget();
        if (_isInitialized)
        {
            if (isMachineTime)
            {
                // The clock may have been corrected during sleep. Apply that now, because the game may be closed before
                // the backend responds.
                ChangeTime(Clock.UtcNow);
            }

            isResyncDue = true;
            StartResync();
        }
    }

    /// <summary>
    /// Reloads the machine's time zone, which the runtime caches, and reports a change. Runs on a worker thread because
    /// it reads files.
    /// </summary>
    private async Task RefreshTimeZone()
    {
        var previousOffset = FindOffset();
        if (
            previousOffset
            != await Frame.OnWorker(static () =>
            {
                TimeZoneInfo.ClearCachedData();
                return FindOffset();
            })
        )
        {
            OnClockChanged?.Invoke();
        }

        static TimeSpan FindOffset() => TimeZoneInfo.Local.GetUtcOffset(Clock.UtcNow);
    }

    /// <summary>After sleep, the network often returns some seconds later than the game.</summary>
    private void OnNetworkChanged(bool isOnline)
    {
        if (isOnline && isResyncDue)
        {
            StartResync();
        }
    }

    /// <summary>Requests the backend's time. Replaces an earlier request that is still waiting or being retried.</summary>
    private void StartResync()
    {
        resync?.Stop();
        resync = Run(ResyncTime);
    }

    private async Task ResyncTime(CancellationToken token)
    {
        var time = await SkyloomService.Instance.GetServerTime();
        token.ThrowIfCancellationRequested();
        if (time == null)
        {
            // The network can be reported as available before it works.
            await Frame.Delay(ResyncRetryDelay, Time.Real, token);
            OnNetworkChanged(NetworkManager.IsNetworkAvailable);
            return;
        }

        isResyncDue = isMachineTime = false;
        Log.Info($"{LOG_TAG} Time after the machine has resumed: {time}");
        ChangeTime(time.Value);
    }

    /// <summary>
    /// Sets the current time after the clock was wrong. The change doesn't count as play time, and doesn't use up ad-free
    /// time.
    /// </summary>
    private void ChangeTime(DateTime time)
    {
        RecordTimes();
        var previousTime = VexDateTime.UtcNow;
        Anchor(time);
        Resume();
        if (PlayerSave.Initialized)
        {
            PlayerSave.Instance.RefreshNoAds(previousTime);
        }

        OnClockChanged?.Invoke();
    }
}
