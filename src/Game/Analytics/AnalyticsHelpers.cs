namespace Lexora.Analytics;

/// <summary>Sends the game's analytics events. Whatever goes wrong with one, the game goes on.</summary>
public static class AnalyticsHelpers
{
    /// <param name="dataFactory">Called only when the event is known.</param>
    public static void Send<TEvent, TData>(Func<TData> dataFactory)
        where TEvent : AnalyticsEvent<TData>, new() =>
        LogService.Try(() =>
        {
            if (AnalyticsController.Instance.GetEvent<TEvent>() is { } known)
            {
                known.Raise(dataFactory());
            }
            else
            {
                Log.Warning($"[Analytics] Could not find analytics event of type {typeof(TEvent).Name}");
            }
        });

    public static void SendScreenShownAnalyticsEvent(TransitionScreenType transitionScreenType, string reason) =>
        Send<ScreenShownAnalyticsEvent, ScreenShownEventData>(() =>
            new(transitionScreenType.ToAnalyticsString(), reason)
        );

    public static void SendSessionStateChangedAnalyticsEvent(SessionState sessionState) =>
        Send<SessionStateChangedAnalyticsEvent, SessionStateChangedEventData>(() =>
            new(sessionState.ToAnalyticsString())
        );
}
