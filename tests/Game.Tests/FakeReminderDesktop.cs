/*
 * The tasks returned here are already completed, so a caller that awaits one goes on without
 * delay, and handlers added to the two events are dropped, so neither event can reach its
 * subscribers.
 */
namespace Lexora.Game.Tests;

/// <summary>A fake desktop that supports notifications and alarms but ignores all requests.</summary>
internal sealed class FakeReminderDesktop : INotifications, IAlarm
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
