namespace Lexora.Services;

/// <summary>Source of the cooldown between interstitials: the game's settings or the ad backend.</summary>
public enum CooldownSource
{
    Local,
    AdPool,
}

/// <content>The cooldown between two interstitials.</content>
public sealed partial class AdsManager
{
    private DateTime? _localNextInterAllowed;
    private DateTime? start;

    /// <summary>Time at which the last interstitial was closed.</summary>
    private DateTime? lastClosed;
    private CooldownSource _lastInterCooldownSource;

    /// <summary>
    /// End of the cooldown according to the game's settings. Until the first ad, the cooldown is counted from the start
    /// of the game.
    /// </summary>
    private DateTime? LocalDeadline =>
        _localNextInterAllowed ?? start?.AddSeconds(AdsSettings.InterstitialStartTimeout);

    public bool InterstitialCdAppUsed => _lastInterCooldownSource == CooldownSource.AdPool;

    public bool CanShowInterstitialAd()
    {
        if (AdGracePeriodManager.Instance.IsInterstitialGraceActive())
        {
            Log.Info("[AdsManager] CanShowInterstitialAd: Interstitial grace active");
            return false;
        }

        if (NoAdsManager.Instance.IsNoAdsPurchased)
        {
            Log.Info("[AdsManager] CanShowInterstitialAd: No ads purchased");
            return false;
        }

        var deadline = LocalDeadline;
        _lastInterCooldownSource = CooldownSource.Local;
        if (AdsSettings.UseBehaviouralCooldown)
        {
            Log.Info("[AdsManager] CanShowInterstitialAd: Behavioural cooldown toggle ON");
            if (GetAdPoolDeadline() is { } received)
            {
                deadline = received;
                _lastInterCooldownSource = CooldownSource.AdPool;
            }
        }

        var isAllowed = deadline == null || Clock.UtcNow >= deadline;
        Log.Info(
            $"[AdsManager] CanShowInterstitialAd: decision={(isAllowed ? "ALLOW" : "BLOCK")} via {_lastInterCooldownSource} (deadline={deadline:o})"
        );
        return isAllowed;
    }

    /// <summary>Returns the seconds until the next interstitial may be shown.</summary>
    public int GetCooldownSecondsLeft()
    {
        var deadline = (AdsSettings.UseBehaviouralCooldown ? GetAdPoolDeadline() : null) ?? LocalDeadline;
        return deadline == null ? 0 : Math.Max(0, (int)Math.Ceiling((deadline.Value - Clock.UtcNow).TotalSeconds));
    }

    /// <summary>
    /// Returns the time from which the ad backend allows the next interstitial. Null if there is no backend, or if this
    /// time is before the last interstitial.
    /// </summary>
    private DateTime? GetAdPoolDeadline()
    {
        var deadline = (AdModule as IBackendAdModule)?.NextInterAllowed;
        Log.Info($"[AdsManager] TryGetAdPoolDeadline: NextInterAllowed={deadline:o}");
        return deadline <= lastClosed ? null : deadline;
    }

    private void UpdateAdWatchedTime(AdType type)
    {
        var seconds =
            type == AdType.Interstitial ? AdsSettings.InterstitialTimeout : AdsSettings.TimeoutAfterRewardedAd;
        lastClosed = type == AdType.Interstitial ? Clock.UtcNow : lastClosed;
        _localNextInterAllowed = Clock.UtcNow.AddSeconds(seconds);
        Log.Info(
            $"[AdsManager] UpdateAdWatchedTime: {type.ToAnalyticsString()} closed → next allowed at {_localNextInterAllowed:o}"
        );
    }
}
