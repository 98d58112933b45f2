namespace Lexora.Services;

/// <summary>
/// Shows the game's notices on the desktop, if the player has allowed them: at once, or when they are due, also when the game is closed by
/// then. One at a time can be planned.
/// </summary>
public sealed class NoticeCenter : SceneSingleton<NoticeCenter>
{
    private const string AllowedKey = "NoticesAllowed";

    /// <summary>Seconds after which the game has started.</summary>
    private const double Calm = 3;

    private static readonly TimeSpan Patience = TimeSpan.FromSeconds(1);

    /// <summary>What was shown, by its number on the desktop.</summary>
    private readonly Dictionary<uint, (int Id, string Title)> shown = [];

    private int? planned;

    /// <summary>The player has pressed a notice: <see cref="OpenedBy"/> is it, and the game comes to the front.</summary>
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
    public Task<bool> CanPlan => field ??= Frame.OnWorker(FindOut);

    /// <summary>The notice that the player has pressed last.</summary>
    public (int Id, string Title)? OpenedBy { get; private set; }

    /// <summary>Plans a notice for a time of the player's clock, in place of the one before, and gives its id.</summary>
    public int Send(string title, string text, DateTime fireTime)
    {
        var (id, wait) = (Random.Shared.Next(1, int.MaxValue), fireTime - VexDateTime.LocalNow);
        planned = id;
        if (IsAllowed)
        {
            Plan(new(title, text, Icon, Reminder.LinkOf(id)));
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
    public bool IsPlanned(int id) => planned == id;

    public void Cancel(int id)
    {
        if (planned == id)
        {
            CancelPlanned();
        }
    }

    /// <summary>Takes all notices back, shown or planned.</summary>
    public void CancelAll()
    {
        CancelPlanned();
        ClearShown();
    }

    /// <summary>Takes away what has been shown.</summary>
    public void ClearShown()
    {
        foreach (var notice in shown.Keys)
        {
            Desktop.Notices.Withdraw(notice).Forget();
        }

        shown.Clear();
    }

    protected override void OnEnabled()
    {
        Desktop.Notices.Pressed += OnPressed;
        Object.Stage!.Reopened += OnReopened;
    }

    protected override void OnStarted()
    {
        OnReopened(DeepLinkController.Instance.DeepLink);

        // The settings want to know it at once, but the start of the game has better things to do.
        Run(async _ =>
        {
            await Delay(Calm, Time.Real);
            await CanPlan;
        });
    }

    protected override void OnDisabled()
    {
        Desktop.Notices.Pressed -= OnPressed;
        Object.Stage!.Reopened -= OnReopened;
        ClearShown();
    }

    /// <summary>A desktop that takes its time to answer must not hold up the game.</summary>
    private static async Task<bool> FindOut()
    {
        var answers = Task.WhenAll(Desktop.Alarm.IsHere(), Desktop.Notices.AreHere());
        return await Task.WhenAny(answers, Task.Delay(Patience)) == answers
            && (await answers).All(static isHere => isHere);
    }

    private void CancelPlanned()
    {
        planned = null;
        Desktop.Alarm.Set(null);
    }

    private static void Plan(Reminder reminder) =>
        Files
            .Later(() =>
            {
                try
                {
                    reminder.Plan();
                }
                catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
                {
                    Log.Warning($"[NoticeCenter] The reminder can't be written: {exception.Message}");
                }
            })
            .Forget();

    private async Task ShowNow(string title, string text)
    {
        if (await Desktop.Notices.Show(title, text, Icon) is { } notice)
        {
            shown[notice] = (Random.Shared.Next(1, int.MaxValue), title);
        }
    }

    private void OnPressed(uint notice, string right) =>
        DispatcherHelper.InvokeAsync(() =>
        {
            if (shown.Remove(notice, out var pressed))
            {
                Desktop.Notices.Withdraw(notice).Forget();
                Desktop.Current.ComeToFront(right);
                Open(pressed.Id, pressed.Title);
            }
        });

    /// <summary>A reminder that was shown while nobody played opens the game with a link.</summary>
    private void OnReopened(string link)
    {
        if (Reminder.IdOf(link) is { } id)
        {
            Open(id, Reminder.Planned?.Title ?? "");
        }
    }

    private void Open(int id, string title)
    {
        OpenedBy = (id, title);
        Opened?.Invoke();
    }
}
