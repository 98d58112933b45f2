namespace Lexora.Shop;

/// <summary>Knows until when the player is free of adverts, and makes that time longer.</summary>
public sealed class NoAdsManager : SceneSingleton<NoAdsManager>, IEventObserver<ItemPurchasedEvent>
{
    /// <summary>Seconds between two looks at the clock, which can be set.</summary>
    private const double Patience = 60;

    private Routine? expiry;
    private bool _wasNoAdsActive;

    /// <summary>Whether the player is free of adverts now, whether that was bought or won.</summary>
    public bool IsNoAdsPurchased => VexDateTime.UtcNow.Within(SaveManager.NoAdsPurchasedTime, SaveManager.NoAdsEndTime);

    public NoAdsType LastNoAdsType
    {
        get => SaveManager.LastNoAdsType;
        set => SaveManager.LastNoAdsType = value;
    }

    public TimeSpan TimeLeft => SavedTimeLeft;

    /// <summary>The same before the lobby stands, which has the manager.</summary>
    public static TimeSpan SavedTimeLeft => VexDateTime.UtcNow.Within(SaveManager.NoAdsPurchasedTime, SaveManager.NoAdsEndTime)
        ? SaveManager.NoAdsEndTime - VexDateTime.UtcNow
        : TimeSpan.Zero;

    private OffersCollection Offers => ConfigController.ConfigNullChecker(ref field);

    /// <summary>Adds to the time that the player has, or begins one.</summary>
    public void GainNoAdsTime(int seconds, string reason)
    {
        if (seconds > 0)
        {
            Extend((IsNoAdsPurchased ? SaveManager.NoAdsEndTime : VexDateTime.UtcNow).AddSeconds(seconds), NoAdsType.Free);
        }
    }

    /// <summary>Bought days count from now on, but never shorten what is left.</summary>
    public void OnNotify(ItemPurchasedEvent purchased)
    {
        if (purchased.itemConfig.Rewards.FirstOrDefault(static reward => reward.type == ShopRewardType.NoAds) is not { value: > 0 })
        {
            return;
        }

        var end = VexDateTime.UtcNow.AddDays(Offers.NoAdsOfferTotalDays(purchased.itemConfig));
        Extend(IsNoAdsPurchased && SaveManager.NoAdsEndTime > end ? SaveManager.NoAdsEndTime : end, NoAdsType.Purchased);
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

    private void Extend(DateTime end, NoAdsType type)
    {
        (SaveManager.NoAdsPurchasedTime, SaveManager.NoAdsEndTime, LastNoAdsType) = (VexDateTime.UtcNow, end, type);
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

    private void AwaitEnd()
    {
        expiry?.Stop();
        expiry = Run(async token =>
        {
            while (IsNoAdsPurchased)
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
