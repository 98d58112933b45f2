namespace Lexora.Services;

/// <summary>Keeps the backend's time, which it asks for once and again after the machine has slept, and counts how long the player plays.</summary>
public sealed partial class TimerService : SceneSingleton<TimerService>, IService
{
    private const string LOG_TAG = "[TimerService]";
    private const int LastInvalidYear = 2019;

    private DateTime _startTime;
    private double _startRealTime;
    private bool _isInitialized;

    /// <summary>The backend's time has come, for the first time.</summary>
    public event Action? OnInitialized;

    /// <summary>The clock shows another time than before: the backend's has come, the player has travelled, or a developer turns the days.</summary>
    public event Action? OnClockChanged;

    /// <summary>Never raised: without the backend, the machine's own time comes.</summary>
    public event Action? OnFailedToInitialize
    {
        add { }
        remove { }
    }

    /// <summary>The time by the backend's clock, in UTC.</summary>
    public static DateTime CurrentTime => Instance.StartTime.AddSeconds(Instance.SecondsSinceStart);

    /// <summary>What the backend's clock showed when it was asked. Until then, and when it can't be right, the machine's clock holds.</summary>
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

    /// <summary>When the player had last played before this start of the game.</summary>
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
        AbstractAnalyticsEvent.OnAnyAnalyticsEventTriggered += RecordTimes;
        var stage = Object.Stage!;
        stage.PauseChanged += OnApplicationPause;
        stage.FocusChanged += OnApplicationFocus;
        stage.Quitting += RecordTimes;
        stage.MachineResumed += OnMachineSlept;
    }

    protected override void OnDisabled()
    {
        AbstractAnalyticsEvent.OnAnyAnalyticsEventTriggered -= RecordTimes;
        var stage = Object.Stage!;
        stage.PauseChanged -= OnApplicationPause;
        stage.FocusChanged -= OnApplicationFocus;
        stage.Quitting -= RecordTimes;
        stage.MachineResumed -= OnMachineSlept;
    }

    /// <summary>The backend's clock was moved, which is no time played.</summary>
    public void Move(TimeSpan by)
    {
        RecordTimes();
        Anchor(CurrentTime + by);
        Resume();
        OnClockChanged?.Invoke();
    }

    private void Anchor(DateTime time) => (_startTime, _startRealTime) = (time, Clock.Real);

    private void OnTimeReceived(DateTime time)
    {
        SkyloomService.Instance.OnTimeReceived -= OnTimeReceived;
        Log.Info($"{LOG_TAG} OnTimeReceived: {time}");
        Anchor(time);
        StartSession();
        _isInitialized = true;
        OnInitialized?.Invoke();
        OnClockChanged?.Invoke();
    }

    /// <summary>Nobody played meanwhile. The clock went on, but may have lost its way; if the backend can't be asked, it holds.</summary>
    private void OnMachineSlept(double seconds)
    {
        _lastResumeTime = AddSecondsIfSet(_lastResumeTime, seconds);
        _levelLastResumeTime = AddSecondsIfSet(_levelLastResumeTime, seconds);
        RefreshTimeZone().Forget();
        if (_isInitialized)
        {
            ResyncTime().Forget();
        }
    }

    /// <summary>The machine may be in another time zone by now, and the runtime asks for that once. It is looked up in files.</summary>
    private async Task RefreshTimeZone()
    {
        var before = FindOffset();
        if (
            before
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

    private async Task ResyncTime()
    {
        if (await SkyloomService.Instance.GetServerTime() is { } time)
        {
            Log.Info($"{LOG_TAG} The time after the machine has slept: {time}");
            RecordTimes();
            var before = VexDateTime.UtcNow;
            Anchor(time);
            Resume();
            if (PlayerSave.Initialized)
            {
                PlayerSave.Instance.RefreshNoAds(before);
            }

            OnClockChanged?.Invoke();
        }
    }
}
