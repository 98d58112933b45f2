namespace EmberwickGames.Ads.Internal;

/// <summary>Writes down what should be read after a fault on a player's machine. Never hand it a key or a token.</summary>
internal interface IAdModuleLogger
{
    /// <summary>A fact that every report tells.</summary>
    void Log(string key, params string[] value);

    /// <summary>A line that the next report tells.</summary>
    void Log(string message);

    /// <summary>An error that the module lived through.</summary>
    void Log(string message, Exception? exception);
}

internal static class AdModuleLoggerExtensions
{
    /// <summary>Something has failed: it is reported, and stands among the lines of later reports too.</summary>
    public static void LogFailure(this IAdModuleLogger logger, string message, Exception exception)
    {
        logger.Log(message, exception);
        logger.LogException(message, exception);
    }

    public static void LogException(this IAdModuleLogger logger, string message, Exception? exception) =>
        logger.Log($"{message}\n{exception}");
}

/// <summary>Says whose lines these are.</summary>
internal sealed class AdModuleLogger(IAdModuleLogger inner) : IAdModuleLogger
{
    private const string Tag = "[ADMOD] ";

    public void Log(string key, params string[] value) => inner.Log(Tag + key, value);

    public void Log(string message) => inner.Log(Tag + message);

    public void Log(string message, Exception? exception) => inner.Log(Tag + message, exception);
}

/// <summary>Hands everything to the crash reporter.</summary>
internal sealed class CrashReporterAdModuleLogger(ICrashReporter? reporter) : IAdModuleLogger
{
    public void Log(string key, params string[] value) => reporter?.SetCustomKey(key, string.Join('/', value));

    public void Log(string message) => reporter?.Log(message);

    public void Log(string message, Exception? exception) =>
        reporter?.RecordException(new Exception($"{message}\n{exception}", exception));
}
