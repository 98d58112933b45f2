namespace Vex.Save;

/// <summary>
/// Typed access to the player's saved progress. Setting a value saves it. Before the records are loaded, all values
/// have their defaults, and setting them has no effect.
/// </summary>
public sealed partial class PlayerSave : BasePlayerSave<PlayerSave, CloudSaveConfigs, LocalSaveConfigs>
{
    /// <summary>
    /// Maximum number of names in <see cref="PlayerInventoryData.changes"/>. Without this limit, a device that is
    /// always offline would add a new name in each session.
    /// </summary>
    private const int MaxDeviceNames = 100;

    /// <summary>
    /// The name under which this device currently counts its changes in <see cref="PlayerInventoryData.changes"/>. Each
    /// session starts with a temporary name. It is replaced by the device's own name once the cloud has confirmed that
    /// name.
    /// </summary>
    private string counterName = "";
    private string sessionName = "";

    /// <summary>
    /// The source of the purchase that is being delivered: the ID of a store order, or <see cref="counterName"/> if it
    /// was paid with coins. Null outside of <see cref="DeliverPurchase"/>.
    /// </summary>
    private string? purchaseSource;

    /// <summary>Raised when a merge with the cloud save has changed the number of hints.</summary>
    public static event Action? HintsMerged;

    private bool IsLoaded => CloudSaveConfig != null;

    // The two save records. Before they are loaded, these are temporary records whose changes are lost.
    private CloudSaveConfigs Cloud => CloudSaveConfig ?? new();
    private LocalSaveConfigs Local => LocalSaveConfig ?? new();

    /// <summary>The player's statistics. Call <see cref="SaveToCloud"/> after changing them.</summary>
    public PlayerStatistics Player => Cloud.playerStatistics;

    private PlayerInventoryData Inventory => Cloud.playerInventoryData;
    private FTUEStatus Tutorial => Cloud.ftueStatus;
    private DailyGoalsSaveState Goals => Cloud.dailyGoals;
    private AdStatistics Ads => Cloud.adStatistics;
    private GameStatistics Game => Cloud.gameStatistics;
    private PurchaseStatistics Purchases => Cloud.purchaseStatistics;
    private LevelStatistics Level => Local.levelStatistics;

    /// <summary>
    /// Saves data that follows the player to other devices: on this device within one frame, and in the cloud shortly
    /// afterwards. Call this after changing <see cref="SharedSaveConfig"/> or a record in it.
    /// </summary>
    public void SaveToCloud() => SyncCloud();

    /// <summary>
    /// Saves data that stays on this device. Call this after changing a part of <see cref="LocalSaveConfigs"/> that
    /// isn't shared with other devices.
    /// </summary>
    public void SaveToLocal() => SyncLocal();

    /// <summary>Saves the local record and waits until it is on the disk. Returns false if that failed.</summary>
    public bool SaveToLocalImmediate() =>
        LocalSaveService != null && ForceSyncLocal() && KeyValueStore.Current.Finish();

    /// <summary>Whether this level of the main game was started and can be resumed.</summary>
    public bool HasBoardState(int level) => BoardState.level == level && BoardState.playerSequence is { Count: > 0 };

    /// <summary>
    /// Delivers goods that the player has bought. They survive every merge with another device's save, and a store
    /// order counts only once even if two devices deliver it.
    /// </summary>
    /// <param name="goods">Adds the goods to the player's progress.</param>
    /// <param name="order">The ID of the store order, or null if the goods were paid with coins.</param>
    public void DeliverPurchase(Action goods, string? order = null)
    {
        purchaseSource = order ?? counterName;
        try
        {
            goods();
        }
        finally
        {
            purchaseSource = null;
        }
    }

    /// <summary>Extends the player's ad-free time.</summary>
    public void AddNoAds(TimeSpan time, NoAdsType type)
    {
        var now = VexDateTime.UtcNow;
        Local.noAdsMemory.Add(
            Game,
            purchaseSource != null && purchaseSource != counterName ? purchaseSource : $"{counterName} {now.Ticks}",
            time,
            now
        );
        LastNoAdsType = type;
    }

    /// <summary>
    /// Recalculates the player's ad-free time, because the clock may have been wrong before. Does nothing until the
    /// game's clock is initialized.
    /// </summary>
    public void RefreshNoAds() => RefreshNoAds(VexDateTime.UtcNow);

    /// <summary>Recalculates the player's ad-free time after the clock was changed while the game was open.</summary>
    /// <param name="utcBefore">The time before the change.</param>
    public void RefreshNoAds(DateTime utcBefore)
    {
        if (!IsLoaded || TimerService.Instance is not { Initialized: true })
        {
            return;
        }

        var end = Game.noAdsEndTime;
        Local.noAdsMemory.HandleClockChange(Game, utcBefore, VexDateTime.UtcNow);
        if (Game.noAdsEndTime != end)
        {
            SaveToCloud();
        }
    }

    /// <summary>Deletes the player's progress on the device and in the cloud.</summary>
    public void DeleteSave()
    {
        CloudSaveConfig?.DeleteSave();
        LocalSaveConfig?.DeleteSave();
        SaveToCloud();
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        OnChange += LogChange;
        OnNewerSave += LogNewerSave;
        OnCloudDataSync += TryUseDeviceName;
    }

