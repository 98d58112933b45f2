/*
 * Connects the event's lobby button with SeasonEventManager. Build puts this component on a hidden
 * button, and OnCreated hands it to the manager, which then controls it through the setters. Taps
 * and the end of the countdown travel back as C# events. The view itself only decides whether a
 * tap opens the event or plays the locked animation.
 */
namespace Lexora.SeasonEvent;

/// <summary>The event's lobby button, with the player's progress and the remaining time.</summary>
public sealed class SeasonEventLobbyView : Component
{
    private readonly VexTimer _timerText = new() { Auto = true };
    private DateTime? _endUtc;
    private bool _forcedFtue;

    public event Action? OnOpenRequested;

    /// <summary>Raised each time the lobby is shown.</summary>
    public event Action? OnShown;

    /// <summary>
    /// The view doesn't switch to the finished state by itself; that takes a call of
    /// SetCountdownTarget with finished set.
    /// </summary>
    public event Action? OnCountdownFinished;

    public bool IsShown
    {
        get => LobbyButton.IsShown;
        set => LobbyButton.IsShown = value;
    }

    public bool IsUnlocked { get; private set; }

    /// <summary>
    /// Looked up on first use, because the view has no button until Build has added it to one.
    /// </summary>
    private LobbyButton LobbyButton => field ??= Get<LobbyButton>()!;

    public static SceneObject Build()
    {
        // The view is created first, because the button needs its tap handler and timer.
        var view = new SeasonEventLobbyView();
        var lobbyButton = LobbyButton.Build("", "", view.Tapped, view._timerText, hasBar: true);
        // Hidden before the view is added, so this can't undo a state that the manager sets once
        // it is bound.
        lobbyButton.Get<LobbyButton>()!.IsShown = false;
        lobbyButton.Add(view);
        return lobbyButton;
    }

    /// <summary>Sets the event's name and icon.</summary>
    public void SetEvent(string name, string icon)
    {
        LobbyButton.Title = name;
        LobbyButton.Picture = icon;
    }

    public void SetUnlockLevel(int level, bool isReached) => LobbyButton.SetUnlockLevel(level, isReached);

    public void SetProgress(int completed, int total, bool instant) =>
        LobbyButton.Bar!.SetProgress(completed, total, instant, ease: Ease.Linear);

    public void SetOpened(bool opened) => LobbyButton.Set(LobbyButton.OPENED, opened);

    public void SetForceFtue(bool on)
    {
        _forcedFtue = on;
        LobbyButton.Set(LobbyButton.FORCE_FTUE, on);
    }

    public void SetUnlocked(bool unlocked, bool instant)
    {
        IsUnlocked = unlocked;
        // Set before UNLOCKED, so that the button already knows whether to animate when the lock
        // changes.
        LobbyButton.Set(LobbyButton.INSTANT, instant);
        LobbyButton.Set(LobbyButton.UNLOCKED, unlocked);
    }

    public void SetCountdownTarget(DateTime endUtc, bool finished)
    {
        _endUtc = endUtc;
        LobbyButton.Set(LobbyButton.FINISHED, finished);
        if (finished)
        {
            LobbyButton.StatusText = LexoraKeys.SEASON_EVENT_FINISHED;
        }
        else
        {
            // Reads the field on each call, so a later end time also applies to a countdown that
            // is already running.
            LobbyButton.ShowTimeLeft(() => _endUtc.Value - Clock.UtcNow);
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
            LobbyButton.PlayLockedAnimation();
            AudioService.PlaySFX("season_event_widget_locked");
            return;
        }

        // The first tap on the unlocked button ends the forced tutorial state, before subscribers
        // open the window.
        if (_forcedFtue)
        {
            SetForceFtue(false);
        }

        OnOpenRequested?.Invoke();
    }
}
