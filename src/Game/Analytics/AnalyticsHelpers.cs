namespace Lexora.Analytics;

/// <summary>Sends analytics events. Errors are logged and never affect the game.</summary>
public static class AnalyticsHelpers
{
    /// <param name="dataFactory">Creates the event's data. Only called if the settings contain the event.</param>
    public static void Send<TEvent, TData>(Func<TData> dataFactory)
        where TEvent : AnalyticsEvent<TData>, new() =>
        LogService.Try(() =>
        {
            if (AnalyticsController.Instance.GetEvent<TEvent>() is { } analyticsEvent)
            {
                analyticsEvent.Raise(dataFactory());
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
