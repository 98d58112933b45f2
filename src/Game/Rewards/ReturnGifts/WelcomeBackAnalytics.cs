/*
 * Reports the steps of the return gifts as analytics events, user properties and log lines.
 * Showing the popup and collecting a reward send an event and log it, the methods for the cycle
 * and the tap only log, and the offer sync sets two user properties. The class remembers nothing
 * between calls, so the caller decides when a message is due.
 */
namespace Lexora.WelcomeBack;

/// <summary>Analytics and log messages for the return gifts.</summary>
public static class WelcomeBackAnalytics
{
    private const string Tag = "[WelcomeBackAnalytics]";

    /// <summary>
    /// Any reason other than Auto counts as a click, including values added to the enum later.
    /// </summary>
    public static string MapShownReason(WelcomeBackOpenReason reason) =>
        reason switch
        {
            WelcomeBackOpenReason.Auto => "auto",
            _ => "click",
        };

    public static void SendPopupShown(WelcomeBackOpenReason reason, int day, IReadOnlyList<Reward> rewards)
    {
        var reasonName = MapShownReason(reason);
        // Adds up the amounts per type, so two hint rewards of 2 and 3 are reported as 5. Coins
        // don't appear in the event.
        var hints = rewards.Sum(RewardType.Hints);
        var noAds = rewards.Sum(RewardType.NoAds);
        AnalyticsHelpers.Send<ReturnGiftPopupShownAnalyticsEvent, ReturnGiftPopupShownEventData>(() =>
            new(day, reasonName, hints, noAds)
        );
        Log.Info($"{Tag} return_gift_popup_shown day={day} reason={reasonName} hints={hints} noads={noAds}");
    }

    public static void SendRewardCollected(int day, IReadOnlyList<Reward> rewards)
    {
        var hints = rewards.Sum(RewardType.Hints);
        var noAds = rewards.Sum(RewardType.NoAds);
        AnalyticsHelpers.Send<ReturnGiftRewardCollectedAnalyticsEvent, ReturnGiftRewardCollectedEventData>(() =>
            new(day, hints, noAds)
        );
        Log.Info($"{Tag} return_gift_reward_collected day={day} hints={hints} noads={noAds}");
    }

    public static void SendCycleStarted(TimeSpan away) =>
        Log.Info($"{Tag} cycle_started inactive_seconds={away.TotalSeconds:F0}");

    public static void SendCollectTapped(string reason, int day) =>
        Log.Info($"{Tag} collect_tapped reason={reason} day={day}");

    public static void SendCycleCompleted() => Log.Info($"{Tag} cycle_completed");

    public static void SyncOfferUserProperties(bool available, int? day)
    {
        Numbers.SendUserProperty(UserPropertyKeys.RETURN_GIFT_AVAILABLE, available);
        // Without a day this stays null, and only the log line writes it out as a word.
        var dayText = day?.ToString(CultureInfo.InvariantCulture);
        Numbers.SendUserProperty(UserPropertyKeys.RETURN_GIFT_DAY, dayText);
        Log.Info($"{Tag} User properties synced. available={available} day={dayText ?? "null"}");
    }
}
