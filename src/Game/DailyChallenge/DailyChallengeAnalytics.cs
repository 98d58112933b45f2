namespace Lexora.DailyChallenge;

/// <summary>Sends analytics events of the daily challenge.</summary>
public static class DailyChallengeAnalytics
{
    public static void SetUserPropertiesOnInit() =>
        Numbers.SendUserProperty(
            UserPropertyKeys.DAILY_CHALLENGE_AVAILABLE,
            DailyChallengeManager.Instance is { IsEnabled: true, IsUnlocked: true, IsSplashShown: true }
        );

    public static void SendDailyChallengeScreenShown(string reason) =>
        AnalyticsHelpers.SendScreenShownAnalyticsEvent(TransitionScreenType.DailyChallenge, reason);

    public static void SendDailyChallengeMonthComplete(bool isActualMonth, string month, int boosterHintReceived) =>
        AnalyticsHelpers.Send<DailyChallengeCompleteAnalyticsEvent, DailyChallengeCompleteEventData>(() =>
            new(isActualMonth, month, boosterHintReceived)
        );

    /// <summary>Reports that the player abandons a started day. Call it while the day's board is still saved.</summary>
    public static void SendDailyChallengeOverAbandoned(ActiveChallengeSaveEntry entry)
    {
        if (LevelManager.Instance.GetCurrentLevel(GameType.DailyChallenge) is not { } level)
        {
            Log.Info("[DailyChallengeAnalytics] Current level is null, skipping level over event");
            return;
        }

        // Create the data now, because the board may be gone when the event is sent.
        var over = LevelManager.Instance.CreateEventDataFromSave(
            level,
            GameType.DailyChallenge,
            LevelOverType.DailyChallengeAbandoned,
            Locally.SelectedLanguage
        ) with
        {
            dcLevelDay = DailyChallengeMode.Format(entry),
        };
        AnalyticsHelpers.Send<LevelOverAnalyticsEvent, LevelOverEventData>(() => over);
    }
}
