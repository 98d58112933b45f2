namespace Vex.Save;

/// <summary>
/// The player's saved progress, value by value. Setting a value saves it. Until the records are loaded, every value reads
/// as a new player's, and setting it does nothing.
/// </summary>
public sealed partial class PlayerSave : BasePlayerSave<PlayerSave, CloudSaveConfigs, LocalSaveConfigs>
{
    private bool IsLoaded => CloudSaveConfig != null;

    // Changes to a stand-in are lost with it.
    private CloudSaveConfigs Cloud => CloudSaveConfig ?? new();
    private LocalSaveConfigs Local => LocalSaveConfig ?? new();

    /// <summary>What is counted of the player. Who changes it in place calls <see cref="SaveToCloud"/>.</summary>
    public PlayerStatistics Player => Cloud.playerStatistics;

    private PlayerInventoryData Inventory => Cloud.playerInventoryData;
    private FTUEStatus Tutorial => Cloud.ftueStatus;
    private DailyGoalsSaveState Goals => Cloud.dailyGoals;
    private AdStatistics Ads => Cloud.adStatistics;
    private GameStatistics Game => Cloud.gameStatistics;
    private PurchaseStatistics Purchases => Cloud.purchaseStatistics;
    private LevelStatistics Level => Local.levelStatistics;

    public void SaveToCloud() => SyncCloud();

    public void SaveToLocal() => SyncLocal();

    /// <summary>Writes what stays on the device, and waits for the disk; false when that can't be done now.</summary>
    public bool SaveToLocalImmediate() => LocalSaveService != null && ForceSyncLocal() && KeyValueStore.Current.Finish();

    /// <summary>Whether the main game left this level in the middle.</summary>
    public bool HasBoardState(int level) => BoardState.level == level && BoardState.playerSequence is { Count: > 0 };

    /// <summary>Makes the player a new one.</summary>
    public void DeleteSave()
    {
        CloudSaveConfig?.DeleteSave();
        LocalSaveConfig?.DeleteSave();
        SyncCloud();
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        OnChange += LogChange;
        OnNewerSave += LogNewerSave;
    }

    /// <summary>A device that has forgotten how far it had counted begins under a new name.</summary>
    protected override void OnLocalLoaded()
    {
        // Until the backend says who plays, it is who has played before.
        Log.Concealed = [Local.userId];
        if (HasLostLocal || Local.device.Length == 0)
        {
            Local.device = Guid.NewGuid().ToString("N")[..12];
        }
    }

    private static void LogChange() => Log.Info("OnChangeCallback - Save data changed");

    private static void LogNewerSave() => Log.Info("OnNewerSaveCallback - Save data updated from cloud");

    /// <summary>Takes an assignment to a field of the cloud record, which has happened by then.</summary>
    private void SaveCloud<T>(T assigned)
    {
        if (IsLoaded)
        {
            SyncCloud();
        }
    }

    /// <summary>Takes an assignment to what the player owns, which has happened by then.</summary>
    private void SaveInventory<T>(T assigned)
    {
        Inventory.CountChange(Local.device);
        SaveCloud(assigned);
    }

    /// <summary>Takes an assignment to a field of the local record, which has happened by then.</summary>
    private void SaveLocal<T>(T assigned)
    {
        if (IsLoaded)
        {
            SyncLocal();
        }
    }
}
