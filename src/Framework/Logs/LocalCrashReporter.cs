namespace Vex.Logs;

/// <summary>Keeps the last lines and errors in a file on the player's own machine, written anew after every error.</summary>
public sealed class LocalCrashReporter : ICrashReporter
{
    private const int KeptLines = 200;

    private readonly string? path;
    private readonly Queue<string> lines = [];
    private readonly Lock writing = new();
    private bool isSaveDue;

    /// <param name="path">Where the file goes; without one the lines are only kept in memory.</param>
    public LocalCrashReporter(string? path = null)
    {
        this.path = path;
        AppDomain.CurrentDomain.UnhandledException += (_, crash) =>
        {
            Log($"Crash: {crash.ExceptionObject}");
            Save();
        };
    }

    public void Log(string line)
    {
        lock (lines)
        {
            if (lines.Count == KeptLines)
            {
                lines.Dequeue();
            }

            lines.Enqueue($"{Clock.UtcNow:u} {line}");
        }
    }

    /// <summary>Errors come in swarms, so those of a short moment share one writing of the file.</summary>
    public void RecordException(Exception exception)
    {
        Log($"Error: {exception}");
        lock (lines)
        {
            if (!isSaveDue)
            {
                isSaveDue = true;
                Task.Delay(100).ContinueWith(_ => Save(), TaskScheduler.Default);
            }
        }
    }

    private void Save()
    {
        string text;
        lock (lines)
        {
            isSaveDue = false;
            text = string.Join('\n', lines);
        }

        if (path == null)
        {
            return;
        }

        lock (writing)
        {
            try
            {
                File.WriteAllText(path + ".new", text);
                File.Move(path + ".new", path, overwrite: true);
            }
            catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
            {
                Lexora.Engine.Log.Error($"[LocalCrashReporter] {path} can't be written: {exception.Message}");
            }
        }
    }
}
