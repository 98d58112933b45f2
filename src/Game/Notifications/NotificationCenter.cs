namespace Lexora.Services;

/// <summary>
/// Shows desktop notifications if the player has allowed them: immediately, or at a scheduled time even if the game is
/// closed by then. One notification can be scheduled at a time.
/// </summary>
public sealed class NotificationCenter : SceneSingleton<NotificationCenter>
{
    private const string AllowedKey = "NoticesAllowed";

    /// <summary>
    /// Seconds to wait before checking the desktop services, so that the check doesn't slow down the start of the game.
    /// </summary>
    private const double StartupDelay = 3;

    private static readonly TimeSpan ResponseTimeout = TimeSpan.FromSeconds(1);

    /// <summary>Visible notifications by the ID that the desktop has assigned to them.</summary>
    private readonly Dictionary<uint, (int Id, string Title)> shown = [];

    private int? scheduledId;

    /// <summary>
    /// Raised when the player has clicked a notification, after <see cref="LastOpened"/> has been set.
    /// </summary>
    public event Action? Opened;

    private static string Icon => Path.Combine(Files.ContentFolder, "icon.png");

    /// <summary>Whether the player has allowed notifications.</summary>
    public static bool IsAllowed
    {
        get => KeyValueStore.Current.GetBool(AllowedKey);
        set
        {
            KeyValueStore.Current.Set(AllowedKey, value);
            KeyValueStore.Current.Flush();
        }
    }

    /// <summary>Whether the desktop supports scheduled notifications. The check takes up to a second.</summary>
    public Task<bool> CanSchedule => field ??= Frame.OnWorker(CheckCanSchedule);

    /// <summary>The notification that the player has clicked last, or null.</summary>
    public (int Id, string Title)? LastOpened { get; private set; }

    /// <summary>Schedules a notification, which replaces the previously scheduled one, and returns its ID.</summary>
    /// <param name="fireTime">Local time by the game's clock.</param>
    public int Send(string title, string text, DateTime fireTime)
    {
        var id = Random.Shared.Next(1, int.MaxValue);
        var delay = fireTime - VexDateTime.LocalNow;
        scheduledId = id;
        if (IsAllowed)
        {
            SaveReminder(new(title, text, Icon, Reminder.BuildLink(id)));
            Desktop.Alarm.Set(Clock.UtcNow + delay);
        }

        return id;
    }

    /// <summary>Shows a notification immediately.</summary>
    public void Show(string title, string text)
    {
        if (IsAllowed)
        {
            ShowNow(title, text).Forget();
        }
    }

    /// <summary>Whether the notification was scheduled since the start of the game and hasn't been canceled.</summary>
    public bool IsScheduled(int id) => scheduledId == id;

    public void Cancel(int id)
    {
        if (scheduledId == id)
        {
            CancelScheduled();
        }
    }

    /// <summary>Removes all visible notifications and cancels the scheduled one.</summary>
    public void CancelAll()
    {
        CancelScheduled();
        ClearShown();
    }

    /// <summary>Removes all visible notifications.</summary>
    public void ClearShown()
    {
        foreach (var desktopId in shown.Keys)
        {
            Desktop.Notifications.Withdraw(desktopId).Forget();
        }

        shown.Clear();
    }

    protected override void OnEnabled()
    {
        Subscribe(OnPressed, on => Desktop.Notifications.Pressed += on, off => Desktop.Notifications.Pressed -= off);
        Subscribe(OnReopened, on => Object.Stage!.Reopened += on, off => Object.Stage!.Reopened -= off);
    }

    protected override void OnStarted()
    {
        OnReopened(DeepLinkController.Instance.DeepLink);

        // Check early whether notifications can be scheduled, because the settings popup needs the result. Wait until
        // the game has started, so that the check doesn't slow it down.
        Run(async _ =>
        {
            await Delay(StartupDelay, Time.Real);
            await CanSchedule;
        });
    }

    protected override void OnDisabled() => ClearShown();

    /// <summary>
    /// Checks whether the desktop's timer and notification services are available. Returns false after a timeout.
    /// </summary>
    private static async Task<bool> CheckCanSchedule()
    {
        var checks = Task.WhenAll(Desktop.Alarm.IsAvailable(), Desktop.Notifications.AreAvailable());
        return await Task.WhenAny(checks, Task.Delay(ResponseTimeout)) == checks
            && (await checks).All(static isAvailable => isAvailable);
    }

    private void CancelScheduled()
    {
        scheduledId = null;
        Desktop.Alarm.Set(null);
    }

    private static void SaveReminder(Reminder reminder) =>
        Files
            .Enqueue(() =>
            {
                try
                {
                    reminder.Save();
                }
                catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
                {
                    Log.Warning($"[NotificationCenter] Failed to save the reminder: {exception.Message}");
                }
            })
            .Forget();

    private async Task ShowNow(string title, string text)
    {
        if (await Desktop.Notifications.Show(title, text, Icon) is { } desktopId)
        {
            shown[desktopId] = (Random.Shared.Next(1, int.MaxValue), title);
        }
    }

    /// <param name="activationToken">Token from the desktop that allows the window to come to the front.</param>
    private void OnPressed(uint desktopId, string activationToken) =>
        DispatcherHelper.InvokeAsync(() =>
        {
            if (shown.Remove(desktopId, out var clicked))
            {
                Desktop.Notifications.Withdraw(desktopId).Forget();
                Desktop.Current.BringToFront(activationToken);
                Open(clicked.Id, clicked.Title);
            }
        });

    /// <summary>Handles the link of a reminder that was shown while the game was closed.</summary>
    private void OnReopened(string link)
    {
        if (Reminder.ParseId(link) is { } id)
        {
            Open(id, Reminder.Saved?.Title ?? "");
        }
    }

    private void Open(int id, string title)
    {
        LastOpened = (id, title);
        Opened?.Invoke();
    }
}
