namespace Lexora.Services;

/// <summary>
/// Decides where there is a banner. One rule holds for every moment: the screen or the open settings, and how far the player has
/// come. In a level it is settled at the start whether the board leaves room for one, so that the board never moves.
/// </summary>
public sealed class BannerAdsManager
    : SceneSingleton<BannerAdsManager>,
        IEventObserver<ScreenTransitionCompletedEvent>,
        IEventObserver<PurchasedNoAdsEndsEvent>,
        IEventObserver<LevelSelectedEvent>
{
    private ScreenType _currentScreen;
    private bool _hasScreenTransitioned;
    private SettingsPopup? settings;
    private bool isStoreOpen;
    private IAdModule? heard;

    /// <summary>The banner came (true) or went.</summary>
    public event Action<bool>? OnBannerToggle;

    public bool IsBannerShowing { get; private set; }

    /// <summary>What the board leaves free at its foot in the present level, in units of the canvas.</summary>
    public float RoomInLevel { get; private set; }

    private AdsSettings AdsSettings => ConfigController.ConfigNullChecker(ref field);

    private int FirstLevel => settings != null ? AdsSettings.BannerStartSettingPopup : FirstLevelOn(_currentScreen);

    /// <summary>A level without room for a banner has none to its end.</summary>
    private bool IsWanted =>
        HasReached(FirstLevel) && !isStoreOpen && (_currentScreen != ScreenType.Gameplay || RoomInLevel > 0);

    public void OnNotify(LevelSelectedEvent selected)
    {
        var isPossible = AdsSettings.AdBehavior is 1 or 2 or 3 && !NoAdsManager.Instance.IsNoAdsPurchased;
        RoomInLevel = isPossible && HasReached(FirstLevelOn(ScreenType.Gameplay)) ? AdNetwork.Instance.BannerHeight : 0;
    }

    public void OnNotify(ScreenTransitionCompletedEvent transition)
    {
        _hasScreenTransitioned = true;
        ShowBannerBasedOnScreen(transition.screen);
    }

    public void OnNotify(PurchasedNoAdsEndsEvent ended)
    {
        Log.Info("[BannerAdsManager] PurchasedNoAdsEndsEvent — re-evaluating banner");
        Follow();
    }

    public void ShowBannerBasedOnScreen(ScreenType screen)
    {
        _currentScreen = screen;
        Follow();
    }

    public bool TryShowBanner()
    {
        Log.Info("[BannerAdsManager] TryShowBanner");
        if (!AdsManager.Instance.ShowBanner())
        {
            Log.Info("[BannerAdsManager] Banner ad not shown");
            return false;
        }

        Log.Info("[BannerAdsManager] Banner ad shown");
        Toggle(true);
        return true;
    }

    public void HideBanner()
    {
        AdsManager.Instance.HideBanner();
        Log.Info("[BannerAdsManager] Banner ad hidden");
    }

    /// <summary>Makes room for a banner without having one.</summary>
    public bool TestShowBanner()
    {
        Log.Info("[BannerAdsManager] TestShowBanner");
        Toggle(true);
        return true;
    }

    /// <summary>The banner was taken away, by whomever.</summary>
    internal void OnBannerHidden() => Toggle(false);

    protected override void OnEnabled()
    {
        PopUpsManager.OnPopupShow += OnPopupShow;
        MemoryTrackerService.Instance.MemoryThresholdChangedEvent += OnMemoryChanged;
        var store = Purchaser.Instance;
        store.onPurchaseStarted += OnPurchaseStarted;
        store.onPurchaseSucceeded += OnPurchaseEnded;
        store.onPurchaseDeferred += OnPurchaseEnded;
        store.onPurchaseFailed += OnPurchaseFailed;
        if (AdService.Instance.AdModule != null)
        {
            ListenToAdModule();
        }
        else
        {
            AdService.Instance.OnInitialized += ListenToAdModule;
        }
    }

    protected override void OnDisabled()
    {
        PopUpsManager.OnPopupShow -= OnPopupShow;
        MemoryTrackerService.Instance?.MemoryThresholdChangedEvent -= OnMemoryChanged;
        if (Purchaser.Instance is { } store)
        {
            store.onPurchaseStarted -= OnPurchaseStarted;
            store.onPurchaseSucceeded -= OnPurchaseEnded;
            store.onPurchaseDeferred -= OnPurchaseEnded;
            store.onPurchaseFailed -= OnPurchaseFailed;
        }

        AdService.Instance?.OnInitialized -= ListenToAdModule;
        heard?.BannerAdLoadedEvent -= OnBannerLoaded;
        heard = null;
    }

    private static bool HasReached(int firstLevel) =>
        firstLevel > 0 && LevelManager.CurrentLevelIndex(GameType.MainGame) >= firstLevel;

    private int FirstLevelOn(ScreenType screen) =>
        screen switch
        {
            ScreenType.MainMenu => AdsSettings.BannerStartMainMenu,
            ScreenType.Gameplay => AdsSettings.BannerStartLevel,
            _ => 0,
        };

    private void Follow()
    {
        if (!_hasScreenTransitioned)
        {
            return;
        }

        if (IsWanted)
        {
            TryShowBanner();
        }
        else
        {
            HideBanner();
        }
    }

    private void Toggle(bool isShowing)
    {
        if (IsBannerShowing != isShowing)
        {
            IsBannerShowing = isShowing;
            OnBannerToggle?.Invoke(isShowing);
        }
    }

    private void ListenToAdModule()
    {
        AdService.Instance.OnInitialized -= ListenToAdModule;
        heard = AdService.Instance.AdModule!;
        heard.BannerAdLoadedEvent += OnBannerLoaded;
        Follow();
    }

    private void OnBannerLoaded(HalcyraAdInfo? info)
    {
        Log.Info($"[BannerAdsManager] Banner ad loaded{_hasScreenTransitioned} : {IsBannerShowing}");
        Follow();
    }

    private void OnPopupShow()
    {
        if (settings == null && PopUpsManager.IsOpen(out settings))
        {
            settings.OnClosed += OnSettingsClosed;
            Follow();
        }
    }

    private void OnSettingsClosed(PopUp closed)
    {
        closed.OnClosed -= OnSettingsClosed;
        settings = null;
        Follow();
    }

    private void OnPurchaseStarted(string product) => FollowStore(isOpen: true);

    private void OnPurchaseEnded(string product) => FollowStore(isOpen: false);

    private void OnPurchaseFailed(string product, string reason) => FollowStore(isOpen: false);

    private void FollowStore(bool isOpen)
    {
        isStoreOpen = isOpen;
        Follow();
    }

    private void OnMemoryChanged(MemoryStatus status)
    {
        if (status.MemoryUsageLevel == MemoryUsageLevel.Critical)
        {
            HideBanner();
        }
        else
        {
            Follow();
        }
    }
}
