using Vex.SystemBack;

namespace Lexora.Engine;

public sealed partial class Stage
{
    private readonly HashSet<string> pauses = [];
    private bool hasFocus = true;

    /// <summary>Raised when the window got (true) or lost (false) the focus.</summary>
    public event Action<bool>? FocusChanged;

    /// <summary>
    /// Raised when the game is paused (true) or resumed (false), because it is hidden or covered completely.
    /// </summary>
    public event Action<bool>? PauseChanged;

    /// <summary>
    /// Raised after the machine slept, with the duration in seconds, before anything else happens in that frame.
    /// </summary>
    public event Action<double>? MachineResumed;

    /// <summary>Raised when the window's size has changed.</summary>
    public event Action? Resized;

    /// <summary>Raised before the game closes, so that listeners can save.</summary>
    public event Action? Quitting;

    /// <summary>
    /// Raised when the player has started the game again or opened one of its links. The link is empty if there is
    /// none.
    /// </summary>
    public event Action<string>? Reopened;

    /// <summary>Raised when another thread has queued work, so that an idle main loop wakes up to run it.</summary>
    public event Action? WakeRequested
    {
        add => MainThread.WakeRequested += value;
        remove => MainThread.WakeRequested -= value;
    }

    /// <summary>Whether the game is in the foreground, neither hidden nor behind other windows.</summary>
    public bool IsInFront { get; private set; } = true;

    /// <summary>Whether the game is paused because it is hidden or covered.</summary>
    public bool IsPaused => pauses.Count > 0;

    /// <summary>Whether the window isn't visible at all.</summary>
    public bool IsHidden => pauses.Contains(nameof(Window));

    public void NotifyFocus(bool focused)
    {
        hasFocus = focused;
        Notify(focused, () => Notify(FocusChanged, listener => listener(focused)));
    }

    /// <summary>
    /// Called when the window was hidden (true) or shown again (false), which doesn't mean that it has the focus.
    /// </summary>
    public void NotifyPause(bool paused) => Notify(!paused && hasFocus, () =>
        {
            if (paused)
            {
                Pause(nameof(Window));
            }
            else
            {
                Resume(nameof(Window));
            }
        });

    /// <summary>
    /// Pauses the game as if it were hidden, for example while an ad is open. Each caller passes its own name. The game
    /// continues when every caller that has paused it has also resumed it.
    /// </summary>
    public void Pause(string holder)
    {
        if (pauses.Add(holder) && pauses.Count == 1)
        {
            Pointer.Cancel();
            Notify(PauseChanged, static listener => listener(true));
        }
    }

    public void Resume(string holder)
    {
        if (pauses.Remove(holder) && pauses.Count == 0)
        {
            Notify(PauseChanged, static listener => listener(false));
        }
    }

    /// <summary>
    /// Brings the game to the front and reports that it was opened again. Thread-safe. Completes when the listeners
    /// were notified.
    /// </summary>
    /// <param name="activationToken">A token from the desktop that allows the game to come to the front.</param>
    public Task NotifyReopened(string link, string activationToken = "")
    {
        var notified = new TaskCompletionSource(TaskCreationOptions.RunContinuationsAsynchronously);
        MainThread.Post(
            _ =>
            {
                if (!IsClosing)
                {
                    Desktop.Current.BringToFront(activationToken);
                    Notify(Reopened, listener => listener(link));
                    notified.SetResult();
                }
            },
            null
        );
        return notified.Task;
    }

    public void PressBack() => MainThread.Post(static _ => SystemBackManager.Back(), null);

    /// <summary>
    /// Notifies listeners in the next frame, when the game's clocks are up to date. While the game is idle, the clocks
    /// still show the time of the last frame.
    /// </summary>
    private void Notify(bool isInFront, Action notify)
    {
        if (!isInFront)
        {
            Pointer.Cancel();
        }

        MainThread.Post(
            _ =>
            {
                IsInFront = isInFront;
                notify();
            },
            null
        );
    }

    /// <summary>Calls all listeners even if one fails, because progress is saved on these events.</summary>
    private static void Notify<T>(T? listeners, Action<T> notify)
        where T : Delegate
    {
        foreach (var listener in Delegate.EnumerateInvocationList(listeners))
        {
            try
            {
                notify(listener);
            }
            catch (Exception exception)
            {
                Log.Exception(exception, $"[Stage] {listener.Target}.{listener.Method.Name} failed");
            }
        }
    }
}
