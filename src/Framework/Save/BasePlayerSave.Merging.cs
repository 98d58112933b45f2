namespace Vex.Save;

/// <content>How what the cloud holds and what the device holds come together.</content>
public partial class BasePlayerSave<TSelf, TCloud, TLocal>
{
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
            Error($"Error processing save sync from {source}: {exception.WithStackTrace()}");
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
            Error($"❌ [MERGE] Failed to process local data: {exception.WithStackTrace()}");
        }
        SyncCloud();
    }

    private void ProcessCloudData(string jsonData, string source)
    {
        try
        {
            // What has failed need not wait any longer.
            (failedCloudSaves, cloudRetryTime) = (0, 0);
            if (source == CloudSaveSuccessSource)
            {
                Info("ℹ️ [MERGE] Skipping cloud data processing - this is a save success callback, no merging needed");
            }
            else if (jsonData.Length == 0)
            {
                MergeCloudRecord(null);
            }
            else if (ReadCloudRecord(jsonData) is var incoming && incoming.ValidateData())
            {
                MergeCloudRecord(incoming);
            }
            else
            {
                Warning("❌ [MERGE] Invalid cloud data received - validation failed");
            }
        }
        catch (Exception exception)
        {
            Error($"❌ [MERGE] Failed to process cloud data: {exception.WithStackTrace()}");
        }
        OnCloudDataSync?.Invoke();
    }

    /// <summary>What the cloud holds. Where its text breaks off, all that stands before counts.</summary>
    private static TCloud ReadCloudRecord(string jsonData)
    {
        try
        {
            return ReadWithBackup<TCloud>(jsonData);
        }
        catch (JsonException exception)
        {
            Error($"❌ [MERGE] Failed to process cloud data: {exception.Message}");
            return Read<TCloud>(JsonRecord.Recover([jsonData]));
        }
    }

    /// <summary>What the cloud holds and what the device has come together; it may hold nothing.</summary>
    protected virtual void MergeCloudRecord(TCloud? incoming)
    {
        if (incoming != null)
        {
            if (CloudSaveConfig!.MergeFrom(incoming, true))
            {
                OnNewerSave?.Invoke();
            }

            LocalSaveConfig!.MergeFrom(CloudSaveConfig, true);
            SyncLocal();
        }

        SyncOfflineProgressToCloud();
    }

    /// <summary>The cloud hasn't taken anything before it answered, so it gets what both know together.</summary>
    private void SyncOfflineProgressToCloud()
    {
        try
        {
            if (CloudSaveConfig!.MergeFrom(LocalSaveConfig, false))
            {
                SyncCloud();
            }

            ScheduleCloudSave();
        }
        catch (Exception exception)
        {
            Error($"❌ [OFFLINE SYNC] Failed to sync offline progress: {exception.WithStackTrace()}");
        }
    }
}
