using System.Runtime.CompilerServices;

namespace Lexora.Engine;

public enum LogLevel
{
    Info,
    Warning,
    Error,
}

/// <summary>The engine's log. Writes to the console and to listeners while it is enabled.</summary>
public static class Log
{
    private static readonly Lock WriteLock = new();

    /// <summary>
    /// If false, only errors are reported, and only to listeners. Interpolated lines aren't even formatted.
    /// </summary>
    public static bool Enabled { get; set; } = true;

    /// <summary>Whether lines are also written to the console.</summary>
    public static bool WritesToConsole { get; set; } = true;

    /// <summary>Texts that are masked in every line, such as the player's ID.</summary>
    public static IReadOnlyList<string?> Secrets { get; set; } = [];

    /// <summary>Raised for every line, on the thread that wrote it.</summary>
    public static event Action<LogLevel, string>? LineWritten;

    public static void Info(string line) => Write(LogLevel.Info, line);

    public static void Info(ref LogLine line) => Write(LogLevel.Info, line.ToStringAndClear());

    public static void Warning(string line) => Write(LogLevel.Warning, line);

    public static void Warning(ref LogLine line) => Write(LogLevel.Warning, line.ToStringAndClear());

    public static void Error(string line) => Write(LogLevel.Error, line);

    public static void Exception(Exception exception, string context = "") =>
        Write(LogLevel.Error, context.Length == 0 ? exception.ToString() : $"{context}: {exception}");

    private static void Write(LogLevel level, string line)
    {
        if (!Enabled && level != LogLevel.Error)
        {
            return;
        }

        foreach (var secret in Secrets)
        {
            line = secret is { Length: > 0 } ? line.Replace(secret, "***", StringComparison.Ordinal) : line;
        }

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
                // The console may be redirected to a file on a full disk. That must not affect the game.
            }

            LineWritten?.Invoke(level, line);
        }
    }
}

/// <summary>An interpolated log line that is only formatted while the log is enabled.</summary>
[InterpolatedStringHandler]
public ref struct LogLine
{
    private DefaultInterpolatedStringHandler text;

    public LogLine(int literalLength, int formattedCount, out bool isEnabled)
    {
        isEnabled = Log.Enabled;
        text = isEnabled ? new(literalLength, formattedCount) : default;
    }

    public void AppendLiteral(string value) => text.AppendLiteral(value);

    public void AppendFormatted<T>(T value) => text.AppendFormatted(value);

    public void AppendFormatted<T>(T value, string format) => text.AppendFormatted(value, format);

    public string ToStringAndClear() => Log.Enabled ? text.ToStringAndClear() : "";
}
