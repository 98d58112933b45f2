using System.Text;
using EngineLog = Lexora.Engine.Log;

namespace Vex.Logs;

/// <summary>
/// Keeps the last lines, those of the engine's log too, in a file on the player's own machine that is written anew after
/// every error.
/// </summary>
public sealed class LocalCrashReporter : ICrashReporter, IDisposable
{
    private const int MaxLines = 500;

    private readonly string path;
    private readonly Queue<string> lines = [];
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

    /// <summary>A line that repeats the last one is left out: the engine's log echoes ours, and some errors come every frame.</summary>
    public void Log(string line)
    {
        lock (lines)
        {
            if (line == lastLine)
            {
                return;
            }

            lastLine = line;
            lines.Enqueue($"{Clock.UtcNow:u} {line}");
            if (lines.Count > MaxLines)
            {
                lines.Dequeue();
            }
        }
    }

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
        RecordLine(LogLevel.Error, wasThrown ? exception.ToString() : exception.Message);
    }

    public void Dispose()
    {
        EngineLog.LineWritten -= RecordLine;
        AppDomain.CurrentDomain.UnhandledException -= OnUnhandledException;
    }

    private void RecordLine(LogLevel level, string line)
    {
        Log(line);
        lock (lines)
        {
            // Errors come in swarms; those of a short moment share one writing of the file.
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
            text = string.Join('\n', [.. facts.Select(static fact => $"{fact.Key}: {fact.Value}"), .. lines]);
        }

        lock (writing)
        {
            try
            {
                Files.Write(path, Encoding.UTF8.GetBytes(text));
            }
            catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
            {
                EngineLog.Warning($"[LocalCrashReporter] {path} can't be written: {exception.Message}");
            }
        }
    }
}
