namespace Vex.Save;

/// <summary>
/// The player's saved progress, value by value. Setting a value saves it. Until the records are loaded, every value reads
/// as a new player's, and setting it does nothing.
/// </summary>
public sealed partial class PlayerSave : BasePlayerSave<PlayerSave, CloudSaveConfigs, LocalSaveConfigs>
{
    /// <summary>So many names have their place in the save. A device that never reaches the cloud would add one in each run.</summary>
    private const int MaxDeviceNames = 100;

    /// <summary>By whom changes are counted: this run alone, or the device.</summary>
    private string counter = "";
    private string run = "";

    /// <summary>What is handed over just now was paid for: with this order, or by this device.</summary>
    private string? purchaseSource;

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
    public bool SaveToLocalImmediate() =>
        LocalSaveService != null && ForceSyncLocal() && KeyValueStore.Current.Finish();

    /// <summary>Whether the main game left this level in the middle.</summary>
    public bool HasBoardState(int level) => BoardState.level == level && BoardState.playerSequence is { Count: > 0 };

    /// <summary>
    /// Hands over what was paid for, with an order of the store or with coins. It is never lost to what another device has saved, and an
    /// order counts once wherever it was handed over.
    /// </summary>
    public void DeliverPurchase(Action goods, string? order = null)
    {
        purchaseSource = order ?? counter;
        try
        {
            goods();
        }
        finally
        {
            purchaseSource = null;
        }
    }

    /// <summary>Gives the player a time without adverts on top of what is left.</summary>
    public void AddNoAds(TimeSpan time, NoAdsType type)
    {
        var now = VexDateTime.UtcNow;
        Local.noAdsMemory.Add(
            Game,
            purchaseSource != null && purchaseSource != counter ? purchaseSource : $"{counter} {now.Ticks}",
            time,
            now
        );
        LastNoAdsType = type;
    }

    /// <summary>Sets the time without adverts right by the clock, which may have been wrong. Until the backend's has come, the machine's may be.</summary>
    public void RefreshNoAds() => RefreshNoAds(VexDateTime.UtcNow);

    /// <summary>The same when the clock was set while the game was open.</summary>
    /// <param name="utcBefore">What it showed until then.</param>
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
            SyncCloud();
        }
    }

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
        OnCloudDataSync += UseDeviceAsCounter;
    }

    protected override void OnEnabled()
    {
        base.OnEnabled();
        Object.Stage!.FocusChanged += UseRunAsCounter;
    }

    protected override void OnDisabled()
    {
        Object.Stage!.FocusChanged -= UseRunAsCounter;
        base.OnDisabled();
    }

    protected override void OnLocalLoaded()
    {
        // Until the backend says who plays, it is who has played before.
        Log.Secrets = [Local.userId];
        if (Local.device.Length == 0)
        {
            Local.device = CreateDeviceName();
        }

        run = Local.playerInventoryData.changes.Count < MaxDeviceNames ? CreateDeviceName() : Local.device;
        UseRunAsCounter(isPlayerHere: true);
    }

    /// <summary>
    /// Where the cloud knows more of this device than the device itself, another one counts under the same name. So may one of which it
    /// knows just as much, as long as this device hasn't heard that the cloud took the name from it.
    /// </summary>
    protected override void MergeCloudRecord(CloudSaveConfigs? incoming)
    {
        var (known, counted) = (
            incoming?.playerInventoryData.changes.GetValueOrDefault(Local.device),
            Inventory.changes.GetValueOrDefault(Local.device)
        );
        if (known > counted || (known == counted && Local.isDeviceInDoubt && Inventory.changes.Count < MaxDeviceNames))
        {
            var name = CreateDeviceName();
            run = run == Local.device ? name : run;
            (Local.device, Local.isDeviceInDoubt) = (name, false);
            UseRunAsCounter(isPlayerHere: true);
        }

        var hints = Hints;
        Local.noAdsMemory.RecordRemoteTime(SavedDate.Read(incoming?.saveTime ?? ""));
        base.MergeCloudRecord(incoming);
        RefreshNoAds();
        if (Hints != hints && HintsManager.Exists)
        {
            HintsManager.Instance.RefreshHintButtons();
        }
    }

    /// <summary>
    /// The player's folder may be the copy of another device's, or come from a backup. Until the cloud has told how far the device had
    /// counted, the run counts for itself.
    /// </summary>
    private void UseRunAsCounter(bool isPlayerHere)
    {
        if (isPlayerHere)
        {
            counter = run;
        }
    }

    /// <summary>The cloud has answered. When it has taken a change by the device too, no copy of the folder goes on under that name.</summary>
    private void UseDeviceAsCounter()
    {
        if (counter == Local.device || CloudSaveService is not { CanProcessSaves: true })
        {
            return;
        }

        if (!Local.isDeviceInDoubt)
        {
            Local.isDeviceInDoubt = true;
            Inventory.CountChange(Local.device);
            SyncCloud();
        }
        else if (!IsCloudSaveScheduled)
        {
            counter = Local.device;
            SaveLocal(Local.isDeviceInDoubt = false);
        }
    }

    private static string CreateDeviceName() => Guid.NewGuid().ToString("N")[..12];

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
        Inventory.CountChange(counter);
        SaveCloud(assigned);
    }

    /// <summary>Replaces all of the player's ad-free time by a single period.</summary>
    private void SetNoAdsPeriod(DateTime start, DateTime end)
    {
        // The local record has a copy of the purchases, which would come back with the next merge.
        Game.ReplaceNoAds(start, end);
        Local.gameStatistics.ReplaceNoAds(start, end);
        Local.noAdsMemory = new();
        SaveCloud(end);
    }

    /// <summary>Sets how much there is of something that is bought and spent.</summary>
    private void SaveBalance(ref int stock, Ledger ledger, int amount)
    {
        var (gain, noted) = ((long)amount - stock, 0L);
        if (gain < 0)
        {
            Ledger.Add(ledger.spent, counter, noted = -gain);
        }
        else if (purchaseSource != null)
        {
            Ledger.Add(ledger.bought, purchaseSource, noted = gain);
        }

        stock = amount;
        Inventory.CountChange(counter, noted);
        SaveCloud(amount);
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
