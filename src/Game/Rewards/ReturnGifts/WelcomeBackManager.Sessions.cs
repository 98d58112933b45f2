namespace Lexora.WelcomeBack;

/// <content>Each start of the game decides whether the player was away long enough to be welcomed back.</content>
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
        var (save, now) = (SaveData, TimerService.CurrentTime);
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
            // A player from before these gifts was last seen when the timer says so.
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

    /// <summary>Whoever plays is there, however long ago the game was started.</summary>
    public void OnNotify(LevelCompletedEvent completed)
    {
        SaveData.lastKnownLoginTime = SavedDate.Write(TimerService.CurrentTime);
        SyncToCloud();
    }

    /// <summary>For a developer: the player was away for long enough.</summary>
    public void RunDebugTestLongInactivity()
    {
        SaveData.ResetCycle();
        SaveData.lastKnownLoginTime = SavedDate.Write(
            TimerService.Instance.StartTime.AddSeconds(-Settings.returnAfterLastLoginSec)
        );
        DebugEvaluate();
    }

    /// <summary>For a developer: there were no gifts yet.</summary>
    public void RunDebugResetSaveData()
    {
        SaveData.ResetCycle();
        DebugEvaluate();
    }

    /// <summary>For a developer: the time until the next gift is over.</summary>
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
        TimerService.Instance.OnClockChanged += NotifyStateIfChanged;
        TimerService.Instance.OnInitialized += EvaluateAndUpdate;
        if (TimerService.Instance.Initialized)
        {
            EvaluateAndUpdate();
        }
    }

    protected override void OnDisabled()
    {
        TimerService.Instance?.OnClockChanged -= NotifyStateIfChanged;
        TimerService.Instance?.OnInitialized -= EvaluateAndUpdate;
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
            // The clock was ahead.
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

    /// <summary>Until the next gift is ready. It is looked at now and then, since anybody can set the machine's clock.</summary>
    private async Task StateWatchLoop(CancellationToken token)
    {
        const double Look = 20;
        while (IsEnabled && IsRunning)
        {
            await Frame.Delay(
                GetTimeUntilNextReward().TotalSeconds is > 0 and < Look and var left ? left : Look,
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
