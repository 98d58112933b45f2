namespace Lexora.Shop;

/// <summary>Tracks and extends the player's ad-free time.</summary>
public sealed class NoAdsManager : SceneSingleton<NoAdsManager>
{
    /// <summary>Max seconds between two checks of the clock, because it can be changed while the game runs.</summary>
    private const double ClockCheckInterval = 60;

    /// <summary>
    /// Max ad-free days of a single purchase. Practically unlimited, but small enough to be added to a date.
    /// </summary>
    private const int MaxPurchasedDays = 100 * 365;

    private Routine? expiry;
    private bool _wasNoAdsActive;

    /// <summary>Whether the player has ad-free time now, either purchased or free.</summary>
    public bool IsNoAdsPurchased => VexDateTime.UtcNow <= SaveManager.NoAdsEndTime;

    /// <summary>Origin of the ad-free time that the player got last: purchased or free.</summary>
    [Unused]
    public NoAdsType LastNoAdsType
    {
        get => SaveManager.LastNoAdsType;
        set => SaveManager.LastNoAdsType = value;
    }

    public TimeSpan TimeLeft => SavedTimeLeft;

    /// <summary>
    /// The same as <see cref="TimeLeft"/>, for code that runs before the lobby has created the manager.
    /// </summary>
    public static TimeSpan SavedTimeLeft
    {
        get
        {
            var now = VexDateTime.UtcNow;
            var start = SaveManager.NoAdsPurchasedTime;
            var end = SaveManager.NoAdsEndTime;
            return now > end ? TimeSpan.Zero : end - (start > now ? start : now);
        }
    }

    /// <summary>Grants ad-free time that wasn't bought, for example from a gift.</summary>
    /// <param name="reason">Unused.</param>
    public void GainNoAdsTime(int seconds, string reason)
    {
        if (seconds > 0)
        {
            Add(TimeSpan.FromSeconds(seconds), NoAdsType.Free);
        }
    }

    /// <summary>Grants ad-free days that were bought with money.</summary>
    public void GainPurchasedDays(int days)
    {
        if (days > 0)
        {
            Add(TimeSpan.FromDays(Math.Min(days, MaxPurchasedDays)), NoAdsType.Purchased);
        }
    }

    protected override void OnEnabled()
    {
        Subscribe(
            AdsManager.SendNoAdsBalanceUserProperty,
            on => AbstractAnalyticsEvent.OnAnyAnalyticsEventTriggered += on,
            off => AbstractAnalyticsEvent.OnAnyAnalyticsEventTriggered -= off
        );
        Subscribe(OnPaused, on => Object.Stage!.PauseChanged += on, off => Object.Stage!.PauseChanged -= off);
        var timer = TimerService.Instance;
        Subscribe(ScheduleExpiry, on => timer.OnClockChanged += on, off => timer.OnClockChanged -= off);
        ScheduleExpiry();
    }

    /// <summary>Adds ad-free time to what the player has left.</summary>
    private void Add(TimeSpan time, NoAdsType type)
    {
        PlayerSave.Instance.AddNoAds(time, type);
        AdsManager.SendNoAdsBalanceUserProperty();
        AdGraceAnalytics.SyncUserProperties();
        AdsManager.Instance.HideBanner();
        ScheduleExpiry();
        EventManager.Instance.Notify(new GainedNoAdsEvent());
    }

    private void OnPaused(bool isPaused)
    {
        if (!isPaused)
        {
            ScheduleExpiry();
        }
    }

    /// <summary>Sends a <see cref="PurchasedNoAdsEndsEvent"/> when the ad-free time ends.</summary>
    private void ScheduleExpiry()
    {
        expiry?.Stop();
        expiry = Run(async token =>
        {
            for (PlayerSave.Instance.RefreshNoAds(); IsNoAdsPurchased; PlayerSave.Instance.RefreshNoAds())
            {
                _wasNoAdsActive = true;
                await Frame.Delay(Math.Min(TimeLeft.TotalSeconds + 0.001, ClockCheckInterval), Time.Real, token);
            }

            if (_wasNoAdsActive)
            {
                _wasNoAdsActive = false;
                AdsManager.SendNoAdsBalanceUserProperty();
                Log.Info("[NoAdsManager] NoAds period ended — firing PurchasedNoAdsEndsEvent");
                EventManager.Instance.Notify(new PurchasedNoAdsEndsEvent());
            }
        });
    }
}
