using System.Text;
using EngineLog = Lexora.Engine.Log;

namespace Vex.Logs;

/// <summary>
/// Keeps the last lines of the log in memory and writes them to a local file after every error. The file contains
/// neither <see cref="EngineLog.Secrets"/> nor the player's home folder, whose name is often their own.
/// </summary>
public sealed class LocalCrashReporter : ICrashReporter, IDisposable
{
    private const int MaxLines = 1000;

    private readonly string path;
    private readonly Queue<(DateTime Time, string Text)> lines = new(MaxLines + 1);
    private readonly SortedDictionary<string, string> facts = new(StringComparer.Ordinal);
    private readonly Lock writing = new();
    private string lastLine = "";
    private bool isSaveDue;

    public LocalCrashReporter(string path)
    {
        this.path = path;
        EngineLog.LineWritten += RecordLine;
        AppDomain.CurrentDomain.UnhandledException += OnUnhandledException;
    }

    public void Log(string line) => AddLine(EngineLog.HideSecrets(line));

    public void SetUserId(string userId) => SetCustomKey("user_id", userId);

    public void SetCustomKey(string key, string value)
    {
        lock (lines)
        {
            facts[key] = value;
        }
    }

    public void RecordException(Exception exception)
    {
        var wasThrown = exception.StackTrace != null;
        RecordLine(LogLevel.Error, EngineLog.HideSecrets(wasThrown ? exception.ToString() : exception.Message));
    }

    public void Dispose()
    {
        EngineLog.LineWritten -= RecordLine;
        AppDomain.CurrentDomain.UnhandledException -= OnUnhandledException;
    }

    /// <summary>
    /// Adds a line, unless it repeats the previous one. Lines are repeated because <see cref="LogService"/> writes both
    /// to this reporter and to the engine's log, and because some errors occur in every frame.
    /// </summary>
    private void AddLine(string line)
    {
        lock (lines)
        {
            if (line == lastLine)
            {
                return;
            }

            lastLine = line;
            lines.Enqueue((Clock.UtcNow, line));
            if (lines.Count > MaxLines)
            {
                lines.Dequeue();
            }
        }
    }

    private static string HidePersonalData(string text) => Files.HideHomeFolder(EngineLog.HideSecrets(text));

    private void RecordLine(LogLevel level, string line)
    {
        if (level == LogLevel.Detail)
        {
            return;
        }

        AddLine(line);
        lock (lines)
        {
            // Errors often come in groups, so collect them for 100 ms before writing the file.
            if (level == LogLevel.Error && !isSaveDue)
            {
                isSaveDue = true;
                Task.Delay(100).ContinueWith(_ => Save(), TaskScheduler.Default);
            }
        }
    }

    private void OnUnhandledException(object sender, UnhandledExceptionEventArgs crash)
    {
        Log($"Crash: {crash.ExceptionObject}");
        Save();
    }

    private void Save()
    {
        string text;
        lock (lines)
        {
            isSaveDue = false;
            text = string.Join(
                '\n',
                [
                    .. facts.Select(static fact => $"{fact.Key}: {fact.Value}"),
                    .. lines.Select(static line => $"{line.Time:u} {line.Text}"),
                ]
            );
        }

        lock (writing)
        {
            try
            {
                Files.Write(path, Encoding.UTF8.GetBytes(HidePersonalData(text)));
            }
            catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
            {
                EngineLog.Warning($"[LocalCrashReporter] {path} can't be written: {exception.Message}");
            }
        }
    }
}
