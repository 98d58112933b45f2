namespace Lexora.Engine;

/// <summary>
/// Starts the game's program at a given time to perform a short task, such as showing a notification. Works even if the
/// game is closed.
/// </summary>
public interface IAlarm
{
    /// <summary>Whether this system supports alarms.</summary>
    Task<bool> IsAvailable();

    /// <summary>
    /// Sets the alarm, or removes it if the time is null. If the previous alarm has started a program that is still
    /// running, that program is ended.
    /// </summary>
    void Set(DateTime? utc);

    /// <summary>
    /// Waits until the last call of <see cref="Set"/> has taken effect. Call this before the program ends.
    /// </summary>
    void Finish() { }
}

/// <summary>Sets no alarms. Used by default, and on systems that can't start a program at a given time.</summary>
internal sealed class NoAlarm : IAlarm
{
    public Task<bool> IsAvailable() => Task.FromResult(false);

    public void Set(DateTime? utc) { }
}
