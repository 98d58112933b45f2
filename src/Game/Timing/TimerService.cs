namespace Lexora.Services;

/// <summary>Keeps the backend's time, which it asks for once and again after the machine has slept, and counts how long the player plays.</summary>
public sealed partial class TimerService : SceneSingleton<TimerService>, IService
{
    private const string LOG_TAG = "[TimerService]";
    private const int LastYearBeforeTheGame = 2019;

    private DateTime _startTime;
    private double _startRealTime;
    private bool _isInitialized;

    /// <summary>The backend's time has come, for the first time.</summary>
    public event Action? OnInitialized;

    /// <summary>The clock shows another time than before: the backend's has come, the player has travelled, or a developer turns the days.</summary>
    public event Action? OnClockSet;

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
            if (_startTime.Year is <= LastYearBeforeTheGame or > PossibleValues.LastYear)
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
        stage.MachineSlept += OnMachineSlept;
    }

    protected override void OnDisabled()
    {
        AbstractAnalyticsEvent.OnAnyAnalyticsEventTriggered -= RecordTimes;
        var stage = Object.Stage!;
        stage.PauseChanged -= OnApplicationPause;
        stage.FocusChanged -= OnApplicationFocus;
        stage.Quitting -= RecordTimes;
        stage.MachineSlept -= OnMachineSlept;
    }

    /// <summary>The backend's clock was moved, which is no time played.</summary>
    public void Move(TimeSpan by)
    {
        RecordTimes();
        Anchor(CurrentTime + by);
        Resume();
        OnClockSet?.Invoke();
    }

    private void Anchor(DateTime time) => (_startTime, _startRealTime) = (time, Clock.Real);

    private void OnTimeReceived(DateTime time)
    {
        SkyloomService.Instance.OnTimeReceived -= OnTimeReceived;
        Log.Info($"{LOG_TAG} OnTimeReceived: {time}");
        Anchor(time);
        BeginSession();
        _isInitialized = true;
        OnInitialized?.Invoke();
        OnClockSet?.Invoke();
    }

    /// <summary>Nobody played meanwhile. The clock went on, but may have lost its way; if the backend can't be asked, it holds.</summary>
    private void OnMachineSlept(double seconds)
    {
        _lastResumeTime = Later(_lastResumeTime, seconds);
        _levelLastResumeTime = Later(_levelLastResumeTime, seconds);
        FollowZone().Forget();
        if (_isInitialized)
        {
            AskAgain().Forget();
        }
    }

    /// <summary>The machine may be in another time zone by now, and the runtime asks for that once. It is looked up in files.</summary>
    private async Task FollowZone()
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
            OnClockSet?.Invoke();
        }

        static TimeSpan FindOffset() => TimeZoneInfo.Local.GetUtcOffset(Clock.UtcNow);
    }

    private async Task AskAgain()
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
                PlayerSave.Instance.LookAtNoAds(before);
            }

            OnClockSet?.Invoke();
        }
    }
}
