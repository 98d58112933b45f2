namespace Lexora.CoinEconomy;

/// <summary>Gives free coins for an advert, once in a while.</summary>
public sealed class FreeCoinsController : SceneSingleton<FreeCoinsController>
{
    private const int DefaultCooldownSeconds = 18000;
    private const int DefaultAmount = 50;

    /// <summary>Seconds between two looks at the clock, which can be set.</summary>
    private const double ClockCheckInterval = 60;

    private Routine? availability;
    private bool wasOnCooldown;

    /// <summary>Coins can be claimed now, or no longer.</summary>
    public event Action? OnTimerUpdated;

    public bool useEconomyConfig { get; init; } = true;

    private static EconomyManager Economy => EconomyManager.Instance;

    private static DateTime LastClaimTime
    {
        get => SaveManager.CoinEconomy_FreeCoinsLastClaimTime;
        set => SaveManager.CoinEconomy_FreeCoinsLastClaimTime = value;
    }

    public int GetTimerSeconds() =>
        useEconomyConfig ? Economy.Config.GetFreeCoinsTimerSeconds() : DefaultCooldownSeconds;

    public int GetFreeCoinsAmount() => useEconomyConfig ? Economy.Config.freeCoins : DefaultAmount;

    /// <summary>Less than nothing once the time has passed.</summary>
    public TimeSpan GetTimeUntilNextClaim()
    {
        var (last, now) = (LastClaimTime, VexDateTime.UtcNow);
        return last == DateTime.MinValue
            ? TimeSpan.Zero
            : (last < now ? last : now).AddSeconds(GetTimerSeconds()) - now;
    }

    public bool CanClaimFreeCoins()
    {
        if (!Economy.IsFeatureUnlocked())
        {
            return false;
        }

        var left = GetTimeUntilNextClaim();
        Log.Info(
            string.Create(
                CultureInfo.InvariantCulture,
                $"[FreeCoinsController] Can claim: {left <= TimeSpan.Zero} - Time until next: {left.TotalMinutes:F1} minutes"
            )
        );
        return left <= TimeSpan.Zero;
    }

    public void OnAdWatchedSuccess(int amount)
    {
        Log.Info("[FreeCoinsController] Ad watched successfully");
        if (!Economy.CoinWallet.AddCoins(amount))
        {
            Log.Error("[FreeCoinsController] Failed to add coins to wallet");
            return;
        }

        LastClaimTime = VexDateTime.UtcNow;
        Log.Info($"[FreeCoinsController] Granted {amount} coins");
        CoinAnalyticsHelper.SendCurrencyReceived(amount, "ad_in_shop", sourceId: null);
        Log.Info($"[FreeCoinsController] Analytics: free_coins_ad_success - Coins: {amount}");
        OnTimerUpdated?.Invoke();
        ScheduleAvailabilityCheck();
    }

    /// <summary>The player can try again at once.</summary>
    public void OnAdWatchedFailed()
    {
        Log.Warning("[FreeCoinsController] Ad failed or was skipped");
        Log.Info("[FreeCoinsController] Analytics: free_coins_ad_failed - Coins: 0");
    }

    public void ResetTimer()
    {
        LastClaimTime = DateTime.MinValue;
        availability?.Stop();
        wasOnCooldown = false;
        OnTimerUpdated?.Invoke();
        Log.Info("[FreeCoinsController] Timer reset");
    }

    protected override void OnEnabled()
    {
        Object.Stage!.PauseChanged += OnPaused;
        TimerService.Instance.OnClockChanged += ScheduleAvailabilityCheck;
        ScheduleAvailabilityCheck();
    }

    protected override void OnDisabled()
    {
        Object.Stage!.PauseChanged -= OnPaused;
        TimerService.Instance?.OnClockChanged -= ScheduleAvailabilityCheck;
    }

    private void OnPaused(bool isPaused)
    {
        if (!isPaused)
        {
            ScheduleAvailabilityCheck();
        }
    }

    /// <summary>Tells when the time has passed, whether somebody looks or not.</summary>
    private void ScheduleAvailabilityCheck()
    {
        availability?.Stop();
        availability = Run(async token =>
        {
            while (GetTimeUntilNextClaim() is { Ticks: > 0 } left)
            {
                if (LastClaimTime > VexDateTime.UtcNow)
                {
                    // The clock was ahead.
                    LastClaimTime = VexDateTime.UtcNow;
                }

                wasOnCooldown = true;
                await Frame.Delay(Math.Min(left.TotalSeconds + 0.001, ClockCheckInterval), Time.Real, token);
            }

            if (wasOnCooldown)
            {
                wasOnCooldown = false;
                OnTimerUpdated?.Invoke();
            }
        });
    }
}
