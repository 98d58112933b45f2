using Vex.SystemBack;

namespace Lexora.Engine;

public sealed partial class Stage
{
    /// <summary>The window came to the front (true) or lost the keyboard and mouse (false).</summary>
    public event Action<bool>? FocusChanged;

    /// <summary>The window was hidden (true) or shown again (false).</summary>
    public event Action<bool>? PauseChanged;

    /// <summary>The machine slept for so many seconds, and the game with it. Told before anything else happens.</summary>
    public event Action<double>? MachineSlept;

    /// <summary>The window has another size.</summary>
    public event Action? Resized;

    /// <summary>The game is about to close; what must not be lost is written now.</summary>
    public event Action? Quitting;

    /// <summary>Work posted from another thread; a sleeping loop must wake up for it.</summary>
    public event Action? Woken
    {
        add => MainThread.Posted += value;
        remove => MainThread.Posted -= value;
    }

    // What comes from outside is told inside the next frame: at rest, the clocks of the last one are long past.
    public void NotifyFocus(bool focused)
    {
        if (!focused)
        {
            Pointer.Lose();
        }

        MainThread.Post(_ => Tell(FocusChanged, listener => listener(focused)), null);
    }

    public void NotifyPause(bool paused)
    {
        if (paused)
        {
            Pointer.Lose();
        }

        MainThread.Post(_ => Tell(PauseChanged, listener => listener(paused)), null);
    }

    public void PressBack() => MainThread.Post(static _ => SystemBackManager.Back(), null);

    /// <summary>Progress is saved on these occasions, so no listener may keep the others from hearing.</summary>
    private static void Tell<T>(T? listeners, Action<T> tell) where T : Delegate
    {
        foreach (var listener in Delegate.EnumerateInvocationList(listeners))
        {
            try
            {
                tell(listener);
            }
            catch (Exception exception)
            {
                Log.Exception(exception, $"[Stage] {listener.Target}.{listener.Method.Name} failed");
            }
        }
    }
}
