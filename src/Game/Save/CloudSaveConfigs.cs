namespace Lexora.Configs;

/// <summary>The save record that is uploaded to the backend.</summary>
public sealed class CloudSaveConfigs : SharedSaveConfig
{
    /// <summary>Maximum valid level. A higher level in a cloud save is reset to 1.</summary>
    private const int MaxLevel = 1_000_000;

    [MergeRule(With = nameof(LocalSaveConfigs.coinEconomyCloud))]
    [Unused]
    public CoinEconomyCloudData coinEconomy = new();

    [Unused]
    public bool enableAutoSave = true;

    [Unused]
    public float autoSaveInterval = 30;

    public bool forceCloudSync = true;

    [Unused]
    public int maxRetryAttempts = 3;

    [Unused]
    public float retryDelaySeconds = 2;

    public CloudSaveConfigs() => ConfigID = "CloudSave";

    /// <summary>
    /// Applies the JSON, and resets values that the game can't have written, so that they aren't merged into the
    /// player's progress.
    /// </summary>
    public override void ApplyJson(string json)
    {
        base.ApplyJson(json);
        var invalidValues = SaveSanitizer.Sanitize(this);
        foreach (var value in invalidValues)
        {
            Log.Warning($"[CloudSaveConfigs] Reset an invalid value: {value}");
        }

        HandleInvalidValues(invalidValues);
        if (currentLevel > MaxLevel)
        {
            Log.Warning($"[CloudSaveConfigs] Reset an invalid level: {currentLevel}");
            currentLevel = 1;
        }
    }

    public override bool MergeFrom(SaveConfig? otherConfig, bool cloudHasProgress)
    {
        switch (otherConfig)
        {
            case LocalSaveConfigs local:
                return MergeFromLocal(local, false);
            case CloudSaveConfigs cloud:
                FixSaveVersion(cloud);
                return MergeShared(cloud);
            default:
                return false;
        }
    }

    public bool MergeFromLocal(LocalSaveConfigs localData, bool cloudHasProgress)
    {
        var hasRisen = MergeShared(localData);
        if (hasRisen)
        {
            UpdateSaveTime();
        }

        return hasRisen;
    }

    [Unused]
    public void ResetToDefault() => currentLevel = 1;

    public override void DeleteSave() =>
        FieldMerge.Reset(
            this,
            nameof(ConfigID),
            nameof(saveVersion),
            nameof(saveTime),
            nameof(playerData),
            nameof(enableAutoSave),
            nameof(autoSaveInterval),
            nameof(forceCloudSync),
            nameof(maxRetryAttempts),
            nameof(retryDelaySeconds)
        );
}
