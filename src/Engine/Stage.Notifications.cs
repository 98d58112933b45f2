using Vex.SystemBack;

namespace Lexora.Engine;

public sealed partial class Stage
{
    private readonly HashSet<string> pauses = [];

    /// <summary>The window came to the front (true) or lost the keyboard and mouse (false).</summary>
    public event Action<bool>? FocusChanged;

    /// <summary>The game stands still (true) or goes on (false): the window is hidden, or something else covers all of it.</summary>
    public event Action<bool>? PauseChanged;

    /// <summary>The machine slept for so many seconds, and the game with it. Told before anything else happens.</summary>
    public event Action<double>? MachineResumed;

    /// <summary>The window has another size.</summary>
    public event Action? Resized;

    /// <summary>The game is about to close; what must not be lost is written now.</summary>
    public event Action? Quitting;

    /// <summary>The player has started the game once more or opened a link of its own, which is empty without one.</summary>
    public event Action<string>? Reopened;

    /// <summary>Work posted from another thread; a sleeping loop must wake up for it.</summary>
    public event Action? WakeRequested
    {
        add => MainThread.WakeRequested += value;
        remove => MainThread.WakeRequested -= value;
    }

    /// <summary>Whether the player has the game before him, and not hidden or behind other windows.</summary>
    public bool IsInFront { get; private set; } = true;

    /// <summary>Whether the game stands still because it is hidden or covered.</summary>
    public bool IsPaused => pauses.Count > 0;

    /// <summary>Whether the player can't see the window at all.</summary>
    public bool IsHidden => pauses.Contains(nameof(Window));

    public void NotifyFocus(bool focused) => Notify(focused, () => Notify(FocusChanged, listener => listener(focused)));

    /// <summary>The window was hidden (true) or shown again (false).</summary>
    public void NotifyPause(bool paused) => Notify(!paused, () =>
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
    /// Lets the game stand still, as a hidden one does, until everybody who asked for it lets it go on. Each does so under a
    /// name of its own. The player may still be there.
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

    /// <summary>Brings the game to the front. Works from any thread, and ends when the game has heard of it.</summary>
    /// <param name="right">What the desktop gave out for coming to the front.</param>
    public Task NotifyReopened(string link, string right = "")
    {
        var heard = new TaskCompletionSource(TaskCreationOptions.RunContinuationsAsynchronously);
        MainThread.Post(
            _ =>
            {
                if (!IsClosing)
                {
                    Desktop.Current.BringToFront(right);
                    Notify(Reopened, listener => listener(link));
                    heard.SetResult();
                }
            },
            null
        );
        return heard.Task;
    }

    public void PressBack() => MainThread.Post(static _ => SystemBackManager.Back(), null);

    /// <summary>What comes from outside is told inside the next frame: at rest, the clocks of the last one are long past.</summary>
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

    /// <summary>Progress is saved on these occasions, so no listener may keep the others from hearing.</summary>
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
