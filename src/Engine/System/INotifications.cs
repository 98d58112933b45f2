namespace Lexora.Engine;

/// <summary>Notifications of the desktop, shown outside of the game's window.</summary>
public interface INotifications
{
    /// <summary>
    /// Raised when the player pressed a notification. The text is a token that allows the game to come to the front, or
    /// empty. Can be raised on any thread.
    /// </summary>
    event Action<uint, string>? Pressed;

    /// <summary>
    /// Raised when a notification was closed by the player or a program, or has expired. Can be raised on any thread.
    /// </summary>
    event Action<uint>? Closed;

    /// <summary>Whether this desktop can show notifications.</summary>
    Task<bool> AreAvailable();

    /// <summary>Shows a notification and returns its ID, or null if that failed.</summary>
    /// <param name="icon">Path of a picture file.</param>
    Task<uint?> Show(string title, string text, string icon);

    /// <summary>Removes a notification if it is still shown.</summary>
    Task Withdraw(uint notification);
}

/// <summary>Shows no notifications. Used by default, and on systems whose notifications aren't supported.</summary>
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

    public Task Withdraw(uint notification) => Task.CompletedTask;
}
