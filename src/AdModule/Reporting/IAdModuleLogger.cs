namespace EmberwickGames.Ads.Internal;

/// <summary>Collects information for error reports from players' machines. Never pass keys or tokens.</summary>
internal interface IAdModuleLogger
{
    /// <summary>Sets a value that is added to every report.</summary>
    void Log(string key, params string[] value);

    /// <summary>Adds a line to the next report.</summary>
    void Log(string message);

    /// <summary>Reports an exception that was handled.</summary>
    void Log(string message, Exception? exception);
}

internal static class AdModuleLoggerExtensions
{
    /// <summary>Reports a handled exception, and also adds its text as a line to the next report.</summary>
    public static void LogFailure(this IAdModuleLogger logger, string message, Exception exception)
    {
        logger.Log(message, exception);
        logger.LogException(message, exception);
    }

    /// <summary>
    /// Adds the text of an exception as a line to the next report, without reporting the exception itself.
    /// </summary>
    public static void LogException(this IAdModuleLogger logger, string message, Exception? exception) =>
        logger.Log($"{message}\n{exception}");
}

/// <summary>Adds the tag of the ad module to all messages.</summary>
internal sealed class AdModuleLogger(IAdModuleLogger inner) : IAdModuleLogger
{
    private const string Tag = "[ADMOD] ";

    public void Log(string key, params string[] value) => inner.Log(Tag + key, value);

    public void Log(string message) => inner.Log(Tag + message);

    public void Log(string message, Exception? exception) => inner.Log(Tag + message, exception);
}

/// <summary>Passes everything to the crash reporter.</summary>
internal sealed class CrashReporterAdModuleLogger(ICrashReporter? reporter) : IAdModuleLogger
{
    public void Log(string key, params string[] value) => reporter?.SetCustomKey(key, string.Join('/', value));

    public void Log(string message) => reporter?.Log(message);

    public void Log(string message, Exception? exception) =>
        reporter?.RecordException(new Exception($"{message}\n{exception}", exception));
}
