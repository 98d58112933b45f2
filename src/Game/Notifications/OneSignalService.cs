namespace Lexora.Services;

/// <summary>
/// Asks for the permission to show notifications, and shows messages from the developers while the game is in the
/// background.
/// </summary>
public sealed class OneSignalService : SceneSingleton<OneSignalService>, IService
{
    private const string PermissionRequestCountKey = "PermissionRequestCount";

    private bool _isInitialized;
    private bool isPermissionRequestShown;
    private double _permissionRequestTime;

    /// <summary>Raised when the player has allowed notifications.</summary>
    public event Action? OnInitialized;

    /// <summary>Raised when the player has refused notifications.</summary>
    public event Action? OnFailedToInitialize;

    /// <summary>
    /// Number of times that the player was asked for the permission to show notifications. Only 0 or 1, because the
    /// game doesn't ask again.
    /// </summary>
    public static int PermissionRequestCount
    {
        get => KeyValueStore.Current.GetInt(PermissionRequestCountKey, 0);
        set => KeyValueStore.Current.Set(PermissionRequestCountKey, value);
    }

    public static bool HasUserAuthorizedPermission => NotificationCenter.IsAllowed;

    /// <summary>
    /// Completes when the player has allowed or refused notifications, or immediately if they aren't asked.
    /// </summary>
    public Task WhenPermissionAnswered { get; private set; } = Task.CompletedTask;

    public void Initialize()
    {
        if (_isInitialized)
        {
            Log.Info("[OneSignal] Already initialized");
            return;
        }

        _isInitialized = true;
        Log.Info("[OneSignal] Initialized");
        if (ServicesController.Instance.LoadedServices.HasFlag(LoadedServices.CloudSave))
        {
            SetUserId(PlayerSave.Instance.UserId);
        }
    }

    /// <summary>Logs the player's ID. It has no other effect, because all players receive the same messages.</summary>
    public void SetUserId(string userId)
    {
        if (_isInitialized)
        {
            Log.Info($"OneSignal: User ID set to {userId}");
        }
    }

    /// <summary>Shows a message from the developers unless the game is in the foreground.</summary>
    public void Receive(string title, string text)
    {
        if (!_isInitialized)
        {
            return;
        }

        if (Object.Stage!.IsInFront)
        {
            Log.Info("[OneSignal] [OnNotificationWillDisplay] Ignoring notification on foreground");
            return;
        }

        NotificationCenter.Instance.Show(title, text);
    }

    /// <summary>
    /// Asks for the permission to show notifications, once. Players who have never played, or whose desktop doesn't
    /// support scheduled notifications, aren't asked. <see cref="WhenPermissionAnswered"/> completes after the answer.
    /// </summary>
    public void ShowNotificationPermission()
    {
        _permissionRequestTime = Clock.Real;
        if (HasUserAuthorizedPermission)
        {
            Log.Info("OneSignal: Notification permission already granted");
            SendPermissionEvent(true);
            OnInitialized?.Invoke();
        }
        else if (PermissionRequestCount > 0)
        {
            Log.Info("OneSignal: Notification permission already requested so not requesting again");
            SendPermissionEvent(false);
        }
        else if (ServicesController.HasPlayed)
        {
            WhenPermissionAnswered = RequestPermission();
        }
    }

    protected override void OnEnabled() =>
        Subscribe(OnApplicationFocus, on => Object.Stage!.FocusChanged += on, off => Object.Stage!.FocusChanged -= off);

    private async Task RequestPermission()
    {
        if (!await NotificationCenter.Instance.CanSchedule || PopUpsManager.ShowPopUp<ReminderPopup>() is not { } popUp)
        {
            return;
        }

        isPermissionRequestShown = true;
        await popUp.Finished;
        PermissionRequestCount++;
        NotificationCenter.IsAllowed = popUp.IsAccepted;
        Log.Info($"OneSignal: Notification permission {(popUp.IsAccepted ? "granted" : "denied")}");
        SendPermissionEvent(popUp.IsAccepted);
        (popUp.IsAccepted ? OnInitialized : OnFailedToInitialize)?.Invoke();
    }

    /// <summary>Reports the player's answer to analytics, if they were asked since the start of the game.</summary>
    private void SendPermissionEvent(bool hasPermission)
    {
        if (!isPermissionRequestShown)
        {
            Log.Info("Notification permission not shown - skipping notification permission given analytics event");
            return;
        }

        var selectTime = (float)(Clock.Real - _permissionRequestTime);
        AnalyticsHelpers.Send<
            AppLaunchNotificationPermissionAnalyticsEvent,
            AppLaunchNotificationPermissionAnalyticsEventData
        >(() => new(ServicesController.IsFirstLaunch, selectTime, hasPermission));
        _permissionRequestTime = 0;
    }

    private void OnApplicationFocus(bool focused)
    {
        if (focused && _isInitialized)
        {
            NotificationCenter.Instance.ClearShown();
        }
    }
}
