namespace Vex.Save;

/// <summary>
/// Loads, saves and merges the player's progress. There are two records: the cloud record, which is uploaded, and the
/// local record, which is saved on the device and also contains the cloud record's data. Scheduled changes are saved on
/// the device once per frame, after all updates, and uploaded at most once per <see cref="CloudSaveDelay"/>.
/// </summary>
public partial class BasePlayerSave<TSelf, TCloud, TLocal> : SceneSingleton<TSelf>
    where TSelf : BasePlayerSave<TSelf, TCloud, TLocal>, new()
    where TCloud : SaveConfig, new()
    where TLocal : SaveConfig, new()
{
    public const string LocalSource = "local";
    public const string CloudSource = "cloud";
    public const string CloudSaveSuccessSource = "cloud_save_success";
    public const string EditorCloudSource = "editor_cloud";
    public const float DEFAULT_CLOUD_SAVE_DELAY = 0;

    public ISaveService? CloudSaveService { get; private set; }
    public ISaveService? LocalSaveService { get; private set; }
    public TCloud? CloudSaveConfig { get; private set; }
    public TLocal? LocalSaveConfig { get; private set; }
    public bool IsCloudSaveScheduled { get; private set; }
    public bool IsLocalSaveScheduled { get; private set; }

    /// <summary>Value of <see cref="Clock.Real"/> when a save was last passed to the cloud store.</summary>
    public double CloudSaveTime { get; private set; }

    /// <summary>Minimum time between two cloud saves, in seconds.</summary>
    public float CloudSaveDelay { get; private set; } = DEFAULT_CLOUD_SAVE_DELAY;

    /// <summary>Whether parts of the device's save couldn't be read at startup.</summary>
    public bool HasLocalDataLoss { get; private set; }

    public static bool Initialized { get; private set; }

    /// <summary>Raised after a record was written to its store.</summary>
    public static event Action? OnChange;

    /// <summary>Raised when the player's level is higher after a merge with the cloud save.</summary>
    public static event Action? OnNewerSave;

    /// <summary>
    /// Raised after every response from the cloud, even if it has no save or if the merge has failed.
    /// </summary>
    public static event Action? OnCloudDataSync;

    /// <summary>Raised when a download from the cloud or an upload has failed.</summary>
    public static event Action? OnCloudDataSyncFailed;

    public static event Action? OnInitialized;

    /// <summary>
    /// Sets where the local and the cloud save are stored, and loads the local one. The cloud save is merged when it
    /// arrives. If this is called again with the same records, they keep their data.
    /// </summary>
    public void Initialize(
        ISaveService cloudSaveService,
        ISaveService localSaveService,
        TCloud cloudSaveData,
        TLocal localSaveData
    )
    {
        if (IsLocalSaveScheduled)
        {
            DoSyncLocal();
        }

        UnsubscribeFromStores();
        Info(
            $"Initializing with {cloudSaveService.GetType().Name}, {localSaveService.GetType().Name}, "
                + $"{typeof(TCloud).Name} and {typeof(TLocal).Name}"
        );
        CloudSaveService = cloudSaveService;
        LocalSaveService = localSaveService;
        if (LocalSaveConfig != localSaveData)
        {
            CloudSaveConfig = cloudSaveData;
            LocalSaveConfig = localSaveData;
            LoadLocal();
            OnLocalLoaded();
        }

        OnCloudSaveSync(cloudSaveService.GetSave(), LocalSource);
        cloudSaveService.OnSaveSync += OnCloudSaveSync;
        cloudSaveService.OnSaveSyncFailed += OnCloudSyncFailed;
        localSaveService.OnSaveSyncFailed += OnLocalSyncFailed;

        Initialized = true;
        Info("Initialized");
        OnInitialized?.Invoke();
    }

    /// <summary>
    /// Called after the local record was loaded or set to its defaults, and before it is merged into the cloud record.
    /// </summary>
    protected virtual void OnLocalLoaded() { }

    protected override void OnCreated()
    {
        base.OnCreated();
        CloudSaveTime = Clock.Real;
    }

    protected override void OnEnabled()
    {
        var stage = Stage.Current!;
        Subscribe(OnFocusChanged, on => stage.FocusChanged += on, off => stage.FocusChanged -= off);
        Subscribe(OnQuitting, on => stage.Quitting += on, off => stage.Quitting -= off);
    }

    protected override void OnDisabled()
    {
        // Save changes that other components have made while the game was closing.
        if (IsLocalSaveScheduled)
        {
            DoSyncLocal();
        }
    }

    protected override void OnDestroyed()
    {
        UnsubscribeFromStores();
        CloudSaveConfig = null;
        LocalSaveConfig = null;
        Initialized = false;
        OnChange = OnNewerSave = OnCloudDataSync = OnCloudDataSyncFailed = OnInitialized = null;
    }

    private static void Info(string message) => Log.Info($"[BasePlayerSave] {message}");

    private static void Warning(string message) => Log.Warning($"[BasePlayerSave] {message}");

    private static void Error(string message) => Log.Error($"[BasePlayerSave] {message}");

    private static void LogException(Exception exception, string message) =>
        Log.Exception(exception, $"[BasePlayerSave] {message}");

    private void LoadLocal()
    {
        HasLocalDataLoss = true;
        try
        {
            var text = LocalSaveService!.GetSave();
            if (text.Length == 0)
            {
                Info("ℹ️ [INIT] No local save found, using default data");
                HasLocalDataLoss = false;
                return;
            }
            var loaded = ReadWithBackup<TLocal>(text);
            if (!loaded.ValidateData())
            {
                Warning("⚠️ [INIT] Loaded local save data failed validation, using defaults");
                return;
            }
            LocalSaveConfig!.ApplyJson(loaded.GetJson());
            HasLocalDataLoss = loaded.HasInvalidData || LocalSaveService is LocalStoreService { HasDataLoss: true };
            Info("✅ [INIT] Local save data loaded successfully");
        }
        catch (Exception exception)
        {
            Error($"❌ [INIT] Failed to initialize local save: {exception.WithStackTrace()}");
        }
    }

    private void UnsubscribeFromStores()
    {
        if (CloudSaveService != null)
        {
            CloudSaveService.OnSaveSync -= OnCloudSaveSync;
            CloudSaveService.OnSaveSyncFailed -= OnCloudSyncFailed;
        }
        if (LocalSaveService != null)
        {
            LocalSaveService.OnSaveSyncFailed -= OnLocalSyncFailed;
        }
    }

    private void OnFocusChanged(bool isFocused)
    {
        if (!isFocused)
        {
            OnQuitting();
        }
    }

    private void OnQuitting()
    {
        if (!Initialized)
        {
            return;
        }

        DoSyncLocal();
        if (IsCloudSaveScheduled && CloudSaveService is { CanProcessSaves: true })
        {
            DoCloudSync();
        }
    }

    /// <summary>
    /// Reads a record. If it was saved by a newer version of the game, its JSON is backed up first, because the next
    /// write drops all fields that this version doesn't know.
    /// </summary>
    private static T ReadWithBackup<T>(string json)
        where T : SaveConfig, new()
    {
        var record = Read<T>(json);
        if (record.saveVersion > new T().saveVersion)
        {
            LocalStoreService.BackUp($"{typeof(T).Name}.v{record.saveVersion}", json);
        }

        return record;
    }

    private static T Read<T>(string json)
        where T : SaveConfig, new()
    {
        var record = new T();
        record.ApplyJson(json);
        return record;
    }
}
