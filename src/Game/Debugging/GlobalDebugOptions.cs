namespace Lexora.Services;

/// <summary>What can be tried on every screen.</summary>
public sealed partial class GlobalDebugOptions : IDebugOptions
{
    private const string RemoteConfig = "Remote Config";

    /// <summary>Seconds in which the cloud has taken what it is given, or doesn't.</summary>
    private const double CloudTimeout = 20;

    /// <summary>Seconds in which the tester sees the panel go.</summary>
    private const double RestartDelay = 0.5;

    /// <summary>How far the calendar can be moved, back or on.</summary>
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
    /// Makes the player a new one, and ends the game when the cloud has taken that: else the next start would bring everything back.
    /// </summary>
    private static async Task DeleteSaveAndRestart()
    {
        var (save, cloud) = (PlayerSave.Instance, PlayerSave.Instance.CloudSaveService);
        if (cloud is not { CanProcessSaves: true })
        {
            DebugService.ShowMessage("There is no cloud to tell: nothing was deleted");
            return;
        }

        DebugService.ShowMessage("Waiting for the cloud");

        // A board in play would come back.
        SaveManager.Instance.Enabled = false;
        var taken = new TaskCompletionSource();
        cloud.OnSaveSync += Hear;
        SaveManager.Instance.DeleteSave();
        var isTaken = await Frame.Within(taken.Task, CloudTimeout);
        cloud.OnSaveSync -= Hear;
        if (!isTaken)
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

        // Something older may still have been on its way.
        void Hear(string json, string source)
        {
            if (source == PlayerSave.CloudSaveSuccessSource && json == cloud.GetSave() && !save.IsCloudSaveScheduled)
            {
                taken.TrySetResult();
            }
        }
    }
}
