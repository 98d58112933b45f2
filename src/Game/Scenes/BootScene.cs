/*
 * Builds the tree of long-lived services together with the visible splash; nothing here waits or
 * runs a step. Objects that several entries need are created first as locals and handed over
 * through properties, so that the backend, consent platform, number service and store exist once
 * per scene. The deep link goes to DeepLinkController, and SplashScreenManager gets the splash
 * animation to work with.
 */
namespace Lexora.Scenes;

/// <summary>
/// Starts the services, which stay active until the game is closed, and shows the splash screen until they are ready.
/// </summary>
public static class BootScene
{
    /// <param name="link">The deep link that opened the game, or empty.</param>
    public static Scene Build(string link = "")
    {
        // The same instance sits in the scene, is given to AdHost and supplies the Connect method
        // for SkyloomService. A separate instance for one of them would no longer be the host in
        // the scene.
        var backend = new BackendHost();
        // Shared by AnalyticsController and UCConsentService, so both refer to one object. It
        // isn't listed in the scene itself.
        var consent = new ConsentPlatform();
        var numbers = new NumberService();
        // Kept in a local because it is a child of the scene and also the object in which
        // SplashScreenManager's animation component is looked up.
        var splash = SplashAnimation.Build();
        var store = new StoreController();
        return new("Boot")
        {
            SelectionRing.Build(),
            backend,
            new ContentHost(),
            new AdHost { Backend = backend },
            new EventManager(),
            new DispatcherHelper(),
            new CoroutinePlayer(),
            new LogService(),
            new ConfigController(),
            new CalendarOffset(),
            new AnalyticsController { Consent = consent },
            new SessionStateTracker(),
            new MemoryTrackerService(),
            new FreeMemoryTracker(),
            new LowMemoryWarningMonitor(),
            new RemoteConfigController(),
            new SkyloomRemoteConfigs(),
            new ColorSystemController(),
            new NetworkManager
            {
                Monitor = new()
                {
                    UsesRemoteHosts = static () => !ConfigController.Instance.GetConfig<ContentHostSettings>().IsHere,
                    OfflineFile = static () =>
                        LocalBackendSettings.IsDeveloperMachine ? Path.Combine(Files.DataFolder, "offline") : null,
                },
            },
            new DeepLinkController { DeepLink = link },
            new TimerService(),
            new UCConsentService { Platform = consent },
            new NotificationCenter(),
            new OneSignalService(),
            new LocalNotificationService(),
            new DeveloperMessages(),
            new DebugService(),
            new FacebookService(),
            new GPGSService(),
            store,
            new Purchaser { Store = store },
            new IAPService(),
            new AdNetwork(),
            new AdService(),
            new AdsManager(),
            new BannerAdsManager(),
            numbers,
            new ServicesController { numbersInitializer = numbers },
            new SkyloomService { Connect = backend.Connect },
            new PlayerSave(),
            new SaveService(),
            new SaveManager { Enabled = true },
            new SupportLogService(),
            new LocallyService(),
            new AudioService(),
            new HapticsManager(),
            new LevelsRepositoryService(),
            BuildBackground(),
            splash,
            PopUpsCanvas.Build(),
            SaveWarning.Build(),
            new SplashScreenManager { splashAnimation = splash.Get<SplashAnimation>()!, waitTime = 0.1f },
        };
    }

    /// <summary>
    /// FirstScene calls this too, so a change here affects both scenes and they keep looking the
    /// same. Each call creates a new object.
    /// </summary>
    internal static SceneObject BuildBackground() => new("Background") { new Landscape(Mode.Normal, Horizon.Lobby) };
}
