namespace Lexora.Services;

/// <summary>
/// Shows the game's notices on the desktop, if the player has allowed them: at once, or when they are due, also when the game is closed by
/// then. One at a time can be planned.
/// </summary>
public sealed class NotificationCenter : SceneSingleton<NotificationCenter>
{
    private const string AllowedKey = "NoticesAllowed";

    /// <summary>Seconds after which the game has started.</summary>
    private const double StartupDelay = 3;

    private static readonly TimeSpan ResponseTimeout = TimeSpan.FromSeconds(1);

    /// <summary>What was shown, by its number on the desktop.</summary>
    private readonly Dictionary<uint, (int Id, string Title)> shown = [];

    private int? scheduledId;

    /// <summary>The player has pressed a notice: <see cref="LastOpened"/> is it, and the game comes to the front.</summary>
    public event Action? Opened;

    private static string Icon => Path.Combine(Files.ContentFolder, "icon.png");

    /// <summary>What the player has said to the question for notices.</summary>
    public static bool IsAllowed
    {
        get => KeyValueStore.Current.GetBool(AllowedKey);
        set
        {
            KeyValueStore.Current.Set(AllowedKey, value);
            KeyValueStore.Current.Flush();
        }
    }

    /// <summary>Whether a notice would come here that is planned now. It takes a moment to find out.</summary>
    public Task<bool> CanSchedule => field ??= Frame.OnWorker(CheckCanSchedule);

    /// <summary>The notice that the player has pressed last.</summary>
    public (int Id, string Title)? LastOpened { get; private set; }

    /// <summary>Plans a notice for a time of the player's clock, in place of the one before, and gives its id.</summary>
    public int Send(string title, string text, DateTime fireTime)
    {
        var (id, wait) = (Random.Shared.Next(1, int.MaxValue), fireTime - VexDateTime.LocalNow);
        scheduledId = id;
        if (IsAllowed)
        {
            SaveReminder(new(title, text, Icon, Reminder.BuildLink(id)));
            Desktop.Alarm.Set(Clock.UtcNow + wait);
        }

        return id;
    }

    /// <summary>Shows a notice at once.</summary>
    public void Show(string title, string text)
    {
        if (IsAllowed)
        {
            ShowNow(title, text).Forget();
        }
    }

    /// <summary>Whether the notice is still to come, as far as this run knows.</summary>
    public bool IsScheduled(int id) => scheduledId == id;

    public void Cancel(int id)
    {
        if (scheduledId == id)
        {
            CancelScheduled();
        }
    }

    /// <summary>Takes all notices back, shown or planned.</summary>
    public void CancelAll()
    {
        CancelScheduled();
        ClearShown();
    }

    /// <summary>Takes away what has been shown.</summary>
    public void ClearShown()
    {
        foreach (var notice in shown.Keys)
        {
            Desktop.Notifications.Withdraw(notice).Forget();
        }

        shown.Clear();
    }

    protected override void OnEnabled()
    {
        Desktop.Notifications.Pressed += OnPressed;
        Object.Stage!.Reopened += OnReopened;
    }

    protected override void OnStarted()
    {
        OnReopened(DeepLinkController.Instance.DeepLink);

        // The settings want to know it at once, but the start of the game has better things to do.
        Run(async _ =>
        {
            await Delay(StartupDelay, Time.Real);
            await CanSchedule;
        });
    }

    protected override void OnDisabled()
    {
        Desktop.Notifications.Pressed -= OnPressed;
        Object.Stage!.Reopened -= OnReopened;
        ClearShown();
    }

    /// <summary>A desktop that takes its time to answer must not hold up the game.</summary>
    private static async Task<bool> CheckCanSchedule()
    {
        var answers = Task.WhenAll(Desktop.Alarm.IsAvailable(), Desktop.Notifications.AreAvailable());
        return await Task.WhenAny(answers, Task.Delay(ResponseTimeout)) == answers
            && (await answers).All(static isHere => isHere);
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
                    Log.Warning($"[NoticeCenter] The reminder can't be written: {exception.Message}");
                }
            })
            .Forget();

    private async Task ShowNow(string title, string text)
    {
        if (await Desktop.Notifications.Show(title, text, Icon) is { } notice)
        {
            shown[notice] = (Random.Shared.Next(1, int.MaxValue), title);
        }
    }

    private void OnPressed(uint notice, string right) =>
        DispatcherHelper.InvokeAsync(() =>
        {
            if (shown.Remove(notice, out var pressed))
            {
                Desktop.Notifications.Withdraw(notice).Forget();
                Desktop.Current.BringToFront(right);
                Open(pressed.Id, pressed.Title);
            }
        });

    /// <summary>A reminder that was shown while nobody played opens the game with a link.</summary>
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
