namespace Lexora.DailyChallenge;

/// <summary>What analytics learns of the calendar.</summary>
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

    /// <summary>The player gives up a day that was begun. Its board must still be there.</summary>
    public static void SendDailyChallengeOverAbandoned(ActiveChallengeSaveEntry entry)
    {
        if (LevelManager.Instance.GetCurrentLevel(GameType.DailyChallenge) is not { } level)
        {
            Log.Info("[DailyChallengeAnalytics] Current level is null, skipping level over event");
            return;
        }

        // It is told of the board as it lies now, also when the event has to wait for the services.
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
