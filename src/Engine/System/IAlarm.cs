namespace Lexora.Engine;

/// <summary>Starts the game's program for a moment at a time that was set, whether or not the game runs then.</summary>
public interface IAlarm
{
    /// <summary>Whether it can be set here.</summary>
    Task<bool> IsAvailable();

    /// <summary>Sets it in place of the last one, and ends what that may have started; without a time it is only that.</summary>
    void Set(DateTime? utc);

    /// <summary>Waits until what was set last will hold.</summary>
    void Finish() { }
}

/// <summary>None, as on systems that can't wake a program, and wherever nobody has chosen one.</summary>
internal sealed class NoAlarm : IAlarm
{
    public Task<bool> IsAvailable() => Task.FromResult(false);

    public void Set(DateTime? utc) { }
}
