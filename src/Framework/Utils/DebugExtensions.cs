using EngineLog = Lexora.Engine.Log;

namespace OrreryGames.Utils;

/// <summary>Log lines that begin with the type of the object that writes them.</summary>
public static class DebugExtensions
{
    public static void Log(this object obj, string message) => EngineLog.Info($"<{obj.GetType().FullName}> {message}");

    public static void LogError(this object obj, string message) =>
        EngineLog.Error($"<{obj.GetType().FullName}> {message}");
}
