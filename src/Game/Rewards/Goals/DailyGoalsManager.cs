namespace Lexora.DailyGoals;

/// <summary>Manages the daily goals, and the hints for completing all of them.</summary>
public sealed partial class DailyGoalsManager : SceneSingleton<DailyGoalsManager>, IEventObserver<ItemPurchasedEvent>
{
    private const string RECEIVE_REASON = "daily_goals";

    private readonly List<DailyGoalTask> _tasks = [];
    private DailyGoalsTimerService timer = null!;
    private DailyGoalsGameplayHooks play = null!;

    public event Action? OnNewDay;

    public event Action? OnProgressChanged;

    /// <summary>Earlier days whose goals are complete but whose reward hasn't been granted.</summary>
    public static IEnumerable<int> PendingRewardDays =>
        SaveManager.DailyGoalsReachedDays.Except([
            .. SaveManager.DailyGoalsPaidDays,
            SaveManager.DailyGoalsLastDayKey,
            0,
        ]);

    public IReadOnlyList<DailyGoalTask> Tasks => _tasks;

    /// <summary>Number of hints for completing all goals of the day.</summary>
    public int HintReward { get; private set; } = 1;

    /// <summary>Hints that were granted but not shown yet.</summary>
    public int UnseenReward { get; set; }

    public int CompletedCount => _tasks.Index().Count(task => GetProgress(task.Index) >= task.Item.target);

    public bool RewardClaimed => SaveManager.DailyGoalsRewardClaimed;

    public bool CanClaimReward => _tasks.Count > 0 && CompletedCount == _tasks.Count && !RewardClaimed;

    /// <summary>Whether there are goals that the player can still complete today.</summary>
    public bool HasOpenGoal => IsUnlocked && !RewardClaimed && CompletedCount < _tasks.Count;

    /// <summary>Number of the current day in the ten-day cycle of daily goals, starting at 1.</summary>
    public int DayIndex => DailyGoalsTimerService.CalculateDayIndex(SaveManager.DailyGoalsLastDayKey);

    /// <summary>
    /// Whether the daily goals are enabled and the player has won the level that unlocks them. They are unlocked one
    /// level later if the tutorial for color levels would start at the same time.
    /// </summary>
    public bool IsUnlocked
    {
        get
        {
            var first = Settings.dailyGoals;
            var level = SaveManager.CurrentLevel;
            var isColorTutorialDue =
                ColorLevelsManager.IsColorLevelsEnabled
                && first + 1 == Settings.ColorLevels_UnlockLevel
                && level == first + 1;
            return Settings.IsDailyGoalEnabled && !isColorTutorialDue && level > Math.Max(first, 1);
        }
    }

    private static DailyGoalsSegmentationData Table =>
        ConfigController.Instance.GetConfig<DailyGoalsCollection>().GetSegmentationData();

    private GameplaySettings Settings => ConfigController.ConfigNullChecker(ref field);

    public int GetProgress(int task) => SaveManager.DailyGoalsPerTaskProgress.ElementAtOrDefault(task);

    /// <summary>Sets the progress of a goal. Lower values than the current one are ignored.</summary>
    public void SetTaskProgress(DailyGoalType type, int value)
    {
        var index = _tasks.FindIndex(task => task.type == type);
        if (index < 0 || value <= GetProgress(index))
        {
            return;
        }

        var task = _tasks[index];
        var previous = GetProgress(index);
        SaveManager.DailyGoalsPerTaskProgress =
        [
            .. _tasks.Select((_, other) => other == index ? value : GetProgress(other)),
        ];
        SaveManager.DailyGoalsCompletedCount = CompletedCount;
        if (CompletedCount == _tasks.Count)
        {
            SaveManager.DailyGoalsReachedDays =
            [
                .. SaveManager.DailyGoalsReachedDays.Union([SaveManager.DailyGoalsLastDayKey]),
            ];
        }

        if (previous < task.target && value >= task.target)
        {
            SaveManager.DailyGoalsLifetimeCompletedTotal++;
            EventManager.Instance.Notify(new DailyGoalsCompleted(type, task.target, DayIndex));
            DailyGoalsAnalytics.TaskCompleted(index + 1);
        }

        if (CompletedCount == _tasks.Count)
        {
            EventManager.Instance.Notify(new DailyGoalsAllTaskCompleted(DayIndex));
        }

        NotifyProgressChanged();
    }

    /// <summary>Grants the day's hints once. Returns their number, or 0 if nothing was granted.</summary>
    public int ClaimReward()
    {
        var hints = ClaimRewardSilently();
        if (hints > 0)
        {
            NotifyProgressChanged();
        }

        return hints;
    }

    public void SetRewardClaimed(bool claimed)
    {
        SaveManager.DailyGoalsRewardClaimed = claimed;
        NotifyProgressChanged();
    }

    public void OnNotify(ItemPurchasedEvent purchased) => SaveManager.DailyGoalsUsePaidSegment = true;

    private void NotifyProgressChanged()
    {
        DailyGoalsAnalytics.UpdateUserPropertiesOnProgressChanged();
        OnProgressChanged?.Invoke();
    }

    /// <summary>Grants the day's hints without notifying listeners.</summary>
    private int ClaimRewardSilently()
    {
        if (!CanClaimReward)
        {
            return 0;
        }

        SaveManager.DailyGoalsRewardClaimed = true;
        return GrantReward(SaveManager.DailyGoalsLastDayKey);
    }

    private int GrantReward(int dayKey)
    {
        SaveManager.DailyGoalsPaidDays = [.. SaveManager.DailyGoalsPaidDays.Union([dayKey])];
        RewardGranter.Grant([new(RewardType.Hints, HintReward)], RECEIVE_REASON);
        return HintReward;
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        Object.Add(new SceneObject("Days") { (timer = new DailyGoalsTimerService()) });
        Object.Add(new SceneObject("Goals in play") { (play = new DailyGoalsGameplayHooks()) });
    }

    protected override void OnEnabled()
    {
        Subscribe(HandleNewDay, on => timer.OnNewDay += on, off => timer.OnNewDay -= off);
        SaveManager.DailyGoalsUsePaidSegment = SaveManager.PurchaseCount > 0;
        HandleNewDay();
    }
}
