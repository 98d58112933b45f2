namespace Lexora.Shop;

/// <summary>Knows until when the player is free of adverts, and makes that time longer.</summary>
public sealed class NoAdsManager : SceneSingleton<NoAdsManager>
{
    /// <summary>Seconds between two looks at the clock, which can be set.</summary>
    private const double ClockCheckInterval = 60;

    /// <summary>Days. Who is sold more has them for good, as far as a date can tell.</summary>
    private const int MaxPurchasedDays = 100 * 365;

    private Routine? expiry;
    private bool _wasNoAdsActive;

    /// <summary>Whether the player is free of adverts now, whether that was bought or won.</summary>
    public bool IsNoAdsPurchased => VexDateTime.UtcNow <= SaveManager.NoAdsEndTime;

    public NoAdsType LastNoAdsType
    {
        get => SaveManager.LastNoAdsType;
        set => SaveManager.LastNoAdsType = value;
    }

    public TimeSpan TimeLeft => SavedTimeLeft;

    /// <summary>The same before the lobby stands, which has the manager.</summary>
    public static TimeSpan SavedTimeLeft
    {
        get
        {
            var (now, start, end) = (VexDateTime.UtcNow, SaveManager.NoAdsPurchasedTime, SaveManager.NoAdsEndTime);
            return now > end ? TimeSpan.Zero : end - (start > now ? start : now);
        }
    }

    public void GainNoAdsTime(int seconds, string reason)
    {
        if (seconds > 0)
        {
            Add(TimeSpan.FromSeconds(seconds), NoAdsType.Free);
        }
    }

    public void GainPurchasedDays(int days)
    {
        if (days > 0)
        {
            Add(TimeSpan.FromDays(Math.Min(days, MaxPurchasedDays)), NoAdsType.Purchased);
        }
    }

    protected override void OnEnabled()
    {
        AbstractAnalyticsEvent.OnAnyAnalyticsEventTriggered += AdsManager.SendNoAdsBalanceUserProperty;
        Object.Stage!.PauseChanged += OnPaused;
        TimerService.Instance.OnClockChanged += ScheduleExpiry;
        ScheduleExpiry();
    }

    protected override void OnDisabled()
    {
        AbstractAnalyticsEvent.OnAnyAnalyticsEventTriggered -= AdsManager.SendNoAdsBalanceUserProperty;
        Object.Stage!.PauseChanged -= OnPaused;
        TimerService.Instance?.OnClockChanged -= ScheduleExpiry;
    }

    /// <summary>What is bought or won comes on top of what is left.</summary>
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
