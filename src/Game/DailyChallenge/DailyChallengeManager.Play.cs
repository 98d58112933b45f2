namespace Lexora.DailyChallenge;

/// <content>Starts, resumes and completes the levels of the daily challenge.</content>
public sealed partial class DailyChallengeManager
{
    /// <summary>Starts the level of a day. Returns whether it has been started.</summary>
    /// <param name="confirmAbandonProgress">
    /// Whether the player has confirmed that the progress of another started day is lost.
    /// </param>
    /// <param name="waitingForAd">
    /// Whether the player has to watch an ad first. <paramref name="onAdWatched"/> is called with the result.
    /// </param>
    public bool TryPlayNewChallenge(
        string dayKey,
        bool confirmAbandonProgress,
        out bool needsConfirmation,
        out bool waitingForAd,
        Action<bool>? onAdWatched = null
    )
    {
        needsConfirmation = waitingForAd = false;
        if (!IsPlayable(dayKey, out var year, out var month, out var day))
        {
            return false;
        }

        if (IsDateCompleted(year, month, day))
        {
            Log.Warning("[DailyChallengeManager] This day is already completed");
            return false;
        }

        needsConfirmation =
            HasActiveLevel && !IsActiveLevelCompleted && !IsActiveLevel(year, month, day) && !confirmAbandonProgress;
        if (needsConfirmation)
        {
            return false;
        }

        if (!RequiresRewardedAd(year, month, day))
        {
            PlayNewLevel(dayKey, year, month, day, skipInterstitial: false);
            return true;
        }

        waitingForAd = true;
        AdsManager.Instance.DailyChallengeButtonClicked(
            status =>
            {
                var isWatched = status == AdStatus.Success;
                if (isWatched)
                {
                    PlayNewLevel(dayKey, year, month, day, skipInterstitial: true);
                }
                else
                {
                    Log.Warning(
                        "[DailyChallengeManager] Player did not watch ad, cannot start new challenge for past day"
                    );
                }

                onAdWatched?.Invoke(isWatched);
            },
            dayKey
        );
        return false;
    }

    /// <summary>
    /// Assigns a level to a day after the player has watched its ad, so that they can still play it after a restart of
    /// the game.
    /// </summary>
    public void ActivateDay(string dayKey)
    {
        if (IsPlayable(dayKey, out var year, out var month, out var day) && !IsDateCompleted(year, month, day))
        {
            ActivateDay(year, month, day);
        }
    }

    /// <summary>Resumes the level of the started day.</summary>
    public void ResumeChallenge(string dayKey)
    {
        if (!IsPlayable(dayKey, out var year, out var month, out var day))
        {
            return;
        }

        if (!IsActiveLevel(year, month, day))
        {
            Log.Warning("[DailyChallengeManager] No active challenge for this day");
            return;
        }

        AdsManager.Instance.DailyChallengePlayButtonClicked(ActiveLevel!.emojiLevelIndex, _ => EnterGameplay(dayKey));
    }

    /// <summary>Starts a new level for a day.</summary>
    public void PlayNewLevel(string dayKey, int year, int month, int day, bool skipInterstitial)
    {
        ActivateDay(year, month, day);
        if (skipInterstitial)
        {
            EnterGameplay(dayKey);
        }
        else
        {
            AdsManager.Instance.DailyChallengePlayButtonClicked(CurrentLevelIndex, _ => EnterGameplay(dayKey));
        }
    }

    public void EnterGameplay(string dayKey)
    {
        currentSelectedDayKey = dayKey;
        GameManager.Instance.GameTypeSelected(GameType.DailyChallenge);
        EventManager.Instance.Notify(new ScreenTransitionEvent(ScreenType.Gameplay, playAnimation: true));
    }

    /// <summary>Marks the day of the completed level as completed.</summary>
    public void CompleteLevel()
    {
        if (currentSelectedDayKey == null)
        {
            Log.Error("[DailyChallengeManager] No day selected to complete");
            return;
        }

        if (Save is not { } save)
        {
            Log.Warning("[DailyChallengeManager] SaveData not available");
            return;
        }

        if (!ParseDateKey(currentSelectedDayKey, out var year, out var month, out var day))
        {
            Log.Error($"[DailyChallengeManager] Invalid dayKey: {currentSelectedDayKey}");
            return;
        }

        save.MarkCompleted(year, month, day);
        save.activeChallenge = null;
        JustCompletedChallenge = true;
        JustCompletedDay = currentSelectedDayKey;
        TryCompleteMonth(year, month);
        SyncToCloud();
    }

