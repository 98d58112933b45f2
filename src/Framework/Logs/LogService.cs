using EngineLog = Lexora.Engine.Log;

namespace Vex.Logs;

/// <summary>
/// The log for messages that matter in crash reports. Every message is sent to the crash reporter, and also to the
/// engine's log while <see cref="Enabled"/> is true. Thread-safe. Never log keys, tokens or saves.
/// </summary>
public sealed class LogService : SceneSingleton<LogService>, IService
{
    public event Action? OnInitialized;

    /// <summary>Never raised, because the initialization always succeeds.</summary>
    public event Action? OnFailedToInitialize
    {
        add { }
        remove { }
    }

    public static new bool Enabled { get; set; } = true;

    /// <summary>
    /// Receives all messages, even while <see cref="Enabled"/> is false. Set this before anything else when the game
    /// starts.
    /// </summary>
    public static ICrashReporter? CrashReporter { get; set; }

    public static void Log(string message)
    {
        CrashReporter?.Log(message);
        if (Enabled)
        {
            EngineLog.Info(message);
        }
    }

    public static void LogWarning(string message)
    {
        CrashReporter?.Log(message);
        if (Enabled)
        {
            EngineLog.Warning(message);
        }
    }

    public static void LogError(string message)
    {
        CrashReporter?.RecordException(new Exception(message));
        if (Enabled)
        {
            EngineLog.Error(message);
        }
    }

    public static void LogException(Exception exception)
    {
        CrashReporter?.RecordException(exception);
        if (Enabled)
        {
            EngineLog.Exception(exception);
        }
    }

    /// <summary>Calls an action and logs its exception, if any. Returns whether the action succeeded.</summary>
    public static bool Try(Action action)
    {
        try
        {
            action();
            return true;
        }
        catch (Exception exception)
        {
            LogException(exception);
            return false;
        }
    }

    public void Initialize() => OnInitialized?.Invoke();
}
