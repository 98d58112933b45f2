namespace Lexora.DailyGoals;

/// <summary>Counts what the player does in the levels towards the goals of the day.</summary>
public sealed class DailyGoalsGameplayHooks : Component,
    IEventObserver<LevelStartedEvent>, IEventObserver<LevelCompletedEvent>, IEventObserver<HintUsedEvent>, IEventObserver<LevelRestartEvent>,
    IEventObserver<LevelPausedEvent>, IEventObserver<LevelResumedEvent>, IEventObserver<ScreenTransitionCompletedEvent>
{
    private double? playedSince;
    private bool _shouldTrack;

    private static DailyGoalsManager Manager => DailyGoalsManager.Instance;

    public void OnNotify(LevelStartedEvent started)
    {
        _shouldTrack = Manager.IsUnlocked && !Manager.RewardClaimed && Manager.CompletedCount < Manager.Tasks.Count;
        GoOn();
    }

    public void OnNotify(LevelCompletedEvent completed)
    {
        var levels = LevelManager.Instance;
        AddProgress(DailyGoalType.Levels, 1);
        AddProgress(DailyGoalType.HardLevels, levels.GetCurrentLevelDifficulty() == LevelDifficultyState.Hard ? 1 : 0);
        AddGameplayTime();
        AddProgress(DailyGoalType.Categories, levels.TotalCategories);
        AddProgress(DailyGoalType.Pictures, levels.GetCurrentLevelTotalPictureCategories());
        _shouldTrack = false;
    }

    public void OnNotify(HintUsedEvent used) => AddProgress(DailyGoalType.UseHints, 1);

    public void OnNotify(LevelRestartEvent restart)
    {
        AddGameplayTime();
        GoOn();
    }

    public void OnNotify(LevelPausedEvent paused)
    {
        if (paused.isPaused)
        {
            AddGameplayTime();
        }
    }

    public void OnNotify(LevelResumedEvent resumed) => GoOn();

    public void OnNotify(ScreenTransitionCompletedEvent transition)
    {
        if (transition.screen == ScreenType.MainMenu)
        {
            AddGameplayTime();
            _shouldTrack = false;
        }
    }

    protected override void OnEnabled()
    {
        Object.Stage!.FocusChanged += Look;
        Object.Stage.PauseChanged += Cover;
    }

    protected override void OnDisabled()
    {
        Object.Stage!.FocusChanged -= Look;
        Object.Stage.PauseChanged -= Cover;
    }

    /// <summary>Nobody plays in a window that isn't seen or under an advert.</summary>
    private void Cover(bool isCovered) => Look(!isCovered);

    private void Look(bool isPlayed)
    {
        if (!isPlayed)
        {
            AddGameplayTime();
        }
        else if (ScreenTransitionManager.CurrentScreen == TransitionScreenType.Gameplay)
        {
            GoOn();
        }
    }

    private void GoOn() => playedSince ??= _shouldTrack ? Clock.Game : null;

    private void AddGameplayTime()
    {
        if (playedSince is { } since)
        {
            playedSince = null;
            AddProgress(DailyGoalType.TimeSeconds, (int)Math.Round(Clock.Game - since));
        }
    }

    private void AddProgress(DailyGoalType type, int delta)
    {
        var index = Manager.Tasks.Index().FirstOrDefault(task => task.Item.type == type, (-1, null!)).Index;
        if (_shouldTrack && delta > 0 && index >= 0)
        {
            Manager.SetTaskProgress(type, Manager.ProgressOf(index) + delta);
        }
    }
}
