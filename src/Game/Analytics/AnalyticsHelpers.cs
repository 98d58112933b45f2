namespace Lexora.Analytics;

/// <summary>Hands the game's analytics events on. No service is connected yet, so what is sent only reaches the log.</summary>
public static class AnalyticsHelpers
{
    public static void Send<TEvent, TData>(Func<TData> dataFactory) => Log.Info($"[Analytics] : Send {typeof(TEvent).Name} - {dataFactory()}");

    public static void SendScreenShownAnalyticsEvent(TransitionScreenType screen, string reason) =>
        Log.Info($"[Analytics] : Screen shown - {screen} {reason}");
}
