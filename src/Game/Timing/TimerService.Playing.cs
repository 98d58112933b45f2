namespace Lexora.Services;

/// <content>Measures the play time, in total and for the current level.</content>
public sealed partial class TimerService
    : IEventObserver<LevelStartedEvent>,
        IEventObserver<CategoryFoundEvent>,
        IEventObserver<LevelCompletedEvent>,
        IEventObserver<ScreenTransitionEvent>
{
    private const int MaxIntervalSeconds = 24 * 60 * 60;

    private double _sessionPlaytime;
    private DateTime _lastResumeTime;
    private double _levelSessionTime;
    private DateTime _levelLastResumeTime;
    private GameType levelGameType;
    private bool _isLevelStarted;

    /// <summary>
    /// Whether the window is in the background. The game continues, but the time doesn't count as play time.
    /// </summary>
    private bool isUnfocused;
    private string _lastSentLocalDate = "";

    void IEventObserver<LevelStartedEvent>.OnNotify(LevelStartedEvent started)
    {
        var now = CurrentTime;
        var gameType = started.gameType;
        Log.Info(
            $"{LOG_TAG} OnNotify LevelStartedEvent - isContinued: {started.isContinued}, "
                + $"CurrentLevelPlayTime before: {SaveManager.GetCurrentLevelPlayTime(gameType)}"
        );
        if (!started.isContinued)
        {
            SaveManager.SetLevelStartTime(gameType, now);
            SaveManager.SetCurrentLevelPlayTime(gameType, 0);
        }

        _levelSessionTime = SaveManager.GetCurrentLevelPlayTime(gameType);
        levelGameType = gameType;
        _levelLastResumeTime = now;
        _isLevelStarted = true;
        Log.Info($"{LOG_TAG} initialized level session tracking - CurrentLevelPlayTime after: {_levelSessionTime}");
    }

    void IEventObserver<CategoryFoundEvent>.OnNotify(CategoryFoundEvent found) => RecordLevelSessionTime();

    void IEventObserver<LevelCompletedEvent>.OnNotify(LevelCompletedEvent completed) => StopLevel();

    /// <summary>Stops measuring the level when the player returns to the lobby.</summary>
    void IEventObserver<ScreenTransitionEvent>.OnNotify(ScreenTransitionEvent transition)
    {
        if (transition.screen == ScreenType.MainMenu && _isLevelStarted)
        {
            RecordLevelSessionTime();
            StopLevel();
        }
    }

    public void RecordSessionTime()
    {
        if (_lastResumeTime == DateTime.MinValue)
        {
            _lastResumeTime = CurrentTime;
        }
        else if (TakeElapsedSeconds(ref _lastResumeTime, "session") is { } seconds)
        {
            _sessionPlaytime += seconds;
            SaveTime();
            Log.Detail($"{LOG_TAG} Recorded session time: {seconds:F2} seconds");
        }
    }

    public void RecordLevelSessionTime()
    {
        if (_isLevelStarted && TakeElapsedSeconds(ref _levelLastResumeTime, "level session") is { } seconds)
        {
            _levelSessionTime += seconds;
            SaveManager.SetCurrentLevelPlayTime(levelGameType, (float)_levelSessionTime);
            Log.Detail(
                $"{LOG_TAG} Recorded level session time: {seconds:F2} seconds, total: {_levelSessionTime:F2} seconds, "
                    + $"saved to CurrentLevelPlayTime: {SaveManager.GetCurrentLevelPlayTime(levelGameType)}"
            );
        }
    }

    private static DateTime AddSecondsIfSet(DateTime time, double seconds) =>
        time == DateTime.MinValue ? time : time.AddSeconds(seconds);

    /// <summary>
    /// Returns the seconds since the given time, or null if they are negative or implausibly many. Then sets the given
    /// time to the current time.
    /// </summary>
    private static double? TakeElapsedSeconds(ref DateTime since, string description)
    {
        var now = CurrentTime;
        var seconds = (now - since).TotalSeconds;
        since = now;
        if (seconds is >= 0 and <= MaxIntervalSeconds)
        {
            return seconds;
        }

        Log.Warning($"{LOG_TAG} Invalid {description} time calculated: {seconds} seconds. Skipping.");
        return null;
    }

    private void StartSession()
    {
        _sessionPlaytime = 0;
        _lastResumeTime = CurrentTime;
        _levelLastResumeTime = _isLevelStarted ? CurrentTime : DateTime.MinValue;
    }

    private void Resume()
    {
        _lastResumeTime = CurrentTime;
        if (_levelLastResumeTime != DateTime.MinValue)
        {
            _levelLastResumeTime = _lastResumeTime;
        }
    }

    private void StopLevel()
    {
        _isLevelStarted = false;
        Log.Info($"{LOG_TAG} stopped with elapsed time: {_levelSessionTime}");
    }

    private void RecordTimes()
    {
        if (!isUnfocused)
        {
            RecordSessionTime();
            RecordLevelSessionTime();
        }
    }

    private void OnApplicationPause(bool paused) => OnApplicationFocus(!paused);

    private void OnApplicationFocus(bool focused)
    {
        if (!focused)
        {
            RecordTimes();
        }
        else if (isUnfocused)
        {
            Resume();
            RefreshTimeZone().Forget();
        }

        isUnfocused = !focused;
    }

    /// <summary>Saves the play time in whole seconds and keeps the fraction for the next call.</summary>
    private void SaveTime()
    {
        if (!_isInitialized || !PlayerSave.Initialized)
        {
            return;
        }

        var seconds = (long)_sessionPlaytime;
        _sessionPlaytime -= seconds;
        PlayerSave.Instance.Playtime += seconds;
        Log.Detail($"{LOG_TAG} Saved playtime: {seconds} seconds");
        Numbers.SendUserProperty(UserPropertyKeys.Playtime, PlayerSave.Instance.Playtime);
        var date = VexDateTime.LocalNow.ToString(AnalyticsController.DATE_FORMAT, CultureInfo.InvariantCulture);
        if (date != _lastSentLocalDate)
        {
            _lastSentLocalDate = date;
            Numbers.SendUserProperty(UserPropertyKeys.LocaleDate, date);
        }
    }
}
