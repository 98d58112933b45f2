namespace Lexora.Services;

/// <summary>
/// Sends reminders some time after the player has left the game. One reminder is scheduled at a time. When its time has
/// passed, the next one is scheduled.
/// </summary>
public sealed partial class LocalNotificationService
    : SceneSingleton<LocalNotificationService>,
        IService,
        IEventObserver<LevelStartedEvent>
{
    private const string LOG_TAG = "[LocalNotificationService]";
    private const string TimeFormat = "yyyy-MM-ddTHH:mm";
    private const LoadedServices RequiredServices = LoadedServices.LocalSave | LoadedServices.RemoteConfigs;

    private bool isInitialized;

    /// <summary>ID of the last clicked notification that was handled, so that it isn't handled twice.</summary>
    private string lastProcessedNotificationId = "";

    public event Action? OnInitialized;

    public event Action? OnFailedToInitialize;

    private static NotificationCenter Notifications => NotificationCenter.Instance;

    private static NotificationState State => PlayerSave.Instance.NotificationState;

    private static LocalNotificationConfigs Configs => ConfigController.Instance.GetConfig<LocalNotificationConfigs>();

    private static DateTime Now => VexDateTime.LocalNow;

    /// <summary>Starts scheduling reminders. The player's save must be loaded.</summary>
    public void Initialize()
    {
        Log.Info($"{LOG_TAG} Initializing notification service...");
        if (isInitialized)
        {
            Log.Info($"{LOG_TAG} Notification service already initialized");
            return;
        }

        if (!PlayerSave.Initialized)
        {
            Log.Error($"{LOG_TAG} PlayerSave not initialized! Cannot initialize.");
            OnInitializeFailed();
            return;
        }

        Notifications.CancelAll();
        if (!Configs.notificationsEnabled)
        {
            CancelAllNotifications();
            return;
        }

        isInitialized = true;
        OnInitialized?.Invoke();
        CheckForNotificationClick();
        CheckScheduledNotificationExpiry();
        EnsureNotificationScheduled();
        Log.Info($"{LOG_TAG} Notification service initialized successfully");
    }

    /// <summary>Restarts the reminder's delay when a level starts, because the player is still playing.</summary>
    public void OnNotify(LevelStartedEvent started) => RestartReminderDelay(isThere: true);

    public void OnInitializeFailed() => OnFailedToInitialize?.Invoke();

    /// <summary>
    /// Enables or disables reminders. Called by the switch in the debug panel. The switch in the settings changes
    /// <see cref="NotificationCenter.IsAllowed"/> instead.
    /// </summary>
    public void EnableNotifications(bool enabled)
    {
        Change(state => state.Enabled = enabled);
        Log.Info($"{LOG_TAG} Notifications {(enabled ? "enabled" : "disabled")}");
        if (enabled)
        {
            ScheduleNextNotification();
        }
        else
        {
            CancelAllNotifications();
        }
    }

    public bool AreNotificationsEnabled() => State.Enabled;

    public void CancelAllNotifications()
    {
        Log.Info($"{LOG_TAG} Cancelling all notifications...");
        Notifications.CancelAll();
        ClearNotificationState();
        Log.Info($"{LOG_TAG} All notifications cancelled");
    }

    protected override void OnEnabled()
    {
        var stage = Object.Stage!;
        Subscribe(OnApplicationPause, on => stage.PauseChanged += on, off => stage.PauseChanged -= off);
        Subscribe(RestartReminderDelay, on => stage.FocusChanged += on, off => stage.FocusChanged -= off);
        Subscribe(OnMachineSlept, on => stage.MachineResumed += on, off => stage.MachineResumed -= off);
        Subscribe(ScheduleNextNotification, on => stage.Quitting += on, off => stage.Quitting -= off);
        Subscribe(CheckForNotificationClick, on => Notifications.Opened += on, off => Notifications.Opened -= off);
    }

    /// <summary>
    /// Waits for the remote settings, which can disable reminders, and for the texts in the player's language.
    /// </summary>
    protected override void OnStarted() =>
        Run(async _ =>
        {
            await Until(static () =>
                ServicesController.Instance.LoadedServices.HasFlag(RequiredServices) && Locally.IsInitialised
            );
            Initialize();
        });

    private static void Change(Action<NotificationState> change)
    {
        var state = State;
        change(state);
        PlayerSave.Instance.NotificationState = state;
    }

    private void OnApplicationPause(bool paused)
    {
        if (paused)
        {
            ScheduleNextNotification();
        }
        else if (isInitialized)
        {
            CheckForNotificationClick();
            CheckScheduledNotificationExpiry();
            HandleAppReturn();
        }
    }

    private void OnMachineSlept(double seconds) => RestartReminderDelay(Object.Stage!.IsInFront);

    /// <summary>
    /// Restarts the reminder's delay when the player was active, for example when they started a level or switched to
    /// another window. Does nothing if only a small part of the delay has passed.
    /// </summary>
    private void RestartReminderDelay(bool isThere)
    {
        if (isInitialized && HasDelayProgressed)
        {
            OnApplicationPause(!isThere);
        }
    }

    private void HandleAppReturn()
    {
        Log.Info($"{LOG_TAG} NotificationStateInSave : {State}");
        if (GetScheduledTime() is { } time && time > Now)
        {
            Log.Info($"{LOG_TAG} User returned before notification time {time}. Rescheduling same notification.");
            CancelCurrentNotification();
            ScheduleCurrentNotification();
        }
    }

    private void CheckForNotificationClick()
    {
        if (isInitialized && Notifications.LastOpened is { } opened && Text(opened.Id) != lastProcessedNotificationId)
        {
            Log.Info($"{LOG_TAG} App opened from Android notification: {opened.Title}");
            OnNotificationClicked(Text(opened.Id));
        }
    }

    private void OnNotificationClicked(string id)
    {
        if (id == lastProcessedNotificationId)
        {
            Log.Info($"{LOG_TAG} Notification click already processed for ID: {id}");
            return;
        }

        if (id == State.scheduledNotificationId)
        {
            Log.Info($"{LOG_TAG} User clicked our notification (ID: {id}).");
            Log.Info($"{LOG_TAG} Tracked notification click - Index: {State.currentIndex}, ID: {id}");
            CancelCurrentNotification();
            ScheduleNextNotification();
        }
        else
        {
            Log.Info(
                $"{LOG_TAG} User clicked notification (ID: {id}), but it doesn't match our scheduled notification "
                    + $"(ID: {State.scheduledNotificationId})"
            );
        }

        lastProcessedNotificationId = id;
    }
}
