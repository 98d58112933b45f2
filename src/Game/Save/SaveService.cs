namespace Lexora.Services;

/// <summary>Starts the player's saves: the one on the device at once, and the one in the cloud when the player is signed in.</summary>
public sealed class SaveService : SceneSingleton<SaveService>, IService
{
    private readonly CloudSaveConfigs cloudSaveConfigs = new();
    private readonly LocalSaveConfigs localSaveConfigs = new();
    private SkyloomCloudSaveService? skyloomCloudSaveService;

    /// <summary>What the device knows of the player is loaded.</summary>
    public event Action? OnInitialized;

    public event Action? OnFailedToInitialize;

    /// <summary>The cloud has answered or taken a save, or was given up for this run: the first time, the game can go on.</summary>
    public event Action? OnCloudInitialized;

    /// <summary>The cloud has answered or taken a save.</summary>
    public Action? OnFetched { get; set; }

    /// <summary>The progress can't be written on the device.</summary>
    public event Action? OnLocalSaveFailed;

    /// <summary>
    /// Whether the player is occupied, for example by a popup. Loading the cloud save only gives up while the player is waiting for it.
    /// </summary>
    public Func<bool> IsPlayerBusy { get; set; } = static () => false;

    /// <summary>Started again, it asks the cloud anew and keeps what the player has.</summary>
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
            // They may have changed since.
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
