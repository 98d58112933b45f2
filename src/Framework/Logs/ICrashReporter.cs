namespace Vex.Logs;

/// <summary>Creates reports about errors on players' machines.</summary>
public interface ICrashReporter
{
    /// <summary>Adds a line to the log that is part of the next report.</summary>
    void Log(string line);

    /// <summary>Adds the player's ID to all reports.</summary>
    void SetUserId(string userId);

    /// <summary>Adds a value to all reports.</summary>
    void SetCustomKey(string key, string value);

    /// <summary>Reports an exception that didn't end the game.</summary>
    void RecordException(Exception exception);
}