    /// <summary>Grants the reward of a completed month, once.</summary>
    public void TryCompleteMonth(int year, int month)
    {
        JustCompletedMonth = false;
        if (Save is not { } save)
        {
            Log.Warning("[DailyChallengeManager] SaveData not available");
            return;
        }

        if (!IsMonthCompleted(year, month))
        {
            Log.Warning("[DailyChallengeManager] Month not completed yet");
            return;
        }

        if (save.IsTrophyCollected(year, month))
        {
            return;
        }

        save.MarkTrophyCollected(year, month);
        HintsManager.Instance.GainHints(HintsPrize, DAILY_CHALLENGE_RECEIVE_REASON, sourceId: null);
        JustCompletedMonthInt = month;
        JustCompletedMonth = true;
        DailyChallengeAnalytics.SendDailyChallengeMonthComplete(
            (year, month) == (Today.Year, Today.Month),
            string.Format(CultureInfo.InvariantCulture, "{0:D4}-{1:D2}", year, month),
            HintsPrize
        );
        SyncToCloud();
        Log.Info($"[DailyChallengeManager] Collected reward for completing {year}/{month}!");
    }

    /// <summary>
    /// Grants the reward of a month that became complete when the saves of two devices were merged. Normally, the
    /// reward is granted when the player completes a day, but here all days are already complete.
    /// </summary>
    private void TryCompleteMergedMonth()
    {
        const int ShortestMonth = 28;
        var months = Save?.completedChallenges.CountBy(static day => (day.year, day.month)) ?? [];
        var completedMonth = months
            .FirstOrDefault(static month =>
                month.Value >= ShortestMonth
                && IsMonthCompleted(month.Key.year, month.Key.month)
                && !IsMonthCollected(month.Key.year, month.Key.month)
            )
            .Key;
        if (completedMonth != default)
        {
            TryCompleteMonth(completedMonth.year, completedMonth.month);
        }
    }

    /// <summary>Completes all days of a month except for the first and the last one.</summary>
    public void TestCompleteAllMonthChallenges(int month, int year)
    {
        for (var day = 2; day < DateTime.DaysInMonth(year, month); day++)
        {
            Save?.MarkCompleted(year, month, day);
        }

        SyncToCloud();
    }

    /// <summary>Plays any level as the challenge of any day.</summary>
    public void TestPlayLevel(int levelNumber, int day, int month, int year)
    {
        StartChallenge(levelNumber, year, month, day);
        EnterGameplay(GetDateKey(year, month, day));
    }

    /// <summary>Assigns the next level to a day. The progress of another started day is lost.</summary>
    private void ActivateDay(int year, int month, int day)
    {
        if (IsActiveLevel(year, month, day))
        {
            return;
        }

        if (ActiveLevel is { } previous && !IsActiveLevelCompleted)
        {
            Log.Info("[DailyChallengeManager] Abandoning current progress on active challenge to start new one");
            DailyChallengeAnalytics.SendDailyChallengeOverAbandoned(previous);
        }

        StartChallenge(CurrentLevelIndex + 1, year, month, day);
        SyncToCloud();
    }

    private void StartChallenge(int level, int year, int month, int day)
    {
        SaveManager.Instance.ClearLevelProgress(GameType.DailyChallenge);
        CurrentLevelIndex = level;
        Save?.activeChallenge = new()
        {
            year = year,
            month = month,
            day = day,
            emojiLevelIndex = CurrentLevelIndex,
        };
    }

    private bool IsPlayable(string dayKey, out int year, out int month, out int day)
    {
        year = 0;
        month = 0;
        day = 0;
        if (!IsEnabled || !IsUnlocked || Save == null)
        {
            Log.Warning("[DailyChallengeManager] Daily challenges not available");
            return false;
        }

        if (!ParseDateKey(dayKey, out year, out month, out day))
        {
            Log.Error($"[DailyChallengeManager] Invalid dayKey: {dayKey}");
            return false;
        }

        return true;
    }
}
