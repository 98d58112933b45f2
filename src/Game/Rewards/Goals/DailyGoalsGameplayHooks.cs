/*
 * Turns level, hint, pause and screen events into progress in DailyGoalsManager. Counted goals are
 * added as their events arrive, while play time is measured from playedSince and added in whole
 * seconds when the timer stops or the level restarts. Everything passes through AddProgress, which
 * decides whether the level counts and whether the day has a goal of that type.
 */
namespace Lexora.DailyGoals;

/// <summary>Counts the player's progress in levels towards the daily goals.</summary>
public sealed class DailyGoalsGameplayHooks
    : Component,
        IEventObserver<LevelStartedEvent>,
        IEventObserver<LevelCompletedEvent>,
        IEventObserver<HintUsedEvent>,
        IEventObserver<LevelRestartEvent>,
        IEventObserver<LevelPausedEvent>,
        IEventObserver<LevelResumedEvent>,
        IEventObserver<ScreenTransitionCompletedEvent>
{
    /// <summary>
    /// Value of Clock.Game up to which play time has been added, or null while the timer is
    /// stopped.
    /// </summary>
    private double? playedSince;

    /// <summary>
    /// Whether there was an open goal at some time during this level. Progress then counts until the level ends, even
    /// after the last goal is complete.
    /// </summary>
    private bool _shouldTrack;

    private static DailyGoalsManager Manager => DailyGoalsManager.Instance;

    public void OnNotify(LevelStartedEvent started)
    {
        _shouldTrack = false;
        ResumeTimer();
    }

    public void OnNotify(LevelCompletedEvent completed)
    {
        var levels = LevelManager.Instance;
        // This first call sets _shouldTrack before any progress is added. If it completes the last
        // open goal, the time, categories and pictures below still count.
        AddProgress(DailyGoalType.Levels, 1);
        AddProgress(DailyGoalType.HardLevels, levels.GetCurrentLevelDifficulty() == LevelDifficultyState.Hard ? 1 : 0);
        StopTimer();
        AddProgress(DailyGoalType.Categories, levels.TotalCategories);
        AddProgress(DailyGoalType.Pictures, levels.GetCurrentLevelTotalPictureCategories());
    }

    public void OnNotify(HintUsedEvent used) => AddProgress(DailyGoalType.UseHints, 1);

    /// <summary>
    /// Adds the time of the abandoned attempt but leaves a running timer on.
    /// </summary>
    public void OnNotify(LevelRestartEvent restart) => AddGameplayTime();

    public void OnNotify(LevelPausedEvent paused)
    {
        if (paused.isPaused)
        {
            StopTimer();
        }
    }

    public void OnNotify(LevelResumedEvent resumed) => ResumeTimer();

    public void OnNotify(ScreenTransitionCompletedEvent transition)
    {
        if (transition.screen == ScreenType.MainMenu)
        {
            StopTimer();
        }
    }

    /// <summary>Adds the time played so far to the goals of the current day.</summary>
    public void AddGameplayTime()
    {
        if (playedSince is { } since)
        {
            // Moves the start forward before reporting, so that no span is counted twice while the
            // timer keeps running.
            playedSince = Clock.Game;
            // Rounds to whole seconds and drops the rest: 12.4 adds 12, and 0.4 gives 0, which
            // AddProgress ignores.
            var seconds = (int)Math.Round(Clock.Game - since);
            AddProgress(DailyGoalType.TimeSeconds, seconds);
            Log.Info($"[DailyGoals]: Added {seconds} seconds!");
        }
    }

    protected override void OnEnabled()
    {
        var stage = Object.Stage!;
        // FocusChanged passes true to run the timer, but PauseChanged passes true to stop it,
        // hence the inverting handler.
        Subscribe(SetTimerRunning, on => stage.FocusChanged += on, off => stage.FocusChanged -= off);
        Subscribe(OnPauseChanged, on => stage.PauseChanged += on, off => stage.PauseChanged -= off);
    }

    /// <summary>Stops the timer while the window is hidden or covered by an ad.</summary>
    private void OnPauseChanged(bool isPaused) => SetTimerRunning(!isPaused);

    private void SetTimerRunning(bool isRunning)
    {
        if (isRunning)
        {
            ResumeTimer();
        }
        else
        {
            StopTimer();
        }
    }

    /// <summary>
    /// Several events can resume the same level, so a start that is already set is kept;
    /// overwriting it would lose time. Outside an active, uncompleted game the timer stays off, for
    /// example when the window regains focus in a menu.
    /// </summary>
    private void ResumeTimer() =>
        playedSince ??= GameManager.Instance is { IsGameActive: true, IsCompleted: false } ? Clock.Game : null;

    private void StopTimer()
    {
        AddGameplayTime();
        // Must follow AddGameplayTime, which needs the old start and sets a new one.
        playedSince = null;
    }

    private void AddProgress(DailyGoalType type, int delta)
    {
        // Checked before the progress is added and even for a delta of 0, so the goal about to be
        // completed still counts as open.
        _shouldTrack |= Manager.HasOpenGoal;
        // Gives -1 if the day has no goal of this type, and the progress is then ignored.
        var index = Manager.Tasks.Index().FirstOrDefault(task => task.Item.type == type, (-1, null!)).Index;
        if (_shouldTrack && delta > 0 && index >= 0)
        {
            Manager.SetTaskProgress(type, Manager.GetProgress(index) + delta);
        }
    }
}
