namespace Lexora.Shop;

/// <summary>Knows until when the player is free of adverts, and makes that time longer.</summary>
public sealed class NoAdsManager : SceneSingleton<NoAdsManager>
{
    /// <summary>Seconds between two looks at the clock, which can be set.</summary>
    private const double Patience = 60;

    /// <summary>Days. Who is sold more has them for good, as far as a date can tell.</summary>
    private const int Century = 100 * 365;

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
    public static TimeSpan SavedTimeLeft => LeftAt(VexDateTime.UtcNow);

    public void GainNoAdsTime(int seconds, string reason)
    {
        if (seconds > 0)
        {
            Add(TimeSpan.FromSeconds(seconds), NoAdsType.Free);
        }
    }

    public void GainBoughtDays(int days)
    {
        if (days > 0)
        {
            Add(TimeSpan.FromDays(Math.Min(days, Century)), NoAdsType.Purchased);
        }
    }

    protected override void OnEnabled()
    {
        AbstractAnalyticsEvent.OnAnyAnalyticsEventTriggered += AdsManager.SendNoAdsBalanceUserProperty;
        Object.Stage!.PauseChanged += OnPaused;
        TimerService.Instance.OnClockSet += AwaitEnd;
        AwaitEnd();
    }

    protected override void OnDisabled()
    {
        AbstractAnalyticsEvent.OnAnyAnalyticsEventTriggered -= AdsManager.SendNoAdsBalanceUserProperty;
        Object.Stage!.PauseChanged -= OnPaused;
        TimerService.Instance?.OnClockSet -= AwaitEnd;
    }

    /// <summary>What is bought or won comes on top of what is left.</summary>
    private void Add(TimeSpan time, NoAdsType type)
    {
        SetRight();
        var now = VexDateTime.UtcNow;
        if (now > SaveManager.NoAdsEndTime)
        {
            PlayerSave.Instance.NoAdsMemory.Keep(Saved);
            (SaveManager.NoAdsPurchasedTime, SaveManager.NoAdsEndTime) = (now, now);
        }

        PlayerSave.Instance.NoteNoAds(time);
        SaveManager.NoAdsEndTime += time;
        LastNoAdsType = type;
        AdsManager.SendNoAdsBalanceUserProperty();
        AdGraceAnalytics.SyncUserProperties();
        AdsManager.Instance.HideBanner();
        AwaitEnd();
        EventManager.Instance.Notify(new GainedNoAdsEvent());
    }

    private void OnPaused(bool isPaused)
    {
        if (!isPaused)
        {
            AwaitEnd();
        }
    }

    /// <summary>A time that has not begun yet, since the clock was ahead when it was bought, is whole.</summary>
    private static TimeSpan LeftAt(DateTime now)
    {
        var (start, end) = (SaveManager.NoAdsPurchasedTime, SaveManager.NoAdsEndTime);
        return now > end ? TimeSpan.Zero : end - (start > now ? start : now);
    }

    private static NoAdsSpan Saved => new() { start = SecondsOf(SaveManager.NoAdsPurchasedTime), end = SecondsOf(SaveManager.NoAdsEndTime) };

    private static long SecondsOf(DateTime date) => (long)(date - DateTime.UnixEpoch).TotalSeconds;

    /// <summary>Nothing is lost when the clock was wrong, and nothing lasts longer.</summary>
    private static void SetRight()
    {
        if (!TimerService.Instance.Initialized)
        {
            return;
        }

        var saved = Saved;
        var right = PlayerSave.Instance.NoAdsMemory.SetRight(saved, SecondsOf(VexDateTime.UtcNow));
        if ((right.start, right.end) != (saved.start, saved.end))
        {
            (SaveManager.NoAdsPurchasedTime, SaveManager.NoAdsEndTime) = (DateTime.UnixEpoch.AddSeconds(right.start), DateTime.UnixEpoch.AddSeconds(right.end));
        }
    }

    private void AwaitEnd()
    {
        expiry?.Stop();
        expiry = Run(async token =>
        {
            for (SetRight(); IsNoAdsPurchased; SetRight())
            {
                _wasNoAdsActive = true;
                await Frame.Delay(Math.Min(TimeLeft.TotalSeconds + 0.001, Patience), Time.Real, token);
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
