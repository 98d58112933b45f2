namespace Lexora.SeasonEvent;

/// <summary>The event's door in the lobby: how far the player has come, and how long it is open.</summary>
public sealed class SeasonEventLobbyView : Component
{
    private readonly VexTimer _timerText = new() { Auto = true };
    private DateTime? _endUtc;
    private bool _forcedFtue;

    public event Action? OnOpenRequested;

    /// <summary>Raised each time the lobby is shown.</summary>
    public event Action? OnShown;

    public event Action? OnCountdownFinished;

    public bool IsShown
    {
        get => Door.IsShown;
        set => Door.IsShown = value;
    }

    public bool IsUnlocked { get; private set; }

    private Door Door => field ??= Get<Door>()!;

    public static SceneObject Build()
    {
        var view = new SeasonEventLobbyView();
        var door = Door.Build("", "", view.Tapped, view._timerText, hasBar: true);
        door.Get<Door>()!.IsShown = false;
        door.Add(view);
        return door;
    }

    /// <summary>Names the event, with its own sign.</summary>
    public void SetEvent(string name, string sign) => (Door.Title, Door.Picture) = (name, sign);

    public void SetUnlockLevel(int level) => Door.SetUnlockLevel(level);

    public void SetProgress(int completed, int total, bool instant) =>
        Door.Bar!.SetProgress(completed, total, instant, ease: Ease.Linear);

    public void SetOpened(bool opened) => Door.Set(Door.OPENED, opened);

    public void SetForceFtue(bool on)
    {
        _forcedFtue = on;
        Door.Set(Door.FORCE_FTUE, on);
    }

    public void SetUnlocked(bool unlocked, bool instant)
    {
        IsUnlocked = unlocked;
        Door.Set(Door.INSTANT, instant);
        Door.Set(Door.UNLOCKED, unlocked);
    }

    public void SetCountdownTarget(DateTime endUtc, bool finished)
    {
        _endUtc = endUtc;
        Door.Set(Door.FINISHED, finished);
        if (finished)
        {
            Door.Note = LexoraKeys.SEASON_EVENT_FINISHED;
        }
        else
        {
            _timerText.Initialize(() => _endUtc.Value - Clock.UtcNow);
        }
    }

    protected override void OnCreated()
    {
        _timerText.OnTimerEnd += CountdownFinished;
        SeasonEventManager.Instance.BindLobby(this);
    }

    protected override void OnEnabled() => OnShown?.Invoke();

    private void CountdownFinished() => OnCountdownFinished?.Invoke();

    private void Tapped()
    {
        if (!IsUnlocked)
        {
            Door.Refuse();
            AudioService.PlaySFX("season_event_widget_locked");
            return;
        }

        if (_forcedFtue)
        {
            SetForceFtue(false);
        }

        OnOpenRequested?.Invoke();
    }
}
