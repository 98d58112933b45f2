using System.Diagnostics.CodeAnalysis;

namespace Lexora.DailyChallenge;

/// <summary>
/// Manages the daily challenge, an additional level for each day. Days change at local midnight of the player's device.
/// </summary>
public sealed partial class DailyChallengeManager : SceneSingleton<DailyChallengeManager>
{
    private const string DAILY_CHALLENGE_RECEIVE_REASON = "daily_challenge";
    private const string MONTH_KEY = "MONTH_{X}";
    private const int Trophies = 4;

    private static readonly CatalogReference dailyChallengePopUpRef = CatalogReference.To<DailyChallengePopUpView>();

    /// <summary>Key of the day whose level is being played.</summary>
    private string? currentSelectedDayKey;

    /// <summary>Raised when the introduction of the daily challenge has been shown.</summary>
    public event Action? SplashShownEvent;

    private DailyChallengeSettings _config => ConfigController.ConfigNullChecker(ref field);

    private GameplaySettings _gameplaySettings => ConfigController.ConfigNullChecker(ref field);

    private HolidayConfigs _holidayConfigs => ConfigController.ConfigNullChecker(ref field);

    private static DailyChallengeSaveData? Save => SaveManager.DailyChallenges;

    /// <summary>Whether a month has been completed and its reward hasn't been shown yet.</summary>
    public bool JustCompletedMonth { get; private set; }

    public int JustCompletedMonthInt { get; private set; }

    /// <summary>Whether the trophy animation of a completed month is still pending.</summary>
    public bool IsTrophyAnimationPending { get; set; }

    /// <summary>Whether the reward of a month is being shown or about to be.</summary>
    public bool IsShowingMonthReward =>
        IsTrophyAnimationPending || JustCompletedMonth || PopUpsManager.IsOpen<DailyChallengeRewardPopUp>();

    /// <summary>Whether a day has been completed since the calendar was last opened.</summary>
    public bool JustCompletedChallenge { get; private set; }

    public string? JustCompletedDay { get; private set; }

    public bool IsEnabled =>
        _gameplaySettings.IsDailyChallengesEnabled
        && LevelsRepositoryService.Instance.IsDailyChallengeCollectionAvailable;

    public bool IsUnlocked => SaveManager.HasReached(UnlockLevel);

    public int UnlockLevel => _gameplaySettings.dailyChallenges;

    [Unused]
    public int TotalLevels => LevelsRepositoryService.Instance.TotalDailyChallengeLevels;

    /// <summary>Number of the level that was started last. Each new day gets the next level.</summary>
    public int CurrentLevelIndex
    {
        get => Save?.CurrentLevelIndex ?? 0;
        set => Change(save => save.CurrentLevelIndex = value);
    }

    public bool IsSplashShown
    {
        get => Save?.IsSplashShown == true;
        set => Change(save => save.IsSplashShown = value);
    }

    public bool IsFtueCompleted
    {
        get => Save?.IsFTUECompleted == true;
        set => Change(save => save.IsFTUECompleted = value);
    }

    public bool ForceFTUE => _config.ForceFTUE;

    public bool ForceInternalTutorial => _config.ForceInternalTutorial;

    public int HintsPrize => _config.HintsPrize;

    /// <summary>Whether a daily challenge is in progress. False if its saved date is invalid.</summary>
    public static bool HasActiveLevel => ActiveLevel != null;

    /// <summary>The day whose challenge has been started but not completed, or null.</summary>
    public static ActiveChallengeSaveEntry? ActiveLevel =>
        Save?.activeChallenge is { IsValid: true } active ? active : null;

    public static bool IsActiveLevelCompleted =>
        ActiveLevel is { } active && IsDateCompleted(active.year, active.month, active.day);

    private static DateTime Today => VexDateTime.LocalNow.Date;

    public static bool IsActiveLevel(int year, int month, int day) =>
        ActiveLevel is { } active && (active.year, active.month, active.day) == (year, month, day);

    public static bool IsDateCompleted(int year, int month, int day) => Save?.IsCompleted(year, month, day) == true;

    public static bool IsMonthCompleted(int year, int month) =>
        Save is { } save
        && Enumerable.Range(1, DateTime.DaysInMonth(year, month)).All(day => save.IsCompleted(year, month, day));

    public static bool IsMonthCollected(int year, int month) => Save?.IsTrophyCollected(year, month) == true;

    /// <summary>Returns the index of the month's trophy, or -1 if the player hasn't collected it.</summary>
    [Unused]
    public static int GetMonthTrophyType(int year, int month) =>
        IsMonthCollected(year, month) ? (month + year * 12) % Trophies : -1;

    public static string GetMonthName(int month) =>
        Locally.GetLocal(MONTH_KEY.Replace("{X}", EventParameters.ToInvariantString(month)));

    public static string GetDateKey(int year, int month, int day) =>
        string.Format(CultureInfo.InvariantCulture, "{0:D4}-{1:D2}-{2:D2}", year, month, day);

    public static string GetDateKey(DateTime date) => GetDateKey(date.Year, date.Month, date.Day);

