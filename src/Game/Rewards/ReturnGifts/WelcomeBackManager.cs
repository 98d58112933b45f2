/*
 * Runs a cycle of return gifts, from its start after a long absence to the claim of the last day.
 * The save data holds the progress, and the state, the next day and the countdown are derived from
 * it, the configs and the clock whenever they are asked for. TryCollectCurrentReward advances the
 * save, grants the gift and publishes the new state. While a cycle runs, a watch loop repeats the
 * state check, so that listeners also learn when a countdown ends.
 */
using System.Diagnostics.CodeAnalysis;

namespace Lexora.WelcomeBack;

/// <summary>Manages the gifts for returning players: one per day until all are collected.</summary>
public sealed partial class WelcomeBackManager : SceneSingleton<WelcomeBackManager>, IEventObserver<LevelCompletedEvent>
{
    private const string RECEIVE_REASON = "return_gift";

    public event Action<WelcomeBackFeatureState>? OnStateChanged;

    [Unused]
    public event Action<int, IReadOnlyList<Reward>>? OnRewardCollected;

    public bool IsEnabled =>
        SaveManager.HasReached(ConfigController.Instance.GetConfig<GameplaySettings>().welcomeBackOffer)
        && Collection.WelcomeBackDays.Count > 0;

    public bool HasActiveCycle => SaveData.HasActiveCycle;

    public bool IsCycleCompleted => SaveData.isCompletedCycle;

    public bool IsAutoCollectEnabled => Settings.IsRewardAutoCollect;

    /// <summary>
    /// Takes the highest day number, not the number of entries: days 1, 2 and 7 give 7. The
    /// appended 1 keeps Max from throwing on an empty table and keeps the upper bound of
    /// NextRewardDay valid.
    /// </summary>
    public int TotalRewardDays => Collection.WelcomeBackDays.Select(static day => day.day).Append(1).Max();

    public int ClaimedDays => SaveData.currentClaimedDayIndex;

    /// <summary>
    /// With 7 days, 0 claimed days give 1, 3 give 4, and 7 stay at 7.
    /// </summary>
    public int NextRewardDay => Math.Clamp(ClaimedDays + 1, 1, TotalRewardDays);

    public WelcomeBackSaveData SaveData => SaveManager.WelcomeBack ?? new();

    private bool IsRunning => HasActiveCycle && !IsCycleCompleted;

    private WelcomeBackCollection Collection => ConfigController.ConfigNullChecker(ref field);

    private WelcomeBackSettings Settings => ConfigController.ConfigNullChecker(ref field);

    public WelcomeBackFeatureState GetState() => GetState(Clock.UtcNow);

    /// <summary>
    /// The order of the cases matters: a disabled feature is Inactive even in the middle of a
    /// cycle, and a completed cycle is Completed whether or not it still counts as active.
    /// </summary>
    public WelcomeBackFeatureState GetState(DateTime now) =>
        this switch
        {
            { IsEnabled: false } => WelcomeBackFeatureState.Inactive,
            { IsCycleCompleted: true } => WelcomeBackFeatureState.Completed,
            { HasActiveCycle: false } => WelcomeBackFeatureState.Inactive,
            _ => CanCollectNow(now)
                ? WelcomeBackFeatureState.ActiveRewardAvailable
                : WelcomeBackFeatureState.ActiveTimerRunning,
        };

    public bool CanCollectNow() => CanCollectNow(Clock.UtcNow);

    /// <summary>
    /// The first gift needs no wait. After that, DateTime.MinValue means that no claim time is
    /// known; without the check for it, any time would count as late enough.
    /// </summary>
    public bool CanCollectNow(DateTime now) =>
        IsRunning
        && (ClaimedDays == 0 || (GetNextAvailabilityTime() is var next && next > DateTime.MinValue && now >= next));

    /// <summary>Returns when the next gift can be collected, or <see cref="DateTime.MinValue"/> for never.</summary>
    public DateTime GetNextAvailabilityTime() =>
        !IsRunning ? DateTime.MinValue
        : ClaimedDays == 0 ? SavedDate.Read(SaveData.currentCycleStartTime)
        : SavedDate.Read(SaveData.lastCollectedRewardTime) is var last && last > DateTime.MinValue
            ? last.AddSeconds(Settings.DailyRewardNewDayTime)
        : DateTime.MinValue;

