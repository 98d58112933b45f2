namespace Lexora.Engine;

public enum LogLevel
{
    /// <summary>An entry that is written so often that it would fill the crash reports, which don't contain it.</summary>
    Detail,
    Info,
    Warning,
    Error,
}

/// <summary>The engine's log. Listeners receive all lines, the console only while the log is enabled.</summary>
public static class Log
{
    private static readonly Lock WriteLock = new();

    /// <summary>Whether lines are written to the console, if <see cref="WritesToConsole"/> allows it.</summary>
    public static bool Enabled { get; set; } = true;

    /// <summary>False in processes that use the console for something else, such as tests.</summary>
    public static bool WritesToConsole { get; set; } = true;

    /// <summary>Texts that are replaced by asterisks in every line, such as the player's ID.</summary>
    public static IReadOnlyList<string?> Secrets { get; set; } = [];

    /// <summary>Raised for every line, on the thread that logs it.</summary>
    public static event Action<LogLevel, string>? LineWritten;

    public static void Detail(string line) => Write(LogLevel.Detail, line);

    public static void Info(string line) => Write(LogLevel.Info, line);

    public static void Warning(string line) => Write(LogLevel.Warning, line);

    public static void Error(string line) => Write(LogLevel.Error, line);

    public static void Exception(Exception exception, string context = "") =>
        Write(LogLevel.Error, context.Length == 0 ? exception.ToString() : $"{context}: {exception.WithStackTrace()}");

    /// <summary>Replaces <see cref="Secrets"/> by asterisks.</summary>
    public static string HideSecrets(string line)
    {
        foreach (var secret in Secrets)
        {
            line = secret is { Length: > 0 } ? line.Replace(secret, "***", StringComparison.Ordinal) : line;
        }

        return line;
    }

    private static void Write(LogLevel level, string line)
    {
        line = HideSecrets(line);
        lock (WriteLock)
        {
            try
            {
                if (Enabled && WritesToConsole)
                {
                    (level == LogLevel.Error ? Console.Error : Console.Out).WriteLine(line);
                }
            }
            catch (IOException)
            {
                // Ignore the error, because logging must not affect the game. The console may be redirected to a file
                // on a full disk.
            }

            LineWritten?.Invoke(level, line);
        }
    }
}
