/*
 * Derives the state of the ad grace periods from the settings and the save data, and sends it as
 * user properties. SyncUserProperties reads the settings and the time once, and passes them to
 * helpers that only calculate and leave the save data unchanged. Values that don't apply are sent
 * as null rather than left out.
 */
using static Lexora.AdGrace.AdGracePeriodManager;

namespace Lexora.AdGrace;

/// <summary>Reports the player's ad grace periods to analytics.</summary>
public static class AdGraceAnalytics
{
    /// <summary>Duration value for an unlimited grace period.</summary>
    internal const int Unlimited = -1;

    public static void SyncUserProperties()
    {
        var isAvailable = ConfigController.Instance.GetConfig<GameplaySettings>().AdBufferEnabled;
        var settings = ConfigController.Instance.GetConfig<AdGraceSettings>();
        // Grace after a purchase needs both the general switch and its own.
        var isForPurchase = isAvailable && settings.TurnOffOnPurchase;
        Numbers.SendUserProperty(UserPropertyKeys.ACTIVE_NOADS_PURCHASE, IsActiveNoAdsPurchase());
        Numbers.SendUserProperty(UserPropertyKeys.AD_GRACE_PERIOD_AVAILABLE, isAvailable);
        Numbers.SendUserProperty(UserPropertyKeys.AD_GRACE_FOR_PURCHASE_AVAILABLE, isForPurchase);

        // Taken once, so that the count and all balances refer to the same moment.
        var now = Clock.UtcNow;
        // If the feature is off, the save is treated as missing. The start times below are then
        // null, and so are the balances.
        var save = isAvailable ? SaveManager.AdGrace : null;
        SendNullableInt(UserPropertyKeys.AD_GRACE_TIME_FRAME, isAvailable ? settings.TimeFrameHours : null);
        SendNullableInt(
            UserPropertyKeys.AD_GRACE_REWARDED_COUNT,
            isAvailable ? GetRewardedCountInWindow(save, now, settings.TimeFrameHours) : null
        );
        SendNullableInt(
            UserPropertyKeys.AD_GRACE_BREAK_BALANCE,
            GetRemainingBalanceSeconds(
                save?.AdBreakGraceStartTimeUtc,
                settings.AdBreakGraceDurationSeconds,
                now,
                TimeUnit.Second
            )
        );
        // The setting is in minutes, but the balance is sent in seconds, like the other two.
        SendNullableInt(
            UserPropertyKeys.AD_GRACE_INTER_BALANCE,
            GetRemainingBalanceSeconds(
                save?.InterstitialGraceStartTimeUtc,
                settings.AdBreakInterstitialDurationMinutes,
                now,
                TimeUnit.Minute
            )
        );
        // Checked separately, because this grace period can be switched off while the save still
        // contains its start time.
        SendNullableInt(
            UserPropertyKeys.AD_GRACE_FOR_PURCHASE_BALANCE,
            isForPurchase
                ? GetRemainingBalanceSeconds(
                    save?.PurchaseGraceStartTimeUtc,
                    settings.TurnOffOnPurchaseDurationHours,
                    now,
                    TimeUnit.Hour
                )
                : null
        );
    }

    /// <summary>Whether the player has ad-free time now and has purchased ad-free time at least once.</summary>
    public static bool IsActiveNoAdsPurchase() =>
        SaveManager.PurchaseCountNoAds >= 1 && NoAdsManager.SavedTimeLeft > TimeSpan.Zero;

    /// <summary>
    /// Returns the number of rewarded ads watched in the time frame. Unlike
    /// <see cref="AdGraceSaveData.GetRewardedCountInWindow"/>, this doesn't delete older entries.
    /// </summary>
    public static int GetRewardedCountInWindow(AdGraceSaveData? saveData, DateTime nowUtc, int timeFrameHours)
    {
        // A time frame below one hour means no limit, so all saved entries count. Otherwise the
        // boundary is included: with 24 hours, an ad watched exactly 24 hours ago still counts.
        var first =
            timeFrameHours < 1 ? long.MinValue : AdGraceSaveData.ToUnixSeconds(nowUtc.AddHours(-timeFrameHours));
        return saveData?.rewardedAdWatchTimestampsUnix.Count(watched => watched >= first) ?? 0;
    }

    /// <summary>
    /// Returns the remaining seconds of a grace period; null if it isn't active, -1 if it is unlimited.
    /// </summary>
    public static int? GetRemainingBalanceSeconds(DateTime? startUtc, int durationValue, DateTime nowUtc, TimeUnit unit)
    {
        if (startUtc is not { } start || !IsGraceDurationActive(start, durationValue, nowUtc, unit))
        {
            return null;
        }

        // If the clock was set back, the start lies in the future. Counting that as zero elapsed
        // seconds keeps the balance from exceeding the full duration.
        var elapsed = Math.Max(0, (nowUtc - start).TotalSeconds);
        // The unlimited value is returned as it is, before any unit conversion. Other balances are
        // rounded up: 30 seconds with 12.4 elapsed leave 17.6, which is sent as 18, so a period
        // with a fraction of a second left isn't reported as 0.
        return durationValue == Unlimited
            ? Unlimited
            : (int)Math.Ceiling(GetDurationInSeconds(durationValue, unit) - elapsed);
    }

    private static void SendNullableInt(string key, int? value)
    {
        if (value is { } known)
        {
            Numbers.SendUserProperty(key, known);
        }
        else
        {
            // The cast selects the overload for strings, as there is no number to send.
            Numbers.SendUserProperty(key, (string?)null);
        }
    }
}
