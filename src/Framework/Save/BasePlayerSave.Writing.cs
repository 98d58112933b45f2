namespace Vex.Save;

/// <content>When the records are written, and what happens when that fails.</content>
public partial class BasePlayerSave<TSelf, TCloud, TLocal> : ILateUpdated
{
    /// <summary>Seconds before a write that failed is tried again.</summary>
    private const float RetryDelay = 1;

    private int openTransactions;
    private double localRetryTime;
    private double cloudRetryTime;
    private int failedCloudSaves;

    /// <summary>Seconds before a cloud save is repeated, by how many have failed before it.</summary>
    public Func<int, float> CloudRetryDelay { get; set; } = static _ => RetryDelay;

    /// <summary>To be called after a change of the local record.</summary>
    public void SyncLocal()
    {
        if (!IsLocalSaveScheduled)
        {
            WakeAfter(0);
        }

        IsLocalSaveScheduled = true;
    }

    /// <summary>Writes the local record at once; false when that failed, and it is tried again.</summary>
    public bool ForceSyncLocal()
    {
        DoSyncLocal();
        return !IsLocalSaveScheduled;
    }

    /// <summary>Makes changes that mean nothing without each other: whatever happens, the disk has all of them or none.</summary>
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

    /// <summary>To be called after a change of the cloud record: it is in the local record at once, and both will be written.</summary>
    public void SyncCloud()
    {
        if (CloudSaveConfig != null && LocalSaveConfig != null)
        {
            MergeRecords(LocalSaveConfig, CloudSaveConfig);
        }

        SyncLocal();
        ScheduleCloudSave();
    }

    private void ScheduleCloudSave()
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
            // Uploading now would overwrite progress from other devices.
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

    private static void Write(ISaveService store, SaveConfig record, string failure, Action failed)
    {
        try
        {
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

    /// <summary>A resting game runs no frames, and what is due must not wait for the next touch.</summary>
    private void WakeAfter(double seconds)
    {
        if (IsAttached)
        {
            _ = Frame.Delay(seconds, Time.Real);
        }
    }
}
