using EngineLog = Lexora.Engine.Log;

namespace Vex.Logs;

/// <summary>
/// The log of what matters after a fault: every message reaches the crash reporter, and the engine's log too while
/// <see cref="Enabled"/> is set. Works from any thread. Never hand it a key, a token or a save.
/// </summary>
public sealed class LogService : SceneSingleton<LogService>, IService
{
    public event Action? OnInitialized;

    /// <summary>Never comes: a log can't fail to start.</summary>
    public event Action? OnFailedToInitialize
    {
        add { }
        remove { }
    }

    public static new bool Enabled { get; set; } = true;

    /// <summary>Set as the first thing when the game starts.</summary>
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

    /// <summary>Does what must not stop anything else. A fault is logged; false then.</summary>
    public static bool Try(Action call)
    {
        try
        {
            call();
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
