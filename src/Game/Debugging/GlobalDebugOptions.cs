namespace Lexora.Services;

/// <summary>Debug options that are available on every screen.</summary>
public sealed partial class GlobalDebugOptions : IDebugOptions
{
    private const string RemoteConfig = "Remote Config";

    /// <summary>Maximum time in seconds to wait for a cloud save.</summary>
    private const double CloudTimeout = 20;

    /// <summary>Seconds between closing the panel and the restart, so that the tester sees the panel close.</summary>
    private const double RestartDelay = 0.5;

    /// <summary>Maximum calendar offset in days, in both directions.</summary>
    private const int MaxDayOffset = 1000;

    public IEnumerable<DebugOption> Options =>
        [
            new DebugAction(RemoteConfig, "Delete Configs Cache", 10, DeleteConfigsCache),
            new DebugField(RemoteConfig, "Is Restoration Immune", 11, () =>
                DebugField.Switch(isRestorationImmune, isOn => isRestorationImmune = isOn)
            ),
            new DebugAction(RemoteConfig, "Update My User", 12, () => UpdateMyUser().Forget()),
            new DebugAction(RemoteConfig, "List Feature Flag Definitions", 13, () =>
                ListFeatureFlagDefinitions().Forget()
            ),
            .. SegmentOptions,
            new DebugField("Calendar", "Days Ahead", 10, static () =>
                Stepper.Build(Box.Sized(320, 72), -MaxDayOffset, MaxDayOffset, CalendarOffset.Days, static days =>
                    CalendarOffset.Days = days
                )
            ),
            new DebugField("Network", "Offline", 10, static () =>
                DebugField.Switch(!NetworkManager.IsNetworkAvailable, SetOffline)
            ),
            new DebugAction("Network", "Lose Session", 11, static () =>
                Stage.Current!.FindAll<BackendHost>().Single().Platform.CollapseSession()
            ),
            new DebugAction("Save", "Delete Save and Restart", 10, static () => DeleteSaveAndRestart().Forget()),
        ];

    private static void SetOffline(bool isOffline)
    {
        if (isOffline)
        {
            NetworkManager.TestNetworkOff();
        }
        else
        {
            NetworkManager.TestNetworkOn();
        }
    }

    private static void DeleteConfigsCache()
    {
        var folder = SkyloomDiskCache.GetCacheDirectory();
        if (Directory.Exists(folder))
        {
            Files.Enqueue(() => Directory.Delete(folder, recursive: true)).Forget();
        }

        DebugService.ShowMessage("Deleted configs cached data");
    }

    /// <summary>
    /// Deletes all progress and restarts the game when the cloud has stored the empty save. Without that, the next
    /// start would restore the old progress.
    /// </summary>
    private static async Task DeleteSaveAndRestart()
    {
        var save = PlayerSave.Instance;
        var cloud = save.CloudSaveService;
        if (cloud is not { CanProcessSaves: true })
        {
            DebugService.ShowMessage("The cloud save is not available. Nothing was deleted.");
            return;
        }

        DebugService.ShowMessage("Waiting for the cloud");

        // Disable saving, or the current board would be saved again.
        SaveManager.Instance.Enabled = false;
        var saved = new TaskCompletionSource();
        cloud.OnSaveSync += OnSaveSync;
        SaveManager.Instance.DeleteSave();
        var isSaved = await Frame.Within(saved.Task, CloudTimeout);
        cloud.OnSaveSync -= OnSaveSync;
        if (!isSaved)
        {
            SaveManager.Instance.Enabled = true;
            DebugService.ShowMessage("The cloud has not confirmed the deletion: try again");
            return;
        }

        KeyValueStore.Current.DeleteAll();
        KeyValueStore.Current.Flush();
        DebugService.HidePanel();
        await Frame.Delay(RestartDelay, Time.Unscaled);
        Desktop.Restart();

        // Check that the cloud has confirmed the empty save, and not an older one whose upload was still in progress.
        void OnSaveSync(string json, string source)
        {
            if (source == PlayerSave.CloudSaveSuccessSource && json == cloud.GetSave() && !save.IsCloudSaveScheduled)
            {
                saved.TrySetResult();
            }
        }
    }
}
