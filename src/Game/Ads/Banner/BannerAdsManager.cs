/*
 * Combines the current screen, an open settings popup, a running purchase and the player's main
 * level into one rule, ShouldShowBanner. Event handlers update one of these inputs and then call
 * RefreshBanner, which shows or hides the banner through AdsManager. AdsManager reports hiding
 * back through OnBannerHidden, so showing and hiding both end in Toggle, which raises
 * OnBannerToggle. LevelSelectedEvent must arrive before the gameplay screen is refreshed, because
 * only it sets the reserved height that the rule needs there.
 */
namespace Lexora.Services;

/// <summary>
/// Decides when a banner is shown, depending on the screen, the settings popup and the player's level. Space for a
/// banner on the board is reserved when the level starts, so that the board never moves during play.
/// </summary>
public sealed class BannerAdsManager
    : SceneSingleton<BannerAdsManager>,
        IEventObserver<ScreenTransitionCompletedEvent>,
        IEventObserver<PurchasedNoAdsEndsEvent>,
        IEventObserver<LevelSelectedEvent>
{
    private ScreenType _currentScreen;
    /// <summary>
    /// False until the first screen transition has completed. Until then _currentScreen holds just
    /// the enum's default, so RefreshBanner does nothing.
    /// </summary>
    private bool _hasScreenTransitioned;
    /// <summary>
    /// The open settings popup, or null. While it is set, its threshold replaces that of the screen
    /// below it.
    /// </summary>
    private SettingsPopup? settings;
    /// <summary>
    /// True from the start of a purchase until it succeeds, fails or is deferred.
    /// </summary>
    private bool isStoreOpen;

    /// <summary>Raised with true when the banner appears, and with false when it disappears.</summary>
    public event Action<bool>? OnBannerToggle;

    public bool IsBannerShowing { get; private set; }

    /// <summary>Space below the board that is reserved for a banner in the current level, in canvas units.</summary>
    public float ReservedHeightInLevel { get; private set; }

    private AdsSettings AdsSettings => ConfigController.ConfigNullChecker(ref field);

    /// <summary>
    /// BannerStartSettingPopup is 0 by default, so opening the settings hides the banner and
    /// closing them evaluates the screen's threshold again.
    /// </summary>
    private int FirstBannerLevel =>
        settings != null ? AdsSettings.BannerStartSettingPopup : GetFirstBannerLevel(_currentScreen);

    /// <summary>Whether a banner should be visible now. Levels without reserved space never show one.</summary>
    private bool ShouldShowBanner =>
        HasReached(FirstBannerLevel)
        && !isStoreOpen
        && (_currentScreen != ScreenType.Gameplay || ReservedHeightInLevel > 0);

    public void OnNotify(LevelSelectedEvent selected)
    {
        var isPossible = AdsSettings.AdBehavior is 1 or 2 or 3 && !NoAdsManager.Instance.IsNoAdsPurchased;
        // Asks for the gameplay threshold explicitly, because _currentScreen may still be the
        // screen before the level. With the default of 2, main level 1 reserves nothing and main
        // level 2 reserves the network's banner height. The value then stays until the next level
        // is selected.
        ReservedHeightInLevel =
            isPossible && HasReached(GetFirstBannerLevel(ScreenType.Gameplay)) ? AdNetwork.Instance.BannerHeight : 0;
    }

    public void OnNotify(ScreenTransitionCompletedEvent transition)
    {
        _hasScreenTransitioned = true;
        ShowBannerBasedOnScreen(transition.screen);
    }

    public void OnNotify(PurchasedNoAdsEndsEvent ended)
    {
        Log.Info("[BannerAdsManager] PurchasedNoAdsEndsEvent — re-evaluating banner");
        // A level selected while no-ads was active has no reserved height, so it stays without a
        // banner even after this refresh.
        RefreshBanner();
    }

    public void ShowBannerBasedOnScreen(ScreenType screen)
    {
        _currentScreen = screen;
        RefreshBanner();
    }

    /// <summary>
    /// Doesn't evaluate ShouldShowBanner, which RefreshBanner does before calling this. A refusal
    /// by AdsManager returns before Toggle, so no event is raised.
    /// </summary>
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
        // No Toggle is needed here, because AdsManager calls OnBannerHidden.
        AdsManager.Instance.HideBanner();
        Log.Info("[BannerAdsManager] Banner ad hidden");
    }

    /// <summary>Debug action: reserves the space without showing a banner.</summary>
    public bool TestShowBanner()
    {
        Log.Info("[BannerAdsManager] TestShowBanner");
        Toggle(true);
        return true;
    }

    /// <summary>Called when the banner was hidden.</summary>
    internal void OnBannerHidden() => Toggle(false);

    protected override void OnEnabled()
    {
        Subscribe(OnPopupShow, on => PopUpsManager.OnPopupShow += on, off => PopUpsManager.OnPopupShow -= off);
        var memory = MemoryTrackerService.Instance;
        Subscribe(
            OnMemoryChanged,
            on => memory.MemoryThresholdChangedEvent += on,
            off => memory.MemoryThresholdChangedEvent -= off
        );
        var store = Purchaser.Instance;
        Subscribe(OnPurchaseStarted, on => store.onPurchaseStarted += on, off => store.onPurchaseStarted -= off);
        Subscribe(OnPurchaseEnded, on => store.onPurchaseSucceeded += on, off => store.onPurchaseSucceeded -= off);
        // A deferred purchase also ends the store state, so the banner needn't wait for the final
        // result.
        Subscribe(OnPurchaseEnded, on => store.onPurchaseDeferred += on, off => store.onPurchaseDeferred -= off);
        Subscribe(OnPurchaseFailed, on => store.onPurchaseFailed += on, off => store.onPurchaseFailed -= off);
        var service = AdService.Instance;
        if (service.AdModule != null)
        {
            ListenToAdModule();
        }
        else
        {
            Subscribe(ListenToAdModule, on => service.OnInitialized += on, off => service.OnInitialized -= off);
        }
    }

    /// <summary>
    /// Compares the main game's level even during daily challenges and season events. A threshold
    /// of 0 or less means no banner at any level.
    /// </summary>
    private static bool HasReached(int firstLevel) =>
        firstLevel > 0 && LevelManager.CurrentLevelIndex(GameType.MainGame) >= firstLevel;

    private int GetFirstBannerLevel(ScreenType screen) =>
        screen switch
        {
            ScreenType.MainMenu => AdsSettings.BannerStartMainMenu,
            ScreenType.Gameplay => AdsSettings.BannerStartLevel,
            _ => 0,
        };

    private void RefreshBanner()
    {
        if (!_hasScreenTransitioned)
        {
            return;
        }

        if (ShouldShowBanner)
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
        // RefreshBanner runs on many events, often without a change. This check keeps listeners
        // from redoing their layout each time.
        if (IsBannerShowing != isShowing)
        {
            // Set before the event, so that listeners that read the property see the new value.
            IsBannerShowing = isShowing;
            OnBannerToggle?.Invoke(isShowing);
        }
    }

    private void ListenToAdModule()
    {
        var module = AdService.Instance.AdModule!;
        Subscribe(OnBannerLoaded, on => module.BannerAdLoadedEvent += on, off => module.BannerAdLoadedEvent -= off);
        // Catches up on a screen transition that completed before the module was there.
        RefreshBanner();
    }

    private void OnBannerLoaded(HalcyraAdInfo? info)
    {
        Log.Info($"[BannerAdsManager] Banner ad loaded{_hasScreenTransitioned} : {IsBannerShowing}");
        RefreshBanner();
    }

    private void OnPopupShow()
    {
        // The null check keeps OnSettingsClosed from being attached twice when another popup opens
        // above the settings. For other popups, IsOpen leaves the field null.
        if (settings == null && PopUpsManager.IsOpen(out settings))
        {
            settings.OnClosed += OnSettingsClosed;
            RefreshBanner();
        }
    }

    private void OnSettingsClosed(PopUp closed)
    {
        closed.OnClosed -= OnSettingsClosed;
        // Must be cleared before the refresh, because FirstBannerLevel reads it.
        settings = null;
        RefreshBanner();
    }

    private void OnPurchaseStarted(string product) => SetStoreOpen(isOpen: true);

    private void OnPurchaseEnded(string product) => SetStoreOpen(isOpen: false);

    private void OnPurchaseFailed(string product, string reason) => SetStoreOpen(isOpen: false);

    private void SetStoreOpen(bool isOpen)
    {
        isStoreOpen = isOpen;
        RefreshBanner();
    }

    private void OnMemoryChanged(MemoryStatus status)
    {
        if (status.MemoryUsageLevel == MemoryUsageLevel.Critical)
        {
            // Hides directly, because ShouldShowBanner doesn't consider memory and a refresh could
            // pick the showing branch.
            HideBanner();
        }
        else
        {
            RefreshBanner();
        }
    }
}
