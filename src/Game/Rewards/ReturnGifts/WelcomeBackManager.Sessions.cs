namespace Lexora.WelcomeBack;

/// <content>Checks at each start whether the player was away long enough to receive return gifts.</content>
public sealed partial class WelcomeBackManager
{
    private WelcomeBackFeatureState? _lastPublishedState;
    private (bool Available, int? Day)? _lastSynced;
    private Routine? watch;

    public void EvaluateAndUpdate()
    {
        EvaluateFeatureStateOnSessionStart();
        UpdateOfferUserProperties();
    }

    public void EvaluateFeatureStateOnSessionStart()
    {
        var save = SaveData;
        var now = TimerService.CurrentTime;
        var last = SavedDate.Read(save.lastKnownLoginTime);
        if (!IsEnabled)
        {
            if (IsRunning)
            {
                Finish(now);
            }
        }
        else
        {
            // Players who started before this feature existed have no saved login time, so use the timer's last played
            // date.
            last = last > DateTime.MinValue ? last : TimerService.Instance.PreviousLastPlayedDate;
            var away = last > DateTime.MinValue ? now - last : TimeSpan.Zero;
            if (
                away.TotalSeconds >= Settings.returnAfterLastLoginSec
                && !WelcomeBackSaveData.IsSameReturn(SavedDate.Read(save.currentCycleStartTime), now)
                && (save.HasActiveCycle || save.isCompletedCycle || save.currentCycleStartTime.Length == 0)
            )
            {
                save.StartReturn(now);
                WelcomeBackAnalytics.SendCycleStarted(away);
            }
        }

        save.lastKnownLoginTime = SavedDate.Write(now);
        SyncToCloud();
        NotifyStateIfChanged();
    }

    /// <summary>Counts a completed level as activity, so that long sessions don't look like absence.</summary>
    public void OnNotify(LevelCompletedEvent completed)
    {
        SaveData.lastKnownLoginTime = SavedDate.Write(TimerService.CurrentTime);
        SyncToCloud();
    }

    /// <summary>Debug action: simulates a long absence.</summary>
    public void RunDebugTestLongInactivity()
    {
        SaveData.ResetCycle();
        SaveData.lastKnownLoginTime = SavedDate.Write(
            TimerService.Instance.StartTime.AddSeconds(-Settings.returnAfterLastLoginSec)
        );
        DebugEvaluate();
    }

    /// <summary>Debug action: resets the return gifts.</summary>
    public void RunDebugResetSaveData()
    {
        SaveData.ResetCycle();
        DebugEvaluate();
    }

    /// <summary>Debug action: makes the next gift available.</summary>
    public void RunDebugUnlockNextDay()
    {
        if (IsRunning)
        {
            SaveData.lastCollectedRewardTime = SavedDate.Write(
                Clock.UtcNow.AddSeconds(-Settings.dailyRewardNewDayTime - 1)
            );
            DebugEvaluate();
        }
    }

    protected override void OnEnabled()
    {
        var timer = TimerService.Instance;
        Subscribe(NotifyStateIfChanged, on => timer.OnClockChanged += on, off => timer.OnClockChanged -= off);
        Subscribe(EvaluateAndUpdate, on => timer.OnInitialized += on, off => timer.OnInitialized -= off);
        if (TimerService.Instance.Initialized)
        {
            EvaluateAndUpdate();
        }
    }

    private void DebugEvaluate()
    {
        SyncToCloud();
        EvaluateFeatureStateOnSessionStart();
    }

    private void NotifyStateIfChanged()
    {
        if (SavedDate.Read(SaveData.lastCollectedRewardTime) > Clock.UtcNow)
        {
            // The last claim lies in the future because the clock was wrong. Start the cooldown now.
            SaveData.lastCollectedRewardTime = SavedDate.Write(Clock.UtcNow);
            SyncToCloud();
        }

        UpdateOfferUserProperties();
        if (watch is not { IsRunning: true } && IsActiveAndEnabled && IsEnabled && IsRunning)
        {
            watch = Run(StateWatchLoop);
        }

        var state = GetState();
        if (state == _lastPublishedState)
        {
            return;
        }

        _lastPublishedState = state;
        OnStateChanged?.Invoke(state);
    }

    /// <summary>
    /// Checks the state until all gifts are collected. Checks regularly, because the system clock can change at any
    /// time.
    /// </summary>
    private async Task StateWatchLoop(CancellationToken token)
    {
        const double CheckInterval = 20;
        while (IsEnabled && IsRunning)
        {
            await Frame.Delay(
                GetTimeUntilNextReward().TotalSeconds is > 0 and < CheckInterval and var timeLeft
                    ? timeLeft
                    : CheckInterval,
                Time.Real,
                token
            );
            NotifyStateIfChanged();
        }
    }

    private void UpdateOfferUserProperties()
    {
        var available = IsEnabled && IsRunning;
        int? day = available ? GetCurrentAvailableRewardDay() : null;
        if ((available, day) != _lastSynced)
        {
            _lastSynced = (available, day);
            WelcomeBackAnalytics.SyncOfferUserProperties(available, day);
        }
    }
}
