namespace Vex.Save;

/// <content>Schedules and writes saves, and retries failed ones.</content>
public partial class BasePlayerSave<TSelf, TCloud, TLocal> : ILateUpdated
{
    /// <summary>Seconds before a failed save is retried.</summary>
    private const float RetryDelay = 1;

    private int openTransactions;
    private double localRetryTime;
    private double cloudRetryTime;
    private int failedCloudSaves;

    /// <summary>
    /// Returns the delay in seconds before an upload is retried. The argument is the number of earlier failures in a
    /// row.
    /// </summary>
    public Func<int, float> CloudRetryDelay { get; set; } = static _ => RetryDelay;

    /// <summary>Schedules a save on the device. Call this after changing the local record.</summary>
    public void SyncLocal()
    {
        if (!IsLocalSaveScheduled)
        {
            WakeAfter(0);
        }

        IsLocalSaveScheduled = true;
    }

    /// <summary>
    /// Saves the local record immediately, but not during <see cref="SaveAtomically"/>. Returns false if the record
    /// wasn't saved. The game then saves it automatically later.
    /// </summary>
    public bool ForceSyncLocal()
    {
        DoSyncLocal();
        return !IsLocalSaveScheduled;
    }

    /// <summary>
    /// Runs changes that belong together, such as a payment and its reward, so that they are saved in one write.
    /// </summary>
    public void SaveAtomically(Action changes)
    {
        openTransactions++;
        try
        {
            changes();
        }
        finally
        {
            openTransactions--;
        }

        SyncLocal();
    }

    /// <summary>
    /// Merges the cloud record into the local record, and schedules both saves. Call this after changing the cloud
    /// record.
    /// </summary>
    public void SyncCloud()
    {
        if (CloudSaveConfig != null && LocalSaveConfig != null)
        {
            MergeRecords(LocalSaveConfig, CloudSaveConfig);
        }

        SyncLocal();
        ScheduleUpload();
    }

    /// <summary>Schedules an upload of the cloud record as it is, without a save on the device.</summary>
    private void ScheduleUpload()
    {
        if (!IsCloudSaveScheduled)
        {
            WakeAfter(CloudSaveTime + CloudSaveDelay - Clock.Real);
        }

        IsCloudSaveScheduled = true;
    }

    public void SetCloudSaveDelay(float delay)
    {
        CloudSaveDelay = Math.Max(0, delay);
        Info($"Cloud save delay set to {CloudSaveDelay} seconds");
    }

    void ILateUpdated.OnLateUpdate()
    {
        if (!Initialized)
        {
            return;
        }

        if (IsLocalSaveScheduled && Clock.Real >= localRetryTime)
        {
            DoSyncLocal();
        }

        if (IsCloudSaveScheduled && ShouldProcessCloudSave())
        {
            DoCloudSync();
        }
    }

    private bool ShouldProcessCloudSave() =>
        Clock.Real - CloudSaveTime > CloudSaveDelay
        && Clock.Real >= cloudRetryTime
        && CloudSaveService is not { CanProcessSaves: false };

    private void DoSyncLocal()
    {
        if (LocalSaveService == null)
        {
            Error("Local save service is null");
            return;
        }
        if (openTransactions > 0)
        {
            SyncLocal();
            return;
        }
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
        if (!TryMergeCloudSave())
        {
            // Try again later, because uploading now would overwrite progress from other devices.
            ScheduleCloudRetry();
            return;
        }

        IsCloudSaveScheduled = false;
        Write(CloudSaveService, CloudSaveConfig!, "❌ [CLOUD SAVE] Failed to sync cloud save: ", ScheduleCloudRetry);
        if (IsCloudSaveScheduled)
        {
            return;
        }

        CloudSaveTime = Clock.Real;
        OnChange?.Invoke();
    }

    private static void Write(ISaveService store, SaveConfig record, string errorMessage, Action onFailed)
    {
        try
        {
            record.UpdateSaveTime();
            store.SetSave(record.GetJson());
        }
        catch (Exception exception)
        {
            Error(errorMessage + exception.WithStackTrace());
            onFailed();
        }
    }

    private void OnLocalSyncFailed()
    {
        IsLocalSaveScheduled = true;
        localRetryTime = Clock.Real + RetryDelay;
        WakeAfter(RetryDelay);
    }

    private void OnCloudSyncFailed()
    {
        Warning("Cloud sync failed");
        ScheduleCloudRetry();
        OnCloudDataSyncFailed?.Invoke();
    }

    private void ScheduleCloudRetry()
    {
        IsCloudSaveScheduled = true;
        var delay = CloudRetryDelay(failedCloudSaves++);
        cloudRetryTime = Clock.Real + delay;
        WakeAfter(delay);
    }

    /// <summary>Ensures that a frame runs after the given time, because an idle game runs none by itself.</summary>
    private void WakeAfter(double seconds)
    {
        if (IsAttached)
        {
            _ = Frame.Delay(seconds, Time.Real);
        }
    }
}
