/*
 * Decides whether ad breaks and interstitials are suspended for the player, from start times in
 * the save data and durations in the settings. Periods earned with rewarded ads take two steps:
 * OnRewardedAdSucceeded only records the watch, and EvaluateRewardedGracePeriodsOnGameStart, run
 * from OnStarted, counts the watches and sets the start times. A purchase sets its start time at
 * once in OnNotify. No end time is stored: IsAdBreakGraceActive and IsInterstitialGraceActive
 * compare start and duration with the clock on every call, so a changed duration also affects a
 * running period.
 */
using static Lexora.AdGrace.AdGraceAnalytics;

namespace Lexora.AdGrace;

/// <summary>
/// Manages ad grace periods: players who watched many rewarded ads or purchased something see no ad breaks, or no
/// interstitials at all, for some time.
/// </summary>
public sealed class AdGracePeriodManager : SceneSingleton<AdGracePeriodManager>, IEventObserver<ItemPurchasedEvent>
{
    private AdsManager? adsManager;

    public bool IsEnabled => GameplaySettings.AdBufferEnabled;

    public bool IsTurnOffOnPurchaseEnabled => Settings.TurnOffOnPurchase;

    public int TurnOffOnPurchaseDurationHours => Settings.TurnOffOnPurchaseDurationHours;

    /// <summary>
    /// Can be null, so methods match it into a local first and do nothing, or report no grace
    /// period, when there is no save data.
    /// </summary>
    private static AdGraceSaveData? Save => SaveManager.AdGrace;

    private AdGraceSettings Settings => ConfigController.ConfigNullChecker(ref field);

    private GameplaySettings GameplaySettings => ConfigController.ConfigNullChecker(ref field);

    /// <summary>Whether a grace period is active. A start time in the future counts as active.</summary>
    /// <param name="startUtc">Start of the period, or <see cref="DateTime.MinValue"/> if there is none.</param>
    /// <param name="durationValue">Duration in the given unit; -1 for unlimited, other values below 1 for none.</param>
    public static bool IsGraceDurationActive(DateTime startUtc, int durationValue, DateTime nowUtc, TimeUnit unit) =>
        startUtc != DateTime.MinValue
        && (
            durationValue == Unlimited
            || (durationValue >= 1 && (nowUtc - startUtc).TotalSeconds <= GetDurationInSeconds(durationValue, unit))
        );

    /// <summary>Whether the player has watched enough ads to start a grace period that isn't active yet.</summary>
    public static bool ShouldActivateGraceOnGameStart(
        int threshold,
        int countInWindow,
        DateTime graceStartUtc,
        int durationValue,
        DateTime nowUtc,
        TimeUnit unit
    ) =>
        threshold >= 0
        && countInWindow >= threshold
        && !IsGraceDurationActive(graceStartUtc, durationValue, nowUtc, unit);

    /// <summary>
    /// A value of 2 with the hour unit gives 7200. IsGraceDurationActive compares the elapsed
    /// seconds with &lt;=, so a period of 7200 seconds that started at 12:00:00 is still active at
    /// exactly 14:00:00.
    /// </summary>
    public static double GetDurationInSeconds(int value, TimeUnit unit) => unit.ToTimeSpan(value).TotalSeconds;

    public bool IsAdBreakGraceActive() => IsAdBreakGraceActive(Clock.UtcNow);

    /// <summary>
    /// Either a period earned with rewarded ads or one started by a purchase is enough. The
    /// purchase setting is checked here again, so switching it off ends a running purchase period
    /// without touching its saved start time.
    /// </summary>
    public bool IsAdBreakGraceActive(DateTime nowUtc) =>
        IsEnabled
        && Save is { } save
        && (
            IsGraceDurationActive(
                save.AdBreakGraceStartTimeUtc,
                Settings.AdBreakGraceDurationSeconds,
                nowUtc,
                TimeUnit.Second
            ) || (Settings.TurnOffOnPurchase && IsPurchaseGraceActive(save, nowUtc))
        );

    public bool IsInterstitialGraceActive() => IsInterstitialGraceActive(Clock.UtcNow);

    /// <summary>
    /// Purchases have no influence here: only the period earned with rewarded ads suspends
    /// interstitials. Its duration is in minutes, unlike the seconds used for ad breaks.
    /// </summary>
    public bool IsInterstitialGraceActive(DateTime nowUtc) =>
        IsEnabled
        && Save is { } save
        && IsGraceDurationActive(
            save.InterstitialGraceStartTimeUtc,
            Settings.AdBreakInterstitialDurationMinutes,
            nowUtc,
            TimeUnit.Minute
        );

    /// <summary>
    /// Counts a watched rewarded ad. After enough ads, a grace period starts when the game is started the next time.
    /// </summary>
    public void OnRewardedAdSucceeded(string placement)
    {
        if (IsEnabled && Save is { } save)
        {
            save.AddRewardedWatch(Clock.UtcNow);
            // Pruning on each watch keeps the saved list limited to the time frame, and doing it
            // before the save writes both changes together.
            save.PruneRewardedHistory(Clock.UtcNow, Settings.TimeFrameHours);
            SaveManager.SaveAdGrace();
        }

        SyncUserProperties();
    }

    /// <summary>
    /// Starts a period without ad breaks after a purchase, unless the player has bought ad-free time.
    /// </summary>
    public void OnNotify(ItemPurchasedEvent purchased)
    {
        if (purchased.itemConfig.GetAmount(ShopRewardType.NoAds) < 1)
        {
            // A purchase that includes ad-free time skips this and leaves the saved start time as
            // it is. The user properties are synced in both cases.
            StartPurchaseGrace();
        }

        SyncUserProperties();
    }

