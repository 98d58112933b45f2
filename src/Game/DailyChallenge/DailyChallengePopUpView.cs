/*
 * Opens on a month, shows the state of the selected day and starts or resumes its level. Every
 * change of month goes through the private Initialize, which fills the month view and then selects
 * a day. HandleDaySelected, which also handles the event of the day cells, ends in ShowPlayState,
 * which updates the buttons. A click asks the manager to play, after which the popup closes, asks
 * for confirmation or stays open. RefreshAtMidnight initializes the calendar again when the date
 * changes.
 */
namespace Lexora.DailyChallenge;

/// <summary>
/// The calendar of the daily challenge, with a page for each month, its trophy and a button to play the selected day.
/// </summary>
public sealed partial class DailyChallengePopUpView : PopUp, IEventObserver<RewardedAdLoadedEvent>
{
    private const string IS_CONFIRMATION = "IsConfirmation";

    private int currentYear;
    private int currentMonth;
    private string selectedDayKey = "";
    /// <summary>
    /// The date the calendar treats as today. It changes only in OnEnabled and RefreshAtMidnight,
    /// so the default day and the last reachable month stay consistent in between.
    /// </summary>
    private DateTime today;

    private static DailyChallengeManager Manager => DailyChallengeManager.Instance;

    public override void AppearSound() => AudioService.PlaySFX("daily_challenges_entry");

    /// <summary>Closes the calendar, and completes its tutorial if it is running.</summary>
    public override void Close()
    {
        // Closing counts as completing the tutorial. Back input is enabled again because
        // SetClosable may have turned it off.
        if (ftueView.Object.Active)
        {
            ftueView.Object.Active = false;
            SetSystemBackInput(true);
            Manager.IsFtueCompleted = true;
        }

        base.Close();
    }

    public void PreviousMonth() => ChangeMonth(-1);

    public void NextMonth() => ChangeMonth(1);

    /// <summary>Enables the play button of past days once an ad is available.</summary>
    public void OnNotify(RewardedAdLoadedEvent loaded) => ShowPlayState();

