/*
 * Collects log lines in memory from construction until disposal, and saves them with the exception
 * when one goes unhandled anywhere in the process. Log.Written feeds the queue through Keep, and
 * the unhandled exception event runs Write, which takes its copy through LastLines. The lock
 * guards the queue, since both can happen on different threads.
 */
namespace Lexora.Engine;

/// <summary>Keeps the log's last lines, and writes them down when the game dies of an error.</summary>
public sealed class CrashLog : IDisposable
{
    private const int MostLines = 500;

    private readonly string path;
    private readonly Queue<string> lines = new();
    private readonly Lock gate = new();

    public CrashLog(string path)
    {
        this.path = path;
        Log.Written += Keep;
        AppDomain.CurrentDomain.UnhandledException += Write;
    }

    public IReadOnlyList<string> LastLines
    {
        get
        {
            lock (gate)
            {
                return [.. lines];
            }
        }
    }

    public void Dispose()
    {
        Log.Written -= Keep;
        AppDomain.CurrentDomain.UnhandledException -= Write;
    }

    private void Keep(LogLevel level, string line)
    {
        lock (gate)
        {
            // Makes room before adding, so the 501st line pushes out the first.
            if (lines.Count == MostLines)
            {
                lines.Dequeue();
            }

            lines.Enqueue($"{DateTime.UtcNow:HH:mm:ss} {level}: {line}");
        }
    }

    private void Write(object sender, UnhandledExceptionEventArgs error)
    {
        Directory.CreateDirectory(Path.GetDirectoryName(path)!);
        File.WriteAllLines(path, LastLines.Append(error.ExceptionObject.ToString()!));
    }
}
