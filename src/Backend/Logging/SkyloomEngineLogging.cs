namespace Skyloom.Logging;

public enum LogLevel
{
    None = 0,
    Fatal = 1,
    Error = 2,
    Warn = 3,
    Info = 4,
    Debug = 5,
}

/// <summary>The client's log. Its level applies to the whole program.</summary>
public static class SkyloomEngineLogging
{
    /// <summary>The most detailed level that is logged.</summary>
    public static LogLevel LogLevel { get; set; } = LogLevel.Warn;

    /// <summary>Writes a line of the client's log. Uses the console by default.</summary>
    public static Action<LogLevel, string> Sink { get; set; } = (_, line) => Console.WriteLine(line);

    public static void Error(string message) => LogMessage(LogLevel.Error, message);

    /// <summary>Logs an error: the message of the exception after the prefix, then its type and stack trace.</summary>
    public static void Exception(Exception exception, string prefix = "") =>
        Error($"{prefix}{exception.Message}\n{exception}");

    public static void Warning(string message) => LogMessage(LogLevel.Warn, message);

    public static void Info(string message) => LogMessage(LogLevel.Info, message);

    public static void Debug(string message) => LogMessage(LogLevel.Debug, message);

    private static void LogMessage(LogLevel level, string message)
    {
        if (level <= LogLevel)
        {
            Sink(level, $"[{DateTime.UtcNow:o}] Skyloom: {message}");
        }
    }
}
