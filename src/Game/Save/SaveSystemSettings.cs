namespace Lexora.Services;

/// <summary>How often progress is uploaded, and how failed uploads and downloads are retried.</summary>
public sealed class SaveSystemSettings : AbstractConfig
{
    public float cloudSaveDelay = 1;

    [Unused]
    public float localSaveDelay = 0.5f;

    public int maxRetryAttempts = 3;
    public float retryDelaySeconds = 2;
    public float retryBackoffMultiplier = 1.5f;
    public float maxRetryDelay = 30;
    public float cloudSaveTimeout = 30;

    [Unused]
    public float cloudLoadTimeout = 30;

    [Unused]
    public float authenticationTimeout = 60;

    /// <summary>Has no effect. The value is only written to the log at startup.</summary>
    public bool enableAutoSave = true;

    [Unused]
    public float autoSaveInterval = 30;

    [Unused]
    public bool saveOnApplicationPause = true;

    [Unused]
    public bool saveOnApplicationQuit = true;

    [Unused]
    public bool useCoroutineProcessing = true;

    [Unused]
    public int maxSavesPerFrame = 3;

    [Unused]
    public bool enableObjectPooling = true;

    [Unused]
    public int objectPoolSize = 5;

    [Unused]
    public bool enableSaveValidation = true;

    [Unused]
    public bool createBackupBeforeCloudMerge = true;

    [Unused]
    public int maxSaveFileSizeKB = 1000;

    /// <summary>Has no effect. The value is only written to the log at startup.</summary>
    public bool enableDetailedLogging = true;

    [Unused]
    public bool logSaveDataContents;

    [Unused]
    public bool enableTimingMetrics = true;

    [Unused]
    public string localSourceId = PlayerSave.LocalSource;

    [Unused]
    public string cloudSourceId = PlayerSave.CloudSource;

    [Unused]
    public string cloudSaveSuccessSourceId = PlayerSave.CloudSaveSuccessSource;

    [Unused]
    public string editorCloudSourceId = PlayerSave.EditorCloudSource;

    [Unused]
    public bool fallbackToLocalOnCloudFailure = true;

    [Unused]
    public bool notifyUserOnSaveFailure = true;

    [Unused]
    public bool autoRetryFailedSaves = true;

    /// <summary>Has no effect. The value is only written to the log at startup.</summary>
    public bool autoSyncOfflineProgress = true;

    [Unused]
    public bool updateLocalWithCloudProgress = true;

    [Unused]
    public bool notifyOfflineProgressSync = true;

    /// <summary>Returns the delay in seconds before the next attempt.</summary>
    /// <param name="attemptNumber">The number of earlier retries.</param>
    public float GetRetryDelay(int attemptNumber) =>
        Math.Min(retryDelaySeconds * MathF.Pow(retryBackoffMultiplier, attemptNumber), maxRetryDelay);

    /// <summary>Whether a save file is within the size limit. A limit below 1 means unlimited.</summary>
    [Unused]
    public bool IsFileSizeAcceptable(long sizeInBytes) =>
        maxSaveFileSizeKB < 1 || sizeInBytes <= maxSaveFileSizeKB * 1024L;

    [Unused]
    public string GetFormattedFileSize(long sizeInBytes) =>
        sizeInBytes switch
        {
            < 1 << 10 => $"{sizeInBytes} B",
            < 1 << 20 => $"{sizeInBytes / 1024f:F1} KB",
            _ => $"{sizeInBytes / 1048576f:F1} MB",
        };

    [Unused]
    public bool ShouldLog(bool isVerbose) => enableDetailedLogging && (!isVerbose || logSaveDataContents);

    /// <summary>Appends the elapsed time to a log message.</summary>
    /// <param name="startTime">Start in seconds of real time, or 0 to leave the message unchanged.</param>
    [Unused]
    public string FormatLogMessage(string message, double startTime) =>
        startTime > 0 && enableTimingMetrics ? $"{message} (took {Clock.Real - startTime:F2}s)" : message;

    /// <summary>Replaces values below their minimum by the minimum.</summary>
    public void OnValidate()
    {
        cloudSaveDelay = Math.Max(cloudSaveDelay, 0.1f);
        localSaveDelay = Math.Max(localSaveDelay, 0.1f);
        maxRetryAttempts = Math.Max(maxRetryAttempts, 1);
        retryDelaySeconds = Math.Max(retryDelaySeconds, 0.5f);
        retryBackoffMultiplier = Math.Max(retryBackoffMultiplier, 1);
        maxRetryDelay = Math.Max(maxRetryDelay, retryDelaySeconds);
        maxSavesPerFrame = Math.Max(maxSavesPerFrame, 1);
        objectPoolSize = Math.Max(objectPoolSize, 2);
    }
}
