/*
 * Holds a cloud and a local record in memory and moves them to and from their stores. Initialize
 * must come first: it loads the local record, merges it into the cloud record and subscribes to
 * the stores. After that, SyncLocal and SyncCloud only raise a flag, and OnLateUpdate writes each
 * flagged record once its waiting times have passed. A failed write raises its flag again with a
 * retry time. Data arriving from the cloud enters through OnCloudSaveSync and is merged into both
 * records, while losing focus or quitting writes the local record directly.
 */
using Lexora.Configs;
using Lexora.Engine;
using Vex.DesignPatterns;

namespace Vex.Save;

/// <summary>
/// Keeps the player's progress in two records: one that the cloud mirrors, and one on the device that also holds a copy
/// of the other. A change only marks its record; the next frame writes it, however many changes there were.
/// </summary>
public class BasePlayerSave<TCloud, TLocal> : SceneSingleton<PlayerSave>
    where TCloud : SaveConfig, new()
    where TLocal : SaveConfig, new()
{
    /// <summary>
    /// The source tag picks the path in OnCloudSaveSync: the three cloud tags lead to
    /// ProcessCloudData, and any other value, like this one, to ProcessLocalData.
    /// </summary>
    public const string LocalSource = "local";
    public const string CloudSource = "cloud";
    public const string CloudSaveSuccessSource = "cloud_save_success";
    public const string EditorCloudSource = "editor_cloud";
    public const float DEFAULT_CLOUD_SAVE_DELAY = 0;

    /// <summary>Seconds before a write that failed is tried again.</summary>
    private const float RetryDelay = 1;

    /// <summary>
    /// Earliest real time for the next attempt after a failure. It starts at 0, so it holds nothing
    /// back until a write has failed.
    /// </summary>
    private double localRetryTime;
    private double cloudRetryTime;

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

    /// <summary>
    /// Static members of a generic class exist once per pair of type arguments, and they outlive
    /// the object, so OnDestroyed has to reset them.
    /// </summary>
    public static bool Initialized { get; private set; }

    /// <summary>A record was written to its store.</summary>
    public static event Action? OnChange;

    /// <summary>The cloud knew a higher level than the device.</summary>
    public static event Action? OnNewerSave;

    /// <summary>The cloud has answered, if only that it holds nothing.</summary>
    public static event Action? OnCloudDataSync;

    public static event Action? OnCloudDataSyncFailed;

    public static event Action? OnInitialized;

    /// <summary>Loads the local record and lets the two records meet. What the cloud holds joins them when it arrives.</summary>
    public void Initialize(ISaveService cloudSaveService, ISaveService localSaveService, TCloud cloudSaveData, TLocal localSaveData)
    {
        // On a repeated call, a pending change still belongs to the old record and store, so it is
        // written before both are replaced.
        if (IsLocalSaveScheduled)
        {
            DoSyncLocal();
        }

        LeaveStores();
        Info($"Initializing with {cloudSaveService.GetType().Name}, {localSaveService.GetType().Name}, "
            + $"{typeof(TCloud).Name} and {typeof(TLocal).Name}");
        (CloudSaveService, LocalSaveService) = (cloudSaveService, localSaveService);
        (CloudSaveConfig, LocalSaveConfig) = (cloudSaveData, localSaveData);

        // Must precede the next call, which merges the local record into the cloud record;
        // otherwise the cloud record would take in the defaults instead of the saved progress.
        LoadLocal();
        OnCloudSaveSync(cloudSaveService.GetSave(), LocalSource);
        cloudSaveService.OnSaveSync += OnCloudSaveSync;
        cloudSaveService.OnSaveSyncFailed += OnCloudSyncFailed;
        localSaveService.OnSaveSyncFailed += OnLocalSyncFailed;

        // Set before the event is raised, so that handlers already see it as true. Until then
        // OnLateUpdate writes nothing.
        Initialized = true;
        Info("Initialized");
        OnInitialized?.Invoke();
    }

    /// <summary>To be called after a change of the local record.</summary>
    public void SyncLocal()
    {
        if (!IsLocalSaveScheduled)
        {
            LookAgainIn(0);
        }

        IsLocalSaveScheduled = true;
    }

    /// <summary>Writes the local record at once.</summary>
    public void ForceSyncLocal() => DoSyncLocal();

    /// <summary>To be called after a change of the cloud record: it is in the local record at once, and both will be written.</summary>
    public void SyncCloud()
    {
        LocalSaveConfig?.MergeFrom(CloudSaveConfig, false);
        SyncLocal();
        if (!IsCloudSaveScheduled)
        {
            // Asks for a frame when the delay since the last cloud save ends. With a save at 100
            // s, a delay of 30 s and the time now 110 s, that is in 20 s.
            LookAgainIn(CloudSaveTime + CloudSaveDelay - Clock.Real);
        }

        IsCloudSaveScheduled = true;
    }

    public void SetCloudSaveDelay(float delay)
    {
        // A negative delay becomes 0. The new value also applies to a cloud save that is already
        // scheduled, because the delay is read at each check.
        CloudSaveDelay = Math.Max(0, delay);
        Info($"Cloud save delay set to {CloudSaveDelay} seconds");
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        // Counts creation as a save, so the first cloud save also waits for CloudSaveDelay.
        CloudSaveTime = Clock.Real;
    }

    protected override void OnEnabled()
    {
        Stage.Current!.FocusChanged += OnActiveChanged;
        Stage.Current.Quitting += OnQuitting;
    }

    protected override void OnLateUpdate()
    {
        if (!Initialized)
        {
            return;
        }

        // The local record goes first, so a change of the cloud record reaches the device before
        // the cloud store. A failed local write doesn't stop the cloud write.
        if (IsLocalSaveScheduled && Clock.Real >= localRetryTime)
        {
            DoSyncLocal();
        }

        if (IsCloudSaveScheduled && ShouldProcessCloudSave())
        {
            DoCloudSync();
        }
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
        // Unsubscribes before the records become null, so that a late answer from a store can't
        // reach them.
        LeaveStores();
        (CloudSaveConfig, LocalSaveConfig) = (null, null);
        Initialized = false;
        OnChange = OnNewerSave = OnCloudDataSync = OnCloudDataSyncFailed = OnInitialized = null;
    }

    private static void Info(string message) => Log.Info($"[BasePlayerSave] {message}");

    private static void Warning(string message) => Log.Warning($"[BasePlayerSave] {message}");

    private static void Error(string message) => Log.Error($"[BasePlayerSave] {message}");

    private void LoadLocal()
    {
        try
        {
            var text = LocalSaveService!.GetSave();
            if (text.Length == 0)
            {
                Info("ℹ️ [INIT] No local save found, using default data");
                return;
            }
            // Reads into a separate record, so text that can't be parsed or fails validation
            // leaves the record passed to Initialize as it was.
            var loaded = Read<TLocal>(text);
            if (!loaded.ValidateData())
            {
                Warning("⚠️ [INIT] Loaded local save data failed validation, using defaults");
                return;
            }
            LocalSaveConfig!.ApplyJson(loaded.GetJson());
            Info("✅ [INIT] Local save data loaded successfully");
        }
        catch (Exception exception)
        {
            Error($"❌ [INIT] Failed to initialize local save: {exception.Message}");
        }
    }

    private void OnCloudSaveSync(string jsonData, string source)
    {
        try
        {
            if (source is CloudSource or CloudSaveSuccessSource or EditorCloudSource)
            {
                ProcessCloudData(jsonData, source);
            }
            else
            {
                ProcessLocalData();
            }
        }
        catch (Exception exception)
        {
            Error($"Error processing save sync from {source}: {exception.Message}");
        }
    }

    /// <summary>The cloud record begins empty, so it must take in what the device knows before the device copies it.</summary>
    private void ProcessLocalData()
    {
        try
        {
            CloudSaveConfig!.MergeFrom(LocalSaveConfig, false);
        }
        catch (Exception exception)
        {
            Error($"❌ [MERGE] Failed to process local data: {exception.Message}");
        }
        // Outside the try block, so both records are scheduled for writing even if the merge
        // failed.
        SyncCloud();
    }

    private void ProcessCloudData(string jsonData, string source)
    {
        try
        {
            if (source == CloudSaveSuccessSource)
            {
                Info("ℹ️ [MERGE] Skipping cloud data processing - this is a save success callback, no merging needed");
            }
            else if (jsonData.Length == 0)
            {
                // Empty text means that the cloud holds nothing yet, so the only thing to do is
                // upload what the device knows.
                SyncOfflineProgressToCloud();
            }
            else if (Read<TCloud>(jsonData) is var incoming && incoming.ValidateData())
            {
                TakeIn(incoming);
            }
            else
            {
                Warning("❌ [MERGE] Invalid cloud data received - validation failed");
            }
        }
        catch (Exception exception)
        {
            Error($"❌ [MERGE] Failed to process cloud data: {exception.Message}");
        }
        // Reached on every path above, including rejected data and a failed merge, so it signals
        // an answer and not a successful merge.
        OnCloudDataSync?.Invoke();
    }

    private void TakeIn(TCloud incoming)
    {
        // The order matters: the incoming data joins the cloud record, the result joins the local
        // record, and only then does local progress flow back. At the end both records have seen
        // both sides.
        if (CloudSaveConfig!.MergeFrom(incoming, true))
        {
            OnNewerSave?.Invoke();
        }

        LocalSaveConfig!.MergeFrom(CloudSaveConfig, true);
        SyncLocal();
        SyncOfflineProgressToCloud();
    }

    private void SyncOfflineProgressToCloud()
    {
        try
        {
            // Schedules an upload only if the merge returns true, so an answer that already covers
            // the local progress causes no new cloud save.
            if (CloudSaveConfig!.MergeFrom(LocalSaveConfig, false))
            {
                SyncCloud();
            }
        }
        catch (Exception exception)
        {
            Error($"❌ [OFFLINE SYNC] Failed to sync offline progress: {exception.Message}");
        }
    }

    /// <summary>
    /// The comparison with the delay is strict, so even with a delay of 0 a second save can't
    /// follow at the same clock reading. A null service passes here and is reported by DoCloudSync.
    /// </summary>
    private bool ShouldProcessCloudSave() =>
        Clock.Real - CloudSaveTime > CloudSaveDelay && Clock.Real >= cloudRetryTime && CloudSaveService is not { CanProcessSaves: false };

    private void DoSyncLocal()
    {
        if (LocalSaveService == null)
        {
            Error("Local save service is null");
            return;
        }
        // Cleared before the write, because a failure sets it again, whether SetSave throws or the
        // store raises its failure event during the call. The check after the write relies on this
        // to raise OnChange only if nothing is pending.
        IsLocalSaveScheduled = false;
        Write(LocalSaveService, LocalSaveConfig!, "❌ [LOCAL SAVE] Failed to sync local save: ", OnLocalSyncFailed);
        if (!IsLocalSaveScheduled)
        {
            OnChange?.Invoke();
        }
    }

    private void DoCloudSync()
    {
        if (CloudSaveService == null)
        {
            Error("Cloud save service is null");
            return;
        }
        IsCloudSaveScheduled = false;
        Write(CloudSaveService, CloudSaveConfig!, "❌ [CLOUD SAVE] Failed to sync cloud save: ", KeepCloudSave);
        if (IsCloudSaveScheduled)
        {
            return;
        }

        // Moves on only after a write that didn't fail at once. After an immediate failure the
        // retry is therefore held back by cloudRetryTime and not by a new CloudSaveDelay.
        CloudSaveTime = Clock.Real;
        OnChange?.Invoke();
    }

    private static void Write(ISaveService store, SaveConfig record, string failure, Action failed)
    {
        try
        {
            // The time must be updated before GetJson, or the stored text would carry the previous
            // one.
            record.UpdateSaveTime();
            store.SetSave(record.GetJson());
        }
        catch (Exception exception)
        {
            Error(failure + exception.Message);
            failed();
        }
    }

    private void OnLocalSyncFailed()
    {
        IsLocalSaveScheduled = true;
        // After a failure at 12 s, OnLateUpdate tries again from 13 s. ForceSyncLocal, quitting
        // and disabling don't check this time and write at once.
        localRetryTime = Clock.Real + RetryDelay;
        LookAgainIn(RetryDelay);
    }

    private void OnCloudSyncFailed()
    {
        Warning("Cloud sync failed");
        // If the store reports the failure after SetSave has returned, CloudSaveTime has already
        // moved on, and the later limit counts. With a delay of 30 s, a save at 100 s that fails
        // at 103 s may be retried from 104 s by the retry time, but waits until after 130 s
        // because of the delay.
        KeepCloudSave();
        OnCloudDataSyncFailed?.Invoke();
    }

    private void KeepCloudSave()
    {
        IsCloudSaveScheduled = true;
        cloudRetryTime = Clock.Real + RetryDelay;
        LookAgainIn(RetryDelay);
    }

    /// <summary>A resting game runs no frames, and what is due must not wait for the next touch.</summary>
    private void LookAgainIn(double seconds)
    {
        if (IsAttached)
        {
            // The result is dropped because only the frame matters: OnLateUpdate then finds the
            // flag and does the work.
            _ = Frame.Delay(seconds, Time.Real);
        }
    }

    private void LeaveStores()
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
            // Losing focus is handled like quitting, since the game may not get another chance to
            // write.
            OnQuitting();
        }
    }

    private void OnQuitting()
    {
        // Before Initialize there is no store to write to. Afterwards the record is written even
        // if no change was scheduled.
        if (Initialized)
        {
            DoSyncLocal();
        }
    }

    private static T Read<T>(string json)
        where T : SaveConfig, new()
    {
        var record = new T();
        record.ApplyJson(json);
        return record;
    }
}
