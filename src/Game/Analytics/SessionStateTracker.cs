/*
 * Turns the stage's pause signals into background and foreground events for analytics.
 * OnApplicationPause decides with two flags whether a change counts, and ReportState logs it and
 * sends it. The flags pair each resume with the pause before it, so a foreground event is only
 * sent after a reported background event.
 */
namespace Lexora.Analytics;

/// <summary>State of the game: hidden (background) or visible (foreground).</summary>
public enum SessionState
{
    Background,
    Foreground,
}

public static class SessionStateExtensions
{
    public const string BACKGROUND = "background";
    public const string FOREGROUND = "foreground";

    public static string ToAnalyticsString(this SessionState state) =>
        state switch
        {
            SessionState.Background => BACKGROUND,
            SessionState.Foreground => FOREGROUND,
            _ => $"{state}".ToLowerInvariant(),
        };
}

public sealed record SessionStateChangedEventData(string sessionState);

/// <summary>The game was hidden or shown again.</summary>
public sealed class SessionStateChangedAnalyticsEvent()
    : AnalyticsEvent<SessionStateChangedEventData>(data => new() { { "session_state", data.sessionState } });

/// <summary>
/// Reports to analytics when the game is hidden and shown again. Pauses that start during a full-screen ad or a
/// purchase are ignored.
/// </summary>
public sealed class SessionStateTracker : SceneSingleton<SessionStateTracker>
{
    /// <summary>
    /// True from a reported pause until the matching resume.
    /// </summary>
    private bool _isInBackground;
    /// <summary>
    /// Remembers that the last pause was ignored, so that its resume is ignored too.
    /// </summary>
    private bool _pausedWhileSuppressed;

    protected override void OnEnabled() =>
        Subscribe(OnApplicationPause, on => Object.Stage!.PauseChanged += on, off => Object.Stage!.PauseChanged -= off);

    private void OnApplicationPause(bool isHidden)
    {
        // Changes during loading leave both flags alone. If the game is hidden while loading and
        // shown afterwards, the resume finds neither flag set and reports nothing.
        if (!SplashScreenManager.LoadingComplete)
        {
            return;
        }

        if (isHidden)
        {
            // Checked when the pause starts and stored, because the ad or purchase may be over by
            // the time the game resumes.
            _pausedWhileSuppressed = AdsManager.Instance.IsFullscreenAdShowing || IAPService.IsPurchaseInProgress;
            if (_pausedWhileSuppressed)
            {
                Log.Info("[SessionStateTracker] Pause ignored — ad/purchase in progress.");
                return;
            }

            _isInBackground = true;
            ReportState(SessionState.Background);
        }
        else if (_pausedWhileSuppressed)
        {
            _pausedWhileSuppressed = false;
            Log.Info("[SessionStateTracker] Resume ignored — paired with ad/purchase pause.");
        }
        else if (_isInBackground)
        {
            _isInBackground = false;
            ReportState(SessionState.Foreground);
        }
    }

    private static void ReportState(SessionState state)
    {
        Log.Info($"[SessionStateTracker] session_state → {state.ToAnalyticsString()}");
        AnalyticsHelpers.SendSessionStateChangedAnalyticsEvent(state);
    }
}
