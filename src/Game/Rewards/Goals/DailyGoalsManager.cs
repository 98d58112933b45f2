namespace Lexora.DailyGoals;

/// <summary>A few small goals for each day, and hints for reaching all of them.</summary>
public sealed partial class DailyGoalsManager : SceneSingleton<DailyGoalsManager>, IEventObserver<ItemPurchasedEvent>
{
    private const string RECEIVE_REASON = "daily_goals";

    private readonly List<DailyGoalTask> _tasks = [];
    private DailyGoalsTimerService timer = null!;
    private DailyGoalsGameplayHooks play = null!;

    public event Action? OnNewDay;

    public event Action? OnProgressChanged;

    /// <summary>Former days whose goals were reached, and nobody has paid.</summary>
    public static IEnumerable<int> PendingRewardDays =>
        SaveManager.DailyGoalsReachedDays.Except([
            .. SaveManager.DailyGoalsPaidDays,
            SaveManager.DailyGoalsLastDayKey,
            0,
        ]);

    public IReadOnlyList<DailyGoalTask> Tasks => _tasks;

    /// <summary>The hints that the day brings.</summary>
    public int HintReward { get; private set; } = 1;

    /// <summary>Hints that were paid and not yet shown.</summary>
    public int UnseenReward { get; set; }

    public int CompletedCount => _tasks.Index().Count(task => GetProgress(task.Index) >= task.Item.target);

    public bool RewardClaimed => SaveManager.DailyGoalsRewardClaimed;

    public bool CanClaimReward => _tasks.Count > 0 && CompletedCount == _tasks.Count && !RewardClaimed;

    /// <summary>Whether there is something to play for.</summary>
    public bool HasOpenGoal => IsUnlocked && !RewardClaimed && CompletedCount < _tasks.Count;

    /// <summary>The day in play, from 1 to 10.</summary>
    public int DayIndex => DailyGoalsTimerService.CalculateDayIndex(SaveManager.DailyGoalsLastDayKey);

    /// <summary>A lesson that the same level brings comes first.</summary>
    public bool IsUnlocked
    {
        get
        {
            var (first, level) = (Settings.dailyGoals, SaveManager.CurrentLevel);
            var yields =
                ColorLevelsManager.IsColorLevelsEnabled
                && first + 1 == Settings.ColorLevels_UnlockLevel
                && level == first + 1;
            return Settings.IsDailyGoalEnabled && !yields && level > Math.Max(first, 1);
        }
    }

    private static DailyGoalsSegmentationData Table =>
        ConfigController.Instance.GetConfig<DailyGoalsCollection>().GetSegmentationData();

    private GameplaySettings Settings => ConfigController.ConfigNullChecker(ref field);

    public int GetProgress(int task) => SaveManager.DailyGoalsPerTaskProgress.ElementAtOrDefault(task);

    /// <summary>Raises a goal to this value; it never falls.</summary>
    public void SetTaskProgress(DailyGoalType type, int value)
    {
        var index = _tasks.FindIndex(task => task.type == type);
        if (index < 0 || value <= GetProgress(index))
        {
            return;
        }

        var (task, previous) = (_tasks[index], GetProgress(index));
        SaveManager.DailyGoalsPerTaskProgress =
        [
            .. _tasks.Select((_, place) => place == index ? value : GetProgress(place)),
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

    /// <summary>Pays the day's hints, once, and tells how many; 0 when there is nothing to pay.</summary>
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

    /// <summary>What is taken is paid at once, before anybody hears of it.</summary>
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
        timer.OnNewDay += HandleNewDay;
        SaveManager.DailyGoalsUsePaidSegment = SaveManager.PurchaseCount > 0;
        HandleNewDay();
    }

    protected override void OnDisabled() => timer.OnNewDay -= HandleNewDay;
}