    protected override void OnEnabled()
    {
        base.OnEnabled();
        Subscribe(UseSessionName, on => Object.Stage!.FocusChanged += on, off => Object.Stage!.FocusChanged -= off);
    }

    protected override void OnLocalLoaded()
    {
        // Hide the player's ID in the log. Use the saved ID, because the backend sends it only after sign-in.
        Log.Secrets = [Local.userId];
        if (Local.device.Length == 0)
        {
            Local.device = CreateDeviceName();
        }

        sessionName = Local.playerInventoryData.changes.Count < MaxDeviceNames ? CreateDeviceName() : Local.device;
        UseSessionName(isFocused: true);
    }

    protected override void MergeCloudRecord(CloudSaveConfigs? incoming)
    {
        var hints = Hints;
        var isNameTaken = IsDeviceNameTaken(incoming);
        base.MergeCloudRecord(incoming);

        if (isNameTaken)
        {
            var name = CreateDeviceName();
            sessionName = sessionName == Local.device ? name : sessionName;
            Local.device = name;
            Local.isDeviceInDoubt = false;
            UseSessionName(isFocused: true);
        }

        Local.noAdsMemory.RecordRemoteTime(SavedDate.Read(incoming?.saveTime ?? ""));
        RefreshNoAds();
        if (Hints != hints)
        {
            HintsMerged?.Invoke();
        }
    }

    /// <summary>
    /// Whether another device may use the same name, because one of the two data folders is a copy of the other. This
    /// is certain if the cloud has more changes under this name than the local save. If both have the same number, it
    /// remains possible until the cloud has confirmed an upload from this device.
    /// </summary>
    private bool IsDeviceNameTaken(CloudSaveConfigs? incoming)
    {
        var changesInCloud = incoming?.playerInventoryData.changes.GetValueOrDefault(Local.device);
        var changesHere = Inventory.changes.GetValueOrDefault(Local.device);
        return changesInCloud > changesHere
            || (changesInCloud == changesHere && Local.isDeviceInDoubt && Inventory.changes.Count < MaxDeviceNames);
    }

    /// <summary>
    /// When the player returns to the window, counts changes under a temporary name until the next response from the
    /// cloud. The device's own name isn't safe before that: if the data folder was copied from another device or
    /// restored from a backup, the cloud can already contain other changes under this name.
    /// </summary>
    private void UseSessionName(bool isFocused)
    {
        if (isFocused)
        {
            counterName = sessionName;
        }
    }

    /// <summary>
    /// Starts to count changes under the device's own name instead of the temporary name of this session. The first
    /// call only counts and uploads a single change under the device's name, so that another device with a copy of the
    /// data folder can detect that the name is in use. Once the cloud has confirmed this upload, the next call uses the
    /// name for all changes.
    /// </summary>
    private void TryUseDeviceName()
    {
        if (counterName == Local.device || HasUnmergedCloudSave || CloudSaveService is not { CanProcessSaves: true })
        {
            return;
        }

        if (!Local.isDeviceInDoubt)
        {
            Local.isDeviceInDoubt = true;
            Inventory.CountChange(Local.device);
            SaveToCloud();
        }
        else if (!IsCloudSaveScheduled)
        {
            counterName = Local.device;
            SaveToLocal(Local.isDeviceInDoubt = false);
        }
    }

    private static string CreateDeviceName() => Guid.NewGuid().ToString("N")[..12];

    private static void LogChange() => Log.Detail("OnChangeCallback - Save data changed");

    private static void LogNewerSave() => Log.Info("OnNewerSaveCallback - Save data updated from cloud");

    /// <summary>
    /// Calls <see cref="SaveToCloud()"/> after an assignment. The parameter only exists so that a setter can assign and
    /// save in one expression.
    /// </summary>
    private void SaveToCloud<T>(T assigned)
    {
        if (IsLoaded)
        {
            SaveToCloud();
        }
    }

    private void SaveInventory<T>(T assigned)
    {
        Inventory.CountChange(counterName);
        SaveToCloud(assigned);
    }

    /// <summary>Replaces all of the player's ad-free time by a single period.</summary>
    private void SetNoAdsPeriod(DateTime start, DateTime end)
    {
        // Also replace the purchases in the local record. Otherwise they would come back with the next merge.
        Game.ReplaceNoAds(start, end);
        Local.gameStatistics.ReplaceNoAds(start, end);
        Local.noAdsMemory = new();
        SaveToCloud(end);
    }

    /// <summary>
    /// Sets the amount of a currency, and records the difference in its ledger if it was bought or spent.
    /// </summary>
    private void SaveBalance(ref int amount, Ledger ledger, int newAmount)
    {
        var difference = (long)newAmount - amount;
        var ledgerAmount = 0L;
        if (difference < 0)
        {
            ledgerAmount = -difference;
            Ledger.Add(ledger.spent, counterName, ledgerAmount);
        }
        else if (purchaseSource != null)
        {
            ledgerAmount = difference;
            Ledger.Add(ledger.bought, purchaseSource, ledgerAmount);
        }

        amount = newAmount;
        Inventory.CountChange(counterName, ledgerAmount);
        SaveToCloud(newAmount);
    }

    /// <summary>Calls <see cref="SaveToLocal()"/> after an assignment.</summary>
    private void SaveToLocal<T>(T assigned)
    {
        if (IsLoaded)
        {
            SaveToLocal();
        }
    }
}