    public static bool ParseDateKey([NotNullWhen(true)] string? dayKey, out int year, out int month, out int day)
    {
        year = 0;
        month = 0;
        day = 0;
        return dayKey?.Split('-') is [var first, var second, var third]
            && int.TryParse(first, CultureInfo.InvariantCulture, out year)
            && int.TryParse(second, CultureInfo.InvariantCulture, out month)
            && int.TryParse(third, CultureInfo.InvariantCulture, out day);
    }

    /// <summary>
    /// Completes when the local date changes. Checks the date regularly, because the player can change the clock.
    /// </summary>
    public static async Task WaitForNextDay(DateTime today, CancellationToken token)
    {
        const double MaxCheckInterval = 20;
        while (Today == today)
        {
            await Frame.Delay(
                Math.Clamp(VexDateTime.UntilMidnight(Clock.UtcNow).TotalSeconds + 0.01, 0.01, MaxCheckInterval),
                Time.Real,
                token
            );
        }
    }

    public string? GetHolidayForDate(DateTime date) =>
        _holidayConfigs.GetHoliday(Locally.SelectedLanguage, date.Month, date.Day);

    public DailyChallengeMonthData GetMonthData(int year, int month) =>
        new(
            IsMonthCompleted(year, month),
            [
                .. from day in Enumerable.Range(1, DateTime.DaysInMonth(year, month))
                let date = new DateTime(year, month, day)
                let state = date > Today ? DailyChallengeState.Locked
                : IsDateCompleted(year, month, day) ? DailyChallengeState.Completed
                : DailyChallengeState.Unlocked
                select new DailyChallengeDayData(GetDateKey(date), state, GetHolidayForDate(date)),
            ]
        );

    public DailyChallengePlayState GetDayPlayState(string? dayKey)
    {
        if (!ParseDateKey(dayKey, out var year, out var month, out var day))
        {
            Log.Error($"[DailyChallengeManager] Invalid dayKey: {dayKey}");
            return DailyChallengePlayState.New_NotToday;
        }

        var date = new DateTime(year, month, day);
        return IsActiveLevel(year, month, day) ? DailyChallengePlayState.Active
            : IsDateCompleted(year, month, day) ? DailyChallengePlayState.Completed
            : date > Today ? DailyChallengePlayState.Locked
            : RequiresRewardedAd(year, month, day) ? DailyChallengePlayState.New_NotToday
            : DailyChallengePlayState.New_Today;
    }

    /// <summary>
    /// Whether the day is in the past and requires watching an ad. A started day doesn't require another ad.
    /// </summary>
    public bool RequiresRewardedAd(int year, int month, int day) =>
        _config.RewardedAds
        && !IsActiveLevel(year, month, day)
        && !IsDateCompleted(year, month, day)
        && new DateTime(year, month, day) < Today;

    /// <summary>Opens the calendar.</summary>
    public async Task ShowPopUp(string reason)
    {
        var view = await AssetCatalogLoader.LoadComponentAsync<DailyChallengePopUpView>(
            dailyChallengePopUpRef,
            Destruction
        );
        if (PopUpsManager.ShowPopUp(view) != null)
        {
            DailyChallengeAnalytics.SendDailyChallengeScreenShown(reason);
            DailyChallengePopUpShown();
        }
    }

    /// <summary>After a completed day, shows the calendar, and the reward if the month is complete.</summary>
    public async Task ShowCompletionPopups(CancellationToken token)
    {
        if (JustCompletedChallenge)
        {
            await ShowPopUp("win_auto");
            await Frame.Until(() => !IsTrophyAnimationPending, token);
        }

        if (!JustCompletedMonth)
        {
            TryCompleteMergedMonth();
        }

        if (JustCompletedMonth)
        {
            CompleteMonthPopUpShown();
            PopUpsManager.ShowPopUp<DailyChallengeRewardPopUp>();
        }

        await PopUpsManager.WhenAllClosed(token);
    }

    /// <summary>
    /// Shows the popup that introduces the daily challenge, unless the player has already seen it. The lobby button
    /// opens with this popup, or at the next level.
    /// </summary>
    public void TryShowSplash()
    {
        if (IsEnabled && IsUnlocked && !IsSplashShown)
        {
            PopUpsManager.ShowPopUp<DailyChallengeSplashView>();
        }
    }

    public void SplashShown()
    {
        IsSplashShown = true;
        SplashShownEvent?.Invoke();
    }

    public void CompleteMonthPopUpShown() => JustCompletedMonth = false;

    public void DailyChallengePopUpShown() => JustCompletedChallenge = false;

    public void JustCompletedDayShown() => JustCompletedDay = null;

    public void SyncToCloud() => SaveManager.SaveDailyChallenges();

    protected override void OnStarted() => DailyChallengeAnalytics.SetUserPropertiesOnInit();

    protected override void OnDestroyed() => AssetCatalogLoader.Release(dailyChallengePopUpRef);

    private void Change(Action<DailyChallengeSaveData> change)
    {
        if (Save is { } save)
        {
            change(save);
            SyncToCloud();
        }
    }
}