    public void RunDebugResetSaveData()
    {
        if (Save is { } save)
        {
            // Clears only the start times. The recorded watches stay, so the next game start can
            // begin the rewarded periods again.
            save.AdBreakGraceStartTimeUtc =
                save.InterstitialGraceStartTimeUtc =
                save.PurchaseGraceStartTimeUtc =
                    DateTime.MinValue;
            SaveManager.SaveAdGrace();
        }
    }

    public void RunDebugPrintStatus()
    {
        if (Save is not { } save)
        {
            return;
        }

        this.Log($"IsAdBreakGraceActive: {IsAdBreakGraceActive()}");
        this.Log($"AdBreakGraceStartTimeUtc: {save.AdBreakGraceStartTimeUtc}");
        this.Log($"IsInterstitialGraceActive: {IsInterstitialGraceActive()}");
        this.Log($"InterstitialGraceStartTimeUtc: {save.InterstitialGraceStartTimeUtc}");
        this.Log($"IsTurnOffOnPurchaseEnabled: {IsTurnOffOnPurchaseEnabled}");
        this.Log($"TurnOffOnPurchaseDurationHours: {TurnOffOnPurchaseDurationHours}");
        this.Log($"IsPurchaseGraceActive: {IsPurchaseGraceActive(save, Clock.UtcNow)}");
        this.Log($"PurchaseGraceStartTimeUtc: {save.PurchaseGraceStartTimeUtc}");
    }

    public void RunDebugSimulateRewardedAdWatch()
    {
        if (Save is { } save)
        {
            // Takes the same path as a real ad, so it records a watch but starts no period. The
            // grace state logged below therefore changes only after the next game start.
            OnRewardedAdSucceeded("");
            this.Log("Simulated rewarded ad watch.");
            this.Log(
                $"Rewarded watches in time frame: {save.GetRewardedCountInWindow(Clock.UtcNow, Settings.TimeFrameHours)}"
            );
            this.Log($"IsGraceActive: {IsAdBreakGraceActive()}");
        }
    }

    public void RunDebugSimulatePurchase()
    {
        // Null means that the feature or its purchase part is disabled, or that there is no save
        // data; nothing is logged then.
        if (StartPurchaseGrace() is { } save)
        {
            this.Log("Simulated purchase.");
            this.Log($"IsPurchaseGraceActive: {IsPurchaseGraceActive(save, Clock.UtcNow)}");
        }
    }

    protected override void OnEnabled()
    {
        // Assigned before Subscribe, because both callbacks read this field at the time they run.
        adsManager = AdsManager.Instance;
        Subscribe(
            OnRewardedAdSucceeded,
            on => adsManager.OnRewardedAdSucceeded += on,
            off => adsManager.OnRewardedAdSucceeded -= off
        );
    }

    protected override void OnStarted()
    {
        // Runs before the sync, so that a period started now is already in the save data by then.
        EvaluateRewardedGracePeriodsOnGameStart();
        SyncUserProperties();
    }

    protected override void OnDisabled() => adsManager = null;

    private bool IsPurchaseGraceActive(AdGraceSaveData save, DateTime nowUtc) =>
        IsGraceDurationActive(
            save.PurchaseGraceStartTimeUtc,
            Settings.TurnOffOnPurchaseDurationHours,
            nowUtc,
            TimeUnit.Hour
        );

    /// <summary>Starts the period without ad breaks that follows a purchase.</summary>
    /// <returns>The save data, or null if the feature is disabled.</returns>
    private AdGraceSaveData? StartPurchaseGrace()
    {
        if (!IsEnabled || !Settings.TurnOffOnPurchase || Save is not { } save)
        {
            return null;
        }

        // Another purchase restarts the period instead of extending it. With 24 hours, a second
        // purchase 10 hours after the first moves the end to 34 hours after the first.
        save.PurchaseGraceStartTimeUtc = Clock.UtcNow;
        SaveManager.SaveAdGrace();
        return save;
    }

    private void EvaluateRewardedGracePeriodsOnGameStart()
    {
        if (!IsEnabled || Save is not { } save)
        {
            return;
        }

        var now = Clock.UtcNow;
        var settings = Settings;
        var count = save.GetRewardedCountInWindow(now, settings.TimeFrameHours);
        // Counting has also deleted old entries if the time frame is at least 1 hour, so the data
        // is saved in that case even when no period starts.
        var hasChanged = settings.TimeFrameHours >= 1;
        // Both checks use the same count. With thresholds of 10 and 20, 12 watches start only the
        // period without ad breaks, and 20 start both. Watches are not used up, so an expired
        // period starts again on a later game start while enough of them are still in the time
        // frame.
        if (
            ShouldActivateGraceOnGameStart(
                settings.RVforAdBreakCount,
                count,
                save.AdBreakGraceStartTimeUtc,
                settings.AdBreakGraceDurationSeconds,
                now,
                TimeUnit.Second
            )
        )
        {
            save.AdBreakGraceStartTimeUtc = now;
            hasChanged = true;
        }

        if (
            ShouldActivateGraceOnGameStart(
                settings.RVforInterstitialCount,
                count,
                save.InterstitialGraceStartTimeUtc,
                settings.AdBreakInterstitialDurationMinutes,
                now,
                TimeUnit.Minute
            )
        )
        {
            save.InterstitialGraceStartTimeUtc = now;
            hasChanged = true;
        }

        if (hasChanged)
        {
            SaveManager.SaveAdGrace();
        }
    }
}
