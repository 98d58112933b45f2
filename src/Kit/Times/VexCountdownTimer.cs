namespace Vex.UI;

/// <summary>Counts down to a time of the game's clock, shown as "2d 5h" or "1m 30s".</summary>
public sealed class VexCountdownTimer : Component
{
    private Routine? _routine;
    private DateTime _endTime;

    /// <summary>Raised when the time is up.</summary>
    public event Action? OnCompleted;

    public VexMultipleTextLocally? timerText
    {
        get => field ??= Get<VexMultipleTextLocally>();
        init;
    }

    /// <summary>Whether the countdown runs automatically while it is visible and has an end time.</summary>
    public bool autoStart { get; init; } = true;

    public bool IsRunning { get; private set; }

    public DateTime EndTime => _endTime;

    /// <summary>The time until the end of the countdown. Negative after the end.</summary>
    public TimeSpan Remaining =>
        _endTime == default ? TimeSpan.Zero
        : _endTime.Kind == DateTimeKind.Utc ? _endTime - KitHost.Now().ToUniversalTime()
        : _endTime - KitHost.Now();

    public void Initialize(DateTime endTime, bool startImmediately = true)
    {
        _endTime = endTime;
        Log.Info($"[VexCountdownTimer] Initialize: {endTime} - {Remaining}");
        Show();
        if (startImmediately)
        {
            StartTimer();
        }
    }

    public void StartTimer()
    {
        if (!IsRunning && _endTime != default && IsActiveAndEnabled)
        {
            IsRunning = true;
            _routine = Run(Tick);
        }
    }

    public void StopTimer()
    {
        Pause();
        timerText?.SetTextByValue("0s");
    }

    public void Pause()
    {
        _routine?.Stop();
        IsRunning = false;
    }

    public void Resume() => StartTimer();

    protected override void OnEnabled()
    {
        if (autoStart)
        {
            StartTimer();
        }
    }

    protected override void OnDisabled() => Pause();

    private async Task Tick(CancellationToken token)
    {
        while (Show() is { Ticks: > 0 } left)
        {
            // Wait until the displayed second changes, so that no second is skipped.
            await Frame.Delay(left.TotalSeconds % 1 + 0.001, token);
        }

        IsRunning = false;
        OnCompleted?.Invoke();
    }

    private TimeSpan Show()
    {
        var left = Remaining > TimeSpan.Zero ? Remaining : TimeSpan.Zero;
        if (_endTime != default)
        {
            timerText?.SetTextByValue(left.FromTimeSpanToString2Components());
        }

        return left;
    }
}
