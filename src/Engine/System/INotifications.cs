namespace Lexora.Engine;

/// <summary>Notices that the desktop shows beside the windows of its programs.</summary>
public interface INotifications
{
    /// <summary>The player has pressed a notice, and the desktop may have given out a right to come to the front. Told on any thread.</summary>
    event Action<uint, string>? Pressed;

    /// <summary>A notice is gone, whoever has closed it. Told on any thread.</summary>
    event Action<uint>? Closed;

    /// <summary>Whether somebody shows notices here, or will when there is one.</summary>
    Task<bool> AreAvailable();

    /// <summary>Shows a notice and gives its number; none when nobody here shows any.</summary>
    /// <param name="icon">A picture file.</param>
    Task<uint?> Show(string title, string text, string icon);

    /// <summary>Takes a notice away that may still be there.</summary>
    Task Withdraw(uint notice);
}

/// <summary>None, as on systems whose notices the game doesn't know.</summary>
internal sealed class NoNotifications : INotifications
{
    public event Action<uint, string>? Pressed
    {
        add { }
        remove { }
    }

    public event Action<uint>? Closed
    {
        add { }
        remove { }
    }

    public Task<bool> AreAvailable() => Task.FromResult(false);

    public Task<uint?> Show(string title, string text, string icon) => Task.FromResult<uint?>(null);

    public Task Withdraw(uint notice) => Task.CompletedTask;
}
