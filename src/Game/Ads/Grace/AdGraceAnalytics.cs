using static Lexora.AdGrace.AdGracePeriodManager;

namespace Lexora.AdGrace;

/// <summary>Lets analytics know which players are left in peace, and for how long.</summary>
public static class AdGraceAnalytics
{
    /// <summary>A length without end.</summary>
    internal const int Unlimited = -1;

    public static void SyncUserProperties()
    {
        var isAvailable = ConfigController.Instance.GetConfig<GameplaySettings>().AdBufferEnabled;
        var settings = ConfigController.Instance.GetConfig<AdGraceSettings>();
        var isForPurchase = isAvailable && settings.TurnOffOnPurchase;
        Numbers.SendUserProperty(UserPropertyKeys.ACTIVE_NOADS_PURCHASE, IsActiveNoAdsPurchase());
        Numbers.SendUserProperty(UserPropertyKeys.AD_GRACE_PERIOD_AVAILABLE, isAvailable);
        Numbers.SendUserProperty(UserPropertyKeys.AD_GRACE_FOR_PURCHASE_AVAILABLE, isForPurchase);

        var (now, save) = (Clock.UtcNow, isAvailable ? SaveManager.AdGrace : null);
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
        SendNullableInt(
            UserPropertyKeys.AD_GRACE_INTER_BALANCE,
            GetRemainingBalanceSeconds(
                save?.InterstitialGraceStartTimeUtc,
                settings.AdBreakInterstitialDurationMinutes,
                now,
                TimeUnit.Minute
            )
        );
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

    /// <summary>Whether the player is free of adverts and has bought that once.</summary>
    public static bool IsActiveNoAdsPurchase() =>
        SaveManager.PurchaseCountNoAds >= 1 && NoAdsManager.SavedTimeLeft > TimeSpan.Zero;

    /// <summary>Counts without forgetting the older ones.</summary>
    public static int GetRewardedCountInWindow(AdGraceSaveData? saveData, DateTime nowUtc, int timeFrameHours)
    {
        var first =
            timeFrameHours < 1 ? long.MinValue : AdGraceSaveData.ToUnixSeconds(nowUtc.AddHours(-timeFrameHours));
        return saveData?.rewardedAdWatchTimestampsUnix.Count(watched => watched >= first) ?? 0;
    }

    /// <summary>Whole seconds that are left of a time; none when it doesn't run, -1 when it has no end.</summary>
    public static int? GetRemainingBalanceSeconds(DateTime? startUtc, int durationValue, DateTime nowUtc, TimeUnit unit)
    {
        if (startUtc is not { } start || !IsGraceDurationActive(start, durationValue, nowUtc, unit))
        {
            return null;
        }

        var elapsed = Math.Max(0, (nowUtc - start).TotalSeconds);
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
            Numbers.SendUserProperty(key, "");
        }
    }
}
