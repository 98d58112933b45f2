namespace Lexora.Engine;

/// <summary>Starts the game's program briefly at a set time, whether or not the game is running then.</summary>
public interface IAlarm
{
    /// <summary>Whether this system supports alarms.</summary>
    Task<bool> IsAvailable();

    /// <summary>
    /// Sets the alarm. The previous alarm is removed, and a program that it has started is ended. If the time is null,
    /// no new alarm is set.
    /// </summary>
    void Set(DateTime? utc);

    /// <summary>Waits until the latest change has been applied.</summary>
    void Finish() { }
}

/// <summary>The default, also for systems that can't start a program at a given time.</summary>
internal sealed class NoAlarm : IAlarm
{
    public Task<bool> IsAvailable() => Task.FromResult(false);

    public void Set(DateTime? utc) { }
}
