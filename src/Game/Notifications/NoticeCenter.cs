namespace Lexora.Services;

/// <summary>Shows the game's notices on the desktop when they are due, as long as the game runs and if the player has allowed them.</summary>
public sealed class NoticeCenter : SceneSingleton<NoticeCenter>
{
    private const string AllowedKey = "NoticesAllowed";

    private readonly Dictionary<int, Notice> notices = [];

    /// <summary>The player has pressed a notice: <see cref="OpenedBy"/> is it, and the game comes to the front.</summary>
    public event Action? Opened;

    /// <summary>What the player has said to the question for notices.</summary>
    public static bool IsAllowed
    {
        get => KeyValueStore.Current.GetBool(AllowedKey);
        set => KeyValueStore.Current.Set(AllowedKey, value);
    }

    /// <summary>The notice that the player has pressed last.</summary>
    public (int Id, string Title)? OpenedBy { get; private set; }

    /// <summary>Plans a notice for a time of the player's clock, and gives its id.</summary>
    public int Send(string title, string text, DateTime fireTime)
    {
        var id = Random.Shared.Next(1, int.MaxValue);
        var wait = (fireTime - VexDateTime.LocalNow).TotalSeconds;
        notices[id] = new(title, text) { Wait = Run(token => ShowLater(id, wait, token)) };
        return id;
    }

    /// <summary>Whether the notice is still to come.</summary>
    public bool IsPlanned(int id) => notices.TryGetValue(id, out var notice) && notice.Shown == null;

    public void Cancel(int id)
    {
        if (notices.Remove(id, out var notice))
        {
            notice.Wait.Stop();
            Withdraw(notice);
        }
    }

    /// <summary>Takes all notices back, shown or planned.</summary>
    public void CancelAll()
    {
        foreach (var id in notices.Keys.ToArray())
        {
            Cancel(id);
        }
    }

    /// <summary>Takes away what has been shown.</summary>
    public void ClearShown()
    {
        foreach (var (id, notice) in notices)
        {
            if (notice.Shown != null)
            {
                Cancel(id);
            }
        }
    }

    protected override void OnEnabled() => Desktop.Notices.Pressed += OnPressed;

    protected override void OnDisabled()
    {
        Desktop.Notices.Pressed -= OnPressed;
        CancelAll();
    }

    /// <summary>The game's icon as a file, which desktops want. A notice can do without.</summary>
    private static string Icon()
    {
        var path = Path.Combine(Files.DataFolder, "icon.png");
        if (File.Exists(path))
        {
            return path;
        }

        using var surface = SKSurface.Create(new SKImageInfo(AppIcon.Side, AppIcon.Side));
        AppIcon.Draw(surface.Canvas);
        using var picture = surface.Snapshot().Encode(SKEncodedImageFormat.Png, 100);
        try
        {
            Files.Write(path, picture.AsSpan());
            return path;
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"[NoticeCenter] The icon can't be written: {exception.Message}");
            return "";
        }
    }

    private static void Withdraw(Notice notice)
    {
        if (notice.Shown is { } shown)
        {
            Desktop.Notices.Withdraw(shown).Forget();
        }
    }

    private async Task ShowLater(int id, double seconds, CancellationToken token)
    {
        await Frame.Delay(Math.Max(0, seconds), Time.Real, token);
        var notice = notices[id];
        var isInFront = Object.Stage!.IsInFront;
        if (!IsAllowed || isInFront)
        {
            Log.Info($"[NoticeCenter] \"{notice.Title}\" isn't shown: {(isInFront ? "the player is here" : "the player doesn't want notices")}");
            notices.Remove(id);
            return;
        }

        notice.Shown = await Desktop.Notices.Show(notice.Title, notice.Text, Icon());
        if (!notices.ContainsKey(id))
        {
            Withdraw(notice);
        }
    }

    private void OnPressed(uint shown) => DispatcherHelper.InvokeAsync(() =>
    {
        if (notices.FirstOrDefault(notice => notice.Value.Shown == shown) is { Value: { } notice, Key: var id })
        {
            Cancel(id);
            OpenedBy = (id, notice.Title);
            Desktop.Current.ComeToFront();
            Opened?.Invoke();
        }
    });

    private sealed record Notice(string Title, string Text)
    {
        public required Routine Wait { get; init; }

        /// <summary>Its number on the desktop.</summary>
        public uint? Shown { get; set; }
    }
}
