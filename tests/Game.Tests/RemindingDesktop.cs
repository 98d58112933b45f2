namespace Lexora.Game.Tests;

/// <summary>A desktop that could show notices and wake the game, and is never asked to.</summary>
internal sealed class RemindingDesktop : INotifications, IAlarm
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

    public Task<bool> AreAvailable() => Task.FromResult(true);

    public Task<bool> IsAvailable() => Task.FromResult(true);

    public void Set(DateTime? utc) { }

    public Task<uint?> Show(string title, string text, string icon) => Task.FromResult<uint?>(null);

    public Task Withdraw(uint notice) => Task.CompletedTask;
}
