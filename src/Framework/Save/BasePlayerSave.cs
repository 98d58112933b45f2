namespace Vex.Save;

/// <summary>
/// Keeps the player's progress in two records: one that the cloud mirrors, and one on the device that also holds a copy
/// of the other. A change only marks its record; the next frame writes it, however many changes there were.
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

    /// <summary>When the cloud store was last handed a save, in real time.</summary>
    public double CloudSaveTime { get; private set; }

    /// <summary>The least seconds between two cloud saves.</summary>
    public float CloudSaveDelay { get; private set; } = DEFAULT_CLOUD_SAVE_DELAY;

    /// <summary>Whether something that the device held of the player couldn't be read at the start.</summary>
    public bool HasLocalDataLoss { get; private set; }

    public static bool Initialized { get; private set; }

    /// <summary>A record was written to its store.</summary>
    public static event Action? OnChange;

    /// <summary>The cloud knew a higher level than the device.</summary>
    public static event Action? OnNewerSave;

    /// <summary>The cloud has answered, if only that it holds nothing.</summary>
    public static event Action? OnCloudDataSync;

    public static event Action? OnCloudDataSyncFailed;

    public static event Action? OnInitialized;

    /// <summary>
    /// Loads the local record and lets the two records meet. What the cloud holds joins them when it arrives. Records that are
    /// in use already stay as they are.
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
        (CloudSaveService, LocalSaveService) = (cloudSaveService, localSaveService);
        if (LocalSaveConfig != localSaveData)
        {
            (CloudSaveConfig, LocalSaveConfig) = (cloudSaveData, localSaveData);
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

    /// <summary>The device's record is there, if only a new one, and meets the other next.</summary>
    protected virtual void OnLocalLoaded() { }

    protected override void OnCreated()
    {
        base.OnCreated();
        CloudSaveTime = Clock.Real;
    }

    protected override void OnEnabled()
    {
        Stage.Current!.FocusChanged += OnActiveChanged;
        Stage.Current.Quitting += OnQuitting;
    }

    protected override void OnDisabled()
    {
        Stage.Current!.FocusChanged -= OnActiveChanged;
        Stage.Current.Quitting -= OnQuitting;

        // Others hear of the end of the game too, and save what they have counted.
        if (IsLocalSaveScheduled)
        {
            DoSyncLocal();
        }
    }

    protected override void OnDestroyed()
    {
        UnsubscribeFromStores();
        (CloudSaveConfig, LocalSaveConfig) = (null, null);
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
            Error($"❌ [INIT] Failed to initialize local save: {exception.Message}");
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

    private void OnActiveChanged(bool focused)
    {
        if (!focused)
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

    /// <summary>Reads a record that may come from a newer game. What this one doesn't know of it is gone with the next write, so it is kept first.</summary>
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
