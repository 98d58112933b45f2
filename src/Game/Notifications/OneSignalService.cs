namespace Lexora.Services;

/// <summary>
/// Asks whether the game may show notices, and takes the makers' messages. Who is playing isn't disturbed by them.
/// </summary>
public sealed class OneSignalService : SceneSingleton<OneSignalService>, IService
{
    private const string PermissionRequestCountKey = "PermissionRequestCount";

    private bool _isInitialized;
    private bool isPermissionRequestShown;
    private double _permissionRequestTime;

    /// <summary>The player allows notices.</summary>
    public event Action? OnInitialized;

    /// <summary>The player doesn't want notices.</summary>
    public event Action? OnFailedToInitialize;

    /// <summary>How often the player was asked. Once is enough.</summary>
    public static int PermissionRequestCount
    {
        get => KeyValueStore.Current.GetInt(PermissionRequestCountKey, 0);
        set => KeyValueStore.Current.Set(PermissionRequestCountKey, value);
    }

    public static bool HasUserAuthorizedPermission => NotificationCenter.IsAllowed;

    /// <summary>Ends when the player has answered, at once where nothing was asked.</summary>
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

    /// <summary>Whom the messages are for.</summary>
    public void SetUserId(string userId)
    {
        if (_isInitialized)
        {
            Log.Info($"OneSignal: User ID set to {userId}");
        }
    }

    /// <summary>Takes a message of the makers.</summary>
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
    /// Asks whether the game may show notices: until there is an answer, and nobody who has never seen a board or whom no reminder would
    /// reach. <see cref="WhenPermissionAnswered"/> tells when that is over.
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

    protected override void OnEnabled() => Object.Stage!.FocusChanged += OnApplicationFocus;

    protected override void OnDisabled() => Object.Stage!.FocusChanged -= OnApplicationFocus;

    private async Task RequestPermission()
    {
        if (
            !await NotificationCenter.Instance.CanSchedule
            || PopUpsManager.ShowPopUp<ReminderPopup>() is not { } question
        )
        {
            return;
        }

        isPermissionRequestShown = true;
        await question.Finished;
        PermissionRequestCount++;
        NotificationCenter.IsAllowed = question.IsAccepted;
        Log.Info($"OneSignal: Notification permission {(question.IsAccepted ? "granted" : "denied")}");
        SendPermissionEvent(question.IsAccepted);
        (question.IsAccepted ? OnInitialized : OnFailedToInitialize)?.Invoke();
    }

    /// <summary>Only an answer of this run is told.</summary>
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