    /// <summary>Sets whether the player can close the calendar without playing.</summary>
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
            OpenInstantly();
        }

        Subscribe(
            HandleDaySelected,
            on => DailyChallengeDayView.OnDaySelected += on,
            off => DailyChallengeDayView.OnDaySelected -= off
        );
        today = VexDateTime.LocalNow.Date;
        ftueView.Object.Active = Manager is { IsUnlocked: true, IsFtueCompleted: false };
        // Reads the tutorial's Active flag, so it must come after the line that sets it. Closing
        // is blocked only while the tutorial is active and forced.
        SetClosable(!ftueView.Object.Active || !Manager.ForceInternalTutorial);
        // The started day decides the month first, then a day just completed, then today. A key
        // that cannot be parsed is logged and also leads to today's month.
        string? justCompleted = null;
        if (DailyChallengeManager.ActiveLevel is { } active)
        {
            Initialize(active.year, active.month, next: false, instant: true, null);
        }
        else if (
            (justCompleted = Manager.JustCompletedDay) != null
            && ParseJustCompleted(justCompleted, out var year, out var month)
        )
        {
            Initialize(year, month, next: false, instant: true, justCompleted);
        }
        else
        {
            Initialize(today.Year, today.Month, next: false, instant: true, null);
        }

        Manager.JustCompletedDayShown();
        Run(RefreshAtMidnight);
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

    /// <summary>
    /// Updates the calendar at midnight. If another day than today was selected, it stays selected. Waits while a
    /// month's reward is shown.
    /// </summary>
    private async Task RefreshAtMidnight(CancellationToken token)
    {
        while (true)
        {
            await DailyChallengeManager.WaitForNextDay(today, token);
            await Frame.Until(static () => !Manager.IsShowingMonthReward, token);
            // Checked before today is replaced. If the 14th was today and selected, the calendar
            // moves to the new date's month and its default day; if the 3rd was selected, that day
            // and its month stay.
            var isTodaySelected = selectedDayKey == DailyChallengeManager.GetDateKey(today);
            today = VexDateTime.LocalNow.Date;
            var (year, month, keptDayKey) = isTodaySelected
                ? (today.Year, today.Month, null)
                : (currentYear, currentMonth, selectedDayKey);
            Initialize(year, month, next: false, instant: true, null, keptDayKey);
        }
    }

    private void Initialize(
        int year,
        int month,
        bool next,
        bool instant,
        string? justCompletedDayKey,
        string? selectedDay = null
    )
    {
        currentYear = year;
        currentMonth = month;
        monthSelectionView.Initialize(
            Manager.GetMonthData(year, month),
            year,
            month,
            next,
            instant,
            justCompletedDayKey
        );
        var first = new DateTime(year, month, 1);
        // At the first month a DateTime can hold, ChangeMonth would throw when it subtracts one.
        previousMonthButton.Interactable = first > DateTime.MinValue;
        // The current month is the last one: with today in May, April allows the step because 1
        // May <= 1 May, but May does not.
        nextMonthButton.Interactable = first.AddMonths(1) <= new DateTime(today.Year, today.Month, 1);
        // Comes after the month view is initialized, because the page finds the day's cell from
        // its stored year and month.
        HandleDaySelected(selectedDay ?? DefaultDay(year, month));
        if (ftueView.Object.Active)
        {
            ftueView.RefreshHint();
        }
    }

    /// <summary>
    /// Returns the day of a month that is selected first: the started day, otherwise today, otherwise the first day.
    /// </summary>
    private string DefaultDay(int year, int month) =>
        DailyChallengeManager.GetDateKey(
            year,
            month,
            DailyChallengeManager.ActiveLevel is { } active && (active.year, active.month) == (year, month) ? active.day
                : (year, month) == (today.Year, today.Month) ? today.Day
                : 1
        );

    private void ChangeMonth(int months)
    {
        // AddMonths also crosses years: January minus one is December of the year before.
        var month = new DateTime(currentYear, currentMonth, 1).AddMonths(months);
        Initialize(month.Year, month.Month, next: months > 0, instant: false, null);
    }

    private void HandleDaySelected(string dayKey)
    {
        // Cancel the pending confirmation for the previously selected day.
        Confirm(false);
        selectedDayKey = dayKey;
        monthSelectionView.HandleDaySelected(dayKey);
        ShowPlayState();
    }

    private void ShowPlayState()
    {
        var state = Manager.GetDayPlayState(selectedDayKey);
        playButtonView.SetState(state);
        confirmButton.SetState(state);
        completedText.Active = state == DailyChallengePlayState.Completed;
        playButtonView.Object.Active = !completedText.Active;

        // Before the player clicks, show that the day requires an ad, or that no ad is available.
        adText.Active = state == DailyChallengePlayState.New_NotToday;
        // Reads Interactable, so SetState has to run first. For a past day it tells whether an ad
        // is available.
        adText.Get<Caption>()!.Words = playButtonView.playButton.Interactable
            ? LexoraKeys.PAST_DAY_ADVERT
            : LocallyKeys.CHECK_CONNECTION;
    }

    private void OnPlayButtonClicked()
    {
        if (ftueView.IsShowing)
        {
            ftueView.IsShowing = false;
            FTUEManager.Instance.SendTutorialStepAnalyticsEvent(FTUEStep.DailyChallenge);
        }

        // Locked and completed days have no case, so a click on them starts nothing.
        switch (playButtonView.GetCurrentState())
        {
            case DailyChallengePlayState.Active:
                Manager.ResumeChallenge(selectedDayKey);
                Close();
                break;
            case DailyChallengePlayState.New_Today or DailyChallengePlayState.New_NotToday:
                Play(isConfirmed: false);
                break;
        }
    }

    private void OnConfirmButtonClicked() => Play(isConfirmed: true);

    private void OnCancelButtonClicked() => Confirm(false);

    /// <summary>
    /// Runs first with isConfirmed false; if the manager asks for confirmation, the confirm button
    /// runs it again with true. If it neither starts nor asks, the popup stays open, and
    /// OnPlayAdWatched closes it after a watched ad.
    /// </summary>
    private void Play(bool isConfirmed)
    {
        if (Manager.TryPlayNewChallenge(selectedDayKey, isConfirmed, out var needsConfirmation, out _, OnPlayAdWatched))
        {
            Close();
        }
        else if (needsConfirmation)
        {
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
        // The popup may be inactive by the time the callback arrives, and then there is nothing to
        // refresh.
        if (IsActiveAndEnabled)
        {
            ShowPlayState();
        }
    }
}
