using EngineLog = Lexora.Engine.Log;

namespace OrreryGames.Utils;

/// <summary>Writes log lines that start with the type of the calling object.</summary>
public static class DebugExtensions
{
    public static void Log(this object obj, string message) => EngineLog.Info($"<{obj.GetType().FullName}> {message}");

    public static void LogError(this object obj, string message) =>
        EngineLog.Error($"<{obj.GetType().FullName}> {message}");
}
