namespace Lexora.Engine;

/// <summary>Notices that the desktop shows beside the windows of its programs.</summary>
public interface INotices
{
    /// <summary>The player has pressed a notice. Told on any thread.</summary>
    event Action<uint>? Pressed;

    /// <summary>Shows a notice and gives its number; none when nobody here shows any.</summary>
    /// <param name="icon">A picture file.</param>
    Task<uint?> Show(string title, string text, string icon);

    /// <summary>Takes a notice away that may still be there.</summary>
    Task Withdraw(uint notice);
}
