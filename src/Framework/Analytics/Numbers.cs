namespace Vex.Numbers;

/// <summary>The game's one way to the analytics services. None is connected yet, so what is sent only reaches the log.</summary>
public static class Numbers
{
    public static void SendUserProperty(string key, string value) =>
        Log.Info($"[Analytics] : Send user property - {key} - {value}");
}
