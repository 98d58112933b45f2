namespace Vex.Save;

/// <content>Merges the cloud's save with the player's progress on this device.</content>
public partial class BasePlayerSave<TSelf, TCloud, TLocal>
{
    /// <summary>The JSON last received from the cloud, until it is merged. Nothing is uploaded before that.</summary>
    private string? unmergedCloudSave;

    /// <summary>Whether merging the cloud's save has failed and will be retried.</summary>
    protected bool HasUnmergedCloudSave => unmergedCloudSave != null;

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
            LogException(exception, $"Error processing save sync from {source}");
        }
    }

    /// <summary>Fills the cloud record, which is empty after a start, with the device's progress.</summary>
    private void ProcessLocalData()
    {
        MergeRecords(CloudSaveConfig!, LocalSaveConfig!);
        SyncCloud();
    }

    /// <summary>
    /// Merges one of the device's two records into the other. If that fails, the target takes the source's progress as
    /// it is, so that no half-merged progress is saved.
    /// </summary>
    private static void MergeRecords(SaveConfig target, SaveConfig source)
    {
        try
        {
            target.MergeFrom(source, false);
        }
        catch (Exception exception)
        {
            LogException(exception, "❌ [MERGE] Failed to process local data");
            target.TakeFrom(source);
        }
    }

    private void ProcessCloudData(string jsonData, string source)
    {
        // The cloud responds again, so retry failed saves without further delay.
        failedCloudSaves = 0;
        cloudRetryTime = 0;
        if (source == CloudSaveSuccessSource)
        {
            Info("ℹ️ [MERGE] Skipping cloud data processing - this is a save success callback, no merging needed");
        }
        else
        {
            unmergedCloudSave = jsonData;
            if (!TryMergeCloudSave())
            {
                ScheduleCloudRetry();
            }
        }

        OnCloudDataSync?.Invoke();
    }

    /// <summary>
    /// Merges the last save received from the cloud, unless that has already happened. Returns false if the merge
    /// failed and must be retried. A failed merge leaves the player's progress unchanged.
    /// </summary>
    private bool TryMergeCloudSave()
    {
        if (unmergedCloudSave is not { } jsonData)
        {
            return true;
        }

        try
        {
            var incoming = jsonData.Length > 0 ? ReadCloudRecord(jsonData) : null;
            if (incoming?.ValidateData() == false)
            {
                Warning("❌ [MERGE] Invalid cloud data received - validation failed");
                unmergedCloudSave = null;
            }
            else
            {
                MergeCloudRecord(incoming);
            }
        }
        catch (Exception exception)
        {
            LogException(
                exception,
                jsonData.Length > 0
                    ? "❌ [MERGE] Failed to process cloud data"
                    : "❌ [OFFLINE SYNC] Failed to sync offline progress"
            );
            if (exception is InvalidOperationException or ArgumentException)
            {
                // The save itself is the cause, so a retry would fail too. Let the next upload replace it.
                unmergedCloudSave = null;
            }
        }

        return !HasUnmergedCloudSave;
    }

    /// <summary>
    /// Reads a save from the cloud. From invalid JSON, all fields that are complete before the first error are used.
    /// </summary>
    private static TCloud ReadCloudRecord(string jsonData)
    {
        try
        {
            return ReadWithBackup<TCloud>(jsonData);
        }
        catch (JsonException exception)
        {
            LogException(exception, "❌ [MERGE] Failed to process cloud data");
            return Read<TCloud>(JsonRecord.Recover([jsonData]));
        }
    }

    /// <summary>
    /// Merges the cloud's save with the player's progress, and schedules an upload of the result. If a merge throws an
    /// exception, neither record changes.
    /// </summary>
    /// <param name="incoming">The cloud's save, or null if it has none.</param>
    protected virtual void MergeCloudRecord(TCloud? incoming)
    {
        var cloud = JsonRecord.DeepCopy(CloudSaveConfig!);
        var local = JsonRecord.DeepCopy(LocalSaveConfig!);
        var isNewer = cloud.MergeFrom(incoming, true);
        local.MergeFrom(cloud, true);
        var hasOfflineProgress = cloud.MergeFrom(local, false);

        JsonRecord.Restore(CloudSaveConfig!, cloud);
        JsonRecord.Restore(LocalSaveConfig!, local);
        unmergedCloudSave = null;
        if (incoming != null || hasOfflineProgress)
        {
            SyncLocal();
        }

        ScheduleUpload();
        if (isNewer)
        {
            OnNewerSave?.Invoke();
        }
    }
}
