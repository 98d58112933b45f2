namespace Lexora.Services;

/// <summary>Who decided when the next advert may come.</summary>
public enum CooldownSource
{
    Local,
    AdPool,
}

/// <content>The time that the player has in peace between two adverts.</content>
public sealed partial class AdsManager
{
    private DateTime? _localNextInterAllowed;
    private DateTime? start;

    /// <summary>When the last advert was closed that nobody had asked for.</summary>
    private DateTime? lastClosed;
    private CooldownSource _lastInterCooldownSource;

    /// <summary>Until the first advert, the start of the game counts, with the settings that have come since.</summary>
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
                (deadline, _lastInterCooldownSource) = (received, CooldownSource.AdPool);
            }
        }

        var isAllowed = deadline == null || Clock.UtcNow >= deadline;
        Log.Info(
            $"[AdsManager] CanShowInterstitialAd: decision={(isAllowed ? "ALLOW" : "BLOCK")} via {_lastInterCooldownSource} (deadline={deadline:o})"
        );
        return isAllowed;
    }

    /// <summary>Whole seconds until the next advert may come.</summary>
    public int GetCooldownSecondsLeft()
    {
        var deadline = (AdsSettings.UseBehaviouralCooldown ? GetAdPoolDeadline() : null) ?? LocalDeadline;
        return deadline == null ? 0 : Math.Max(0, (int)Math.Ceiling((deadline.Value - Clock.UtcNow).TotalSeconds));
    }

    /// <summary>Only adverts that a backend steers have one. What it said before such an advert was closed is over.</summary>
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