    public TimeSpan GetTimeUntilNextReward()
    {
        var now = Clock.UtcNow;
        var next = GetNextAvailabilityTime();
        // Zero can mean that a gift is ready or that there is nothing to wait for. GetState tells
        // these cases apart.
        return next > now && !CanCollectNow(now) ? next - now : TimeSpan.Zero;
    }

    /// <summary>
    /// With 2 claimed days, days 1 and 2 are Claimed, day 3 is Available even during its countdown,
    /// and later days are Locked. Testing Claimed first keeps the last day claimed, as
    /// NextRewardDay stops there.
    /// </summary>
    public WelcomeBackDayState GetDayState(int day) =>
        ClaimedDays >= day ? WelcomeBackDayState.Claimed
        : IsRunning && day == NextRewardDay ? WelcomeBackDayState.Available
        : WelcomeBackDayState.Locked;

    public IReadOnlyList<WelcomeBackDayConfig> GetCalendarData() =>
        [.. Collection.WelcomeBackDays.OrderBy(static day => day.day)];

    public IReadOnlyList<Reward> GetRewardsForDay(int day) =>
        Collection.WelcomeBackDays.FirstOrDefault(known => known.day == day)?.rewards ?? [];

    public IReadOnlyList<Reward> GetCurrentDayRewards() => GetRewardsForDay(NextRewardDay);

    /// <summary>
    /// With 2 claimed days this is 2 during the countdown and 3 once the gift is ready, so the
    /// synced user property changes at that moment too.
    /// </summary>
    public int GetCurrentAvailableRewardDay() => CanCollectNow() ? NextRewardDay : ClaimedDays;

    public PopUp? OpenPopup(WelcomeBackOpenReason reason)
    {
        // The showing is only reported if the popup really opened.
        if (!IsRunning || PopUpsManager.ShowPopUp<WelcomeBackPopUpView>() is not { } popUp)
        {
            return null;
        }

        WelcomeBackAnalytics.SendPopupShown(reason, NextRewardDay, GetCurrentDayRewards());
        return popUp;
    }

    /// <summary>Opens the popup automatically if a gift is available.</summary>
    public bool TryOpenAutoCollectPopup([NotNullWhen(true)] out PopUp? popUp)
    {
        popUp = null;
        if (
            !IsAutoCollectEnabled
            || GetState() != WelcomeBackFeatureState.ActiveRewardAvailable
            || PopUpsManager.IsOpen<WelcomeBackPopUpView>()
        )
        {
            return false;
        }

        popUp = OpenPopup(WelcomeBackOpenReason.Auto);
        return popUp != null;
    }

    /// <summary>Grants the gift of the day if it is available.</summary>
    public bool TryCollectCurrentReward(string reason)
    {
        var now = Clock.UtcNow;
        if (!CanCollectNow(now))
        {
            return false;
        }

        var save = SaveData;
        // Read the day and its rewards before changing the save, because a higher claimed index
        // moves NextRewardDay to the following day.
        var day = NextRewardDay;
        var rewards = GetRewardsForDay(day);
        WelcomeBackAnalytics.SendCollectTapped(reason, day);
        save.currentClaimedDayIndex = save.lastCollectedDay = day;
        save.lastCollectedRewardTime = SavedDate.Write(now);
        if (day >= TotalRewardDays)
        {
            Finish(now);
            WelcomeBackAnalytics.SendCycleCompleted();
        }

        RewardGranter.Grant(rewards, RECEIVE_REASON, reportsCoins: false);
        SyncToCloud();
        // Listeners read the manager again, so this must come after the save has advanced.
        NotifyStateIfChanged();
        OnRewardCollected?.Invoke(day, rewards);
        WelcomeBackAnalytics.SendRewardCollected(day, rewards);
        return true;
    }

    public void SyncToCloud() => SaveManager.SaveWelcomeBack();

    /// <summary>
    /// Also ends a running cycle when the feature is disabled, so completion doesn't prove that all
    /// gifts were claimed. Callers must sync the save afterwards.
    /// </summary>
    private void Finish(DateTime now)
    {
        var save = SaveData;
        save.isCompletedCycle = save.isDismissed = true;
        save.lastDismissedTime = SavedDate.Write(now);
    }
}
