namespace Lexora.DailyChallenge;

/// <summary>The calendar: a page for each month, the vase that its days earn, and the way into a day.</summary>
public sealed partial class DailyChallengePopUpView : PopUp, IEventObserver<RewardedAdLoadedEvent>
{
    private const string IS_CONFIRMATION = "IsConfirmation";

    private int currentYear;
    private int currentMonth;
    private string selectedDayKey = "";
    private DateTime today;

    private static DailyChallengeManager Manager => DailyChallengeManager.Instance;

    public override void AppearSound() => AudioService.PlaySFX("daily_challenges_entry");

    /// <summary>Whoever closes it has seen its hints.</summary>
    public override void Close()
    {
        if (ftueView.Object.Active)
        {
            ftueView.Object.Active = false;
            SetSystemBackInput(true);
            Manager.IsFtueCompleted = true;
        }

        base.Close();
    }

    public void PreviousMonth() => Turn(-1);

    public void NextMonth() => Turn(1);

    /// <summary>A past day can be played from now on.</summary>
    public void OnNotify(RewardedAdLoadedEvent loaded) => ShowPlayState();

    /// <summary>Whether the player can leave without playing.</summary>
    internal void SetClosable(bool isClosable)
    {
        SetSystemBackInput(isClosable);
        closeButtons.Active = isClosable;
    }

    protected override void OnEnabled()
    {
        base.OnEnabled();
        if (TransitionScreen.Up != null)
        {
            ComeAtOnce();
        }

        DailyChallengeDayView.OnDaySelected += HandleDaySelected;
        today = VexDateTime.LocalNow.Date;
        ftueView.Object.Active = Manager is { IsUnlocked: true, IsFtueCompleted: false };
        SetClosable(!ftueView.Object.Active || !Manager.ForceInternalTutorial);
        string? justCompleted = null;
        if (DailyChallengeManager.ActiveLevel is { } active)
        {
            Initialize(active.year, active.month, next: false, instant: true, null);
        }
        else if ((justCompleted = Manager.JustCompletedDay) != null && ParseJustCompleted(justCompleted, out var year, out var month))
        {
            Initialize(year, month, next: false, instant: true, justCompleted);
        }
        else
        {
            Initialize(today.Year, today.Month, next: false, instant: true, null);
        }

        Manager.JustCompletedDayShown();
        Run(FollowDays);
    }

    protected override void OnDisabled()
    {
        DailyChallengeDayView.OnDaySelected -= HandleDaySelected;
        base.OnDisabled();
    }

    private static bool ParseJustCompleted(string dayKey, out int year, out int month)
    {
        if (DailyChallengeManager.ParseDateKey(dayKey, out year, out month, out _))
        {
            return true;
        }

        Log.Error($"[DailyChallengePopUpView] Failed to parse JustCompletedDay key: {dayKey}");
        return false;
    }

    /// <summary>Turns to the new day at midnight.</summary>
    private async Task FollowDays(CancellationToken token)
    {
        while (IsAwake)
        {
            await DailyChallengeManager.NextDay(today, token);
            var isOfToday = (currentYear, currentMonth) == (today.Year, today.Month);
            today = VexDateTime.LocalNow.Date;
            if (IsAwake)
            {
                Initialize(isOfToday ? today.Year : currentYear, isOfToday ? today.Month : currentMonth, next: false, instant: true, null);
            }
        }
    }

    private void Initialize(int year, int month, bool next, bool instant, string? justCompletedDayKey)
    {
        (currentYear, currentMonth) = (year, month);
        monthSelectionView.Initialize(Manager.GetMonthData(year, month), year, month, next, instant, justCompletedDayKey);
        var first = new DateTime(year, month, 1);
        previousMonthButton.Interactable = first > DateTime.MinValue;
        nextMonthButton.Interactable = first.AddMonths(1) <= new DateTime(today.Year, today.Month, 1);
        HandleDaySelected(DefaultDay(year, month, justCompletedDayKey));
        if (ftueView.Object.Active)
        {
            ftueView.Aim();
        }
    }

    /// <summary>The day that was begun; else today; else the first of the month. Where that is won, the next one that can be played.</summary>
    private string DefaultDay(int year, int month, string? justCompletedDayKey)
    {
        if (DailyChallengeManager.ActiveLevel is { } active && (active.year, active.month) == (year, month))
        {
            return DailyChallengeManager.GetDateKey(year, month, active.day);
        }

        var (first, last) = (year, month) == (today.Year, today.Month) ? (today.Day, today.Day) : (1, DateTime.DaysInMonth(year, month));
        var won = DailyChallengeManager.ParseDateKey(justCompletedDayKey, out _, out _, out var day) ? day : first;
        return DailyChallengeManager.GetDateKey(year, month, !IsWon(first) ? first : Enumerable.Range(1, last)
            .Where(other => !IsWon(other)).OrderBy(other => other > won).ThenBy(other => Math.Abs(other - won)).FirstOrDefault(first));

        bool IsWon(int other) => DailyChallengeManager.IsDateCompleted(year, month, other);
    }

    private void Turn(int months)
    {
        var month = new DateTime(currentYear, currentMonth, 1).AddMonths(months);
        Initialize(month.Year, month.Month, next: months > 0, instant: false, null);
    }

    private void HandleDaySelected(string dayKey)
    {
        // Whoever was asked about another day hasn't said yes to this one.
        Confirm(false);
        selectedDayKey = dayKey;
        monthSelectionView.HandleDaySelected(dayKey);
        ShowPlayState();
    }

    private void ShowPlayState()
    {
        var state = Manager.GetDayPlayState(selectedDayKey);
        playButtonView.SetState(state);
        wonText.Active = state == DailyChallengePlayState.Completed;
        playButtonView.Object.Active = !wonText.Active;

        // What it costs is said before the press, and also when it can't be paid.
        var isForAdvert = state == DailyChallengePlayState.New_NotToday;
        advertText.Active = isForAdvert;
        if (isForAdvert)
        {
            var isThere = AdsManager.Instance.IsDailyChallengeRewardedAdAvailable;
            playButtonView.playButton.Interactable = isThere;
            advertText.Get<Caption>()!.Words = isThere ? LexoraKeys.PAST_DAY_ADVERT : LocallyKeys.CHECK_CONNECTION;
        }
    }

    private void OnPlayButtonClicked()
    {
        if (ftueView.IsShowing)
        {
            ftueView.IsShowing = false;
            FTUEManager.Instance.SendTutorialStepAnalyticsEvent(FTUEStep.DailyChallenge);
        }

        switch (playButtonView.GetCurrentState())
        {
            case DailyChallengePlayState.Active:
                Manager.ResumeChallenge(selectedDayKey);
                Close();
                break;
            case DailyChallengePlayState.New_Today or DailyChallengePlayState.New_NotToday:
                Play(isSure: false);
                break;
        }
    }

    private void OnConfirmButtonClicked() => Play(isSure: true);

    private void OnCancelButtonClicked() => Confirm(false);

    private void Play(bool isSure)
    {
        if (Manager.TryPlayNewChallenge(selectedDayKey, isSure, out var needsConfirmation, out _, OnPlayAdWatched))
        {
            Close();
        }
        else if (needsConfirmation)
        {
            confirmButton.SetState(playButtonView.GetCurrentState());
            Confirm(true);
        }
    }

    private void OnPlayAdWatched(bool watched)
    {
        if (watched)
        {
            Close();
            return;
        }

        Log.Info("Ad was not watched, cannot start challenge for past day");
        if (IsAwake)
        {
            ShowPlayState();
        }
    }
}
