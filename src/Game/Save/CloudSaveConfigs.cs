namespace Lexora.Configs;

/// <summary>The save record that the backend keeps for the player.</summary>
public sealed class CloudSaveConfigs : SharedSaveConfig
{
    /// <summary>Nobody has ever won as many.</summary>
    private const int MaxLevel = 1_000_000;

    [MergeRule(With = nameof(LocalSaveConfigs.coinEconomyCloud))]
    public CoinEconomyCloudData coinEconomy = new();

    /// <summary>Nobody writes it.</summary>
    public bool enableAutoSave = true;

    /// <summary>Nobody writes it.</summary>
    public float autoSaveInterval = 30;

    /// <summary>Nobody writes it.</summary>
    public bool forceCloudSync = true;

    /// <summary>Nobody writes it.</summary>
    public int maxRetryAttempts = 3;

    /// <summary>Nobody writes it.</summary>
    public float retryDelaySeconds = 2;

    public CloudSaveConfigs() => ConfigID = "CloudSave";

    /// <summary>What no game can have written costs itself alone, and never meets what the player has.</summary>
    public override void ApplyJson(string json)
    {
        // A copy without a readable number of coins or hints is told apart from one with 0.
        (playerInventoryData.coins, playerInventoryData.hints) = (-1, -1);
        base.ApplyJson(json);
        foreach (var fault in SaveSanitizer.Sanitize(this))
        {
            Log.Warning($"[CloudSaveConfigs] No game can have written {fault}");
        }

        if (currentLevel > MaxLevel)
        {
            Log.Warning($"[CloudSaveConfigs] Nobody has reached level {currentLevel}");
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
        var raised = MergeShared(localData);
        if (raised)
        {
            UpdateSaveTime();
        }

        return raised;
    }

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
