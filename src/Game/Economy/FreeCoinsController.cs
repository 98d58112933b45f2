namespace Lexora.CoinEconomy;

/// <summary>Grants free coins for watching an ad in the shop, with a cooldown between two claims.</summary>
public sealed class FreeCoinsController : SceneSingleton<FreeCoinsController>
{
    private const int DefaultCooldownSeconds = 18000;
    private const int DefaultAmount = 50;

    /// <summary>Max seconds between two checks of the clock, because it can be changed while the game runs.</summary>
    private const double ClockCheckInterval = 60;

    private Routine? availability;
    private bool wasOnCooldown;

    /// <summary>Raised when coins become available, and when they have been claimed.</summary>
    public event Action? OnTimerUpdated;

    /// <summary>Whether amount and cooldown come from the settings instead of the defaults.</summary>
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

    /// <summary>Time until coins can be claimed; zero or negative if they can be claimed now.</summary>
    public TimeSpan GetTimeUntilNextClaim()
    {
        var lastClaim = LastClaimTime;
        if (lastClaim == DateTime.MinValue)
        {
            return TimeSpan.Zero;
        }

        // A claim in the future was made with a wrong clock. Don't let it extend the cooldown.
        var now = VexDateTime.UtcNow;
        var cooldownStart = lastClaim < now ? lastClaim : now;
        return cooldownStart.AddSeconds(GetTimerSeconds()) - now;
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

    /// <summary>
    /// Called when the ad failed or was skipped. Starts no cooldown, so that the player can try again immediately.
    /// </summary>
    public void OnAdWatchedFailed()
    {
        Log.Warning("[FreeCoinsController] Ad failed or was skipped");
        Log.Info("[FreeCoinsController] Analytics: free_coins_ad_failed - Coins: 0");
    }

    [Unused]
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
        Subscribe(OnPaused, on => Object.Stage!.PauseChanged += on, off => Object.Stage!.PauseChanged -= off);
        var timer = TimerService.Instance;
        Subscribe(ScheduleAvailabilityCheck, on => timer.OnClockChanged += on, off => timer.OnClockChanged -= off);
        ScheduleAvailabilityCheck();
    }

    private void OnPaused(bool isPaused)
    {
        if (!isPaused)
        {
            ScheduleAvailabilityCheck();
        }
    }

    /// <summary>Raises <see cref="OnTimerUpdated"/> at the end of the cooldown.</summary>
    private void ScheduleAvailabilityCheck()
    {
        availability?.Stop();
        availability = Run(async token =>
        {
            while (GetTimeUntilNextClaim() is { Ticks: > 0 } left)
            {
                if (LastClaimTime > VexDateTime.UtcNow)
                {
                    // The last claim is in the future because the clock was wrong. Start the cooldown now.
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
