namespace Vex.Logs;

/// <summary>Takes in what the makers should read after a fault on a player's machine.</summary>
public interface ICrashReporter
{
    /// <summary>Adds a line to what the next report tells.</summary>
    void Log(string line);

    /// <summary>Says on whose machine it happens.</summary>
    void SetUserId(string userId);

    /// <summary>Adds a fact that every report tells.</summary>
    void SetCustomKey(string key, string value);

    /// <summary>Reports an error that the game lived through.</summary>
    void RecordException(Exception exception);
}
