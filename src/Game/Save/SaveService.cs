namespace Lexora.Services;

/// <summary>Loads the save on the device at startup, and the one in the cloud after sign-in.</summary>
public sealed class SaveService : SceneSingleton<SaveService>, IService
{
    private readonly CloudSaveConfigs cloudSaveConfigs = new();
    private readonly LocalSaveConfigs localSaveConfigs = new();
    private SkyloomCloudSaveService? skyloomCloudSaveService;

    /// <summary>Raised when the save on the device is loaded.</summary>
    public event Action? OnInitialized;

    public event Action? OnFailedToInitialize;

    /// <summary>
    /// Raised when the cloud has responded, and also when loading from it has failed. During startup, the game waits
    /// until this event is raised for the first time.
    /// </summary>
    public event Action? OnCloudInitialized;

    /// <summary>Raised when the cloud has responded to a download or an upload.</summary>
    public Action? OnFetched { get; set; }

    /// <summary>Raised when the progress couldn't be saved on the device.</summary>
    public event Action? OnLocalSaveFailed;

    /// <summary>
    /// Whether the player is occupied, for example by a popup. Loading the cloud save only times out while the player
    /// is waiting for it.
    /// </summary>
    public Func<bool> IsPlayerBusy { get; set; } = static () => false;

    /// <summary>
    /// Loads the saves. If this is called again, the cloud's save is requested again and the current progress is kept.
    /// </summary>
    public void Initialize()
    {
        try
        {
            Start(ConfigController.Instance.GetConfig<SaveSystemSettings>());
        }
        catch (Exception exception)
        {
            LogService.LogError($"[SaveService] Failed to initialize: {exception.WithStackTrace()}");
            OnFailedToInitialize?.Invoke();
            return;
        }

        Log.Info("[SaveService] PlayerSave initialized successfully");
        OnInitialized?.Invoke();
    }

    [Unused]
    public void SetCloudSaveDelay(float delay) => PlayerSave.Instance.SetCloudSaveDelay(delay);

    protected override void OnDestroyed() => Unsubscribe();

    private void Start(SaveSystemSettings settings)
    {
        settings.OnValidate();
        Unsubscribe();
        PlayerSave.OnCloudDataSync += OnCloudFetched;
        PlayerSave.OnNewerSave += LogNewerSave;

        skyloomCloudSaveService = new(cloudSaveConfigs, settings, IsPlayerBusy);
        skyloomCloudSaveService.OnLoadFailed += () => OnCloudInitialized?.Invoke();
        var localSaveService = new LocalStoreService(localSaveConfigs.ConfigID);
        localSaveService.OnSaveSyncFailed += () => OnLocalSaveFailed?.Invoke();

        var save = PlayerSave.Instance;
        save.CloudRetryDelay = attempt =>
        {
            // Validate the settings again, because remote values may have changed them since the start.
            settings.OnValidate();
            return settings.GetRetryDelay(attempt);
        };
        save.Initialize(skyloomCloudSaveService, localSaveService, cloudSaveConfigs, localSaveConfigs);
        save.SetCloudSaveDelay(settings.cloudSaveDelay);
        Log.Info("[SaveService] Applied save system settings:");
        Log.Info($"  - Cloud Save Delay: {settings.cloudSaveDelay}s");
        Log.Info($"  - Auto Save Enabled: {settings.enableAutoSave}");
        Log.Info($"  - Max Retry Attempts: {settings.maxRetryAttempts}");
        Log.Info($"  - Detailed Logging: {settings.enableDetailedLogging}");
        Log.Info($"  - Auto Sync Offline Progress: {settings.autoSyncOfflineProgress}");
        Log.Info("[SaveService] Initialization started successfully");
    }

    private void Unsubscribe()
    {
        PlayerSave.OnCloudDataSync -= OnCloudFetched;
        PlayerSave.OnNewerSave -= LogNewerSave;
        skyloomCloudSaveService?.Detach();
    }

    private static void LogNewerSave() => Log.Info("[SaveService] Newer save data received from cloud");

    private void OnCloudFetched()
    {
        Log.Info("[SaveService] Cloud data fetched successfully");
        OnCloudInitialized?.Invoke();
        OnFetched?.Invoke();
    }
}
