namespace Lexora.Analytics;

/// <param name="loadingTime">Seconds since the start of the process.</param>
public sealed record AppLaunchInitiatedEventData(bool isFirstLaunch, float loadingTime);

/// <summary>The game started loading.</summary>
public sealed class AppLaunchInitiatedAnalyticsEvent()
    : AnalyticsEvent<AppLaunchInitiatedEventData>(data =>
        new() { { "is_first_launch", data.isFirstLaunch }, { "loading_time", data.loadingTime } }
    );

/// <param name="selectTime">
/// Seconds from the start of the consent check until the player's answer was processed.
/// </param>
public sealed record AppLaunchUserPermissionAnalyticsEventData(bool isFirstLaunch, float selectTime);

/// <summary>The player answered the consent popup.</summary>
public sealed class AppLaunchUserPermissionAnalyticsEvent()
    : AnalyticsEvent<AppLaunchUserPermissionAnalyticsEventData>(data =>
        CreatePromptParameters(data.isFirstLaunch, data.selectTime)
    )
{
    /// <summary>
    /// Returns the parameters for an event about a prompt at startup. They include the time that the player took to
    /// answer, but not the answer.
    /// </summary>
    internal static EventParameters CreatePromptParameters(bool isFirstLaunch, float selectTime) =>
        new() { { "is_first_launch", isFirstLaunch }, { "select_time", selectTime } };
}

public sealed record AppLaunchATTPermissionAnalyticsEventData(bool isFirstLaunch, float selectTime, bool hasPermission);

/// <summary>The player answered the app-tracking prompt.</summary>
[Unused]
public sealed class AppLaunchATTPermissionAnalyticsEvent()
    : AnalyticsEvent<AppLaunchATTPermissionAnalyticsEventData>(data =>
        AppLaunchUserPermissionAnalyticsEvent.CreatePromptParameters(data.isFirstLaunch, data.selectTime)
    );

public sealed record AppLaunchNotificationPermissionAnalyticsEventData(
    bool isFirstLaunch,
    float selectTime,
    bool hasPermission
);

/// <summary>The player answered the notification prompt.</summary>
public sealed class AppLaunchNotificationPermissionAnalyticsEvent()
    : AnalyticsEvent<AppLaunchNotificationPermissionAnalyticsEventData>(data =>
        AppLaunchUserPermissionAnalyticsEvent.CreatePromptParameters(data.isFirstLaunch, data.selectTime)
    );

public sealed record AppLaunchLanguageSelectedEventData(bool isFirstLaunch, float selectTime);

/// <summary>The player chose a language for the first time, at startup.</summary>
public sealed class AppLaunchLanguageSelectedAnalyticsEvent()
    : AnalyticsEvent<AppLaunchLanguageSelectedEventData>(data =>
        AppLaunchUserPermissionAnalyticsEvent.CreatePromptParameters(data.isFirstLaunch, data.selectTime)
    );

public sealed record AppLaunchLoginSuccessEventData(float loadingTime, bool isFirstLaunch);

/// <summary>The player was signed in.</summary>
public sealed class AppLaunchLoginSuccessAnalyticsEvent()
    : AnalyticsEvent<AppLaunchLoginSuccessEventData>(data =>
        new() { { "loading_time", data.loadingTime }, { "is_first_launch", data.isFirstLaunch } }
    );

/// <param name="time">When the game was started.</param>
public sealed record AppLaunchSuccessEventData(bool isFirstLaunch, float loadingTime, DateTime time);

/// <summary>The first screen was shown.</summary>
public sealed class AppLaunchSuccessAnalyticsEvent()
    : AnalyticsEvent<AppLaunchSuccessEventData>(data =>
        new()
        {
            { "is_first_launch", data.isFirstLaunch },
            { "loading_time", data.loadingTime },
            { "time", data.time.ToString("dd-MM-yyyy HH:mm:ss", CultureInfo.InvariantCulture) },
        }
    )
{
    protected override void OnSent(AppLaunchSuccessEventData data) =>
        AnalyticsHelpers.Send<AppLaunchNAnalyticsEvent, int>(static () => PlayerSave.Instance.SessionCount);
}

/// <summary>The player has started the game a certain number of times.</summary>
public sealed class AppLaunchNAnalyticsEvent()
    : MilestoneAnalyticsEvent("Session count {0} is not in configs list {1}", static config => config.appLaunchN);

/// <param name="configSource">Reason for loading the settings.</param>
/// <param name="loadingTime">Seconds since the start of the process, or since the levels started loading.</param>
public sealed record ConfigLoadedEventData(
    string configSource,
    float loadingTime,
    bool isFirstLaunch,
    string levelsUrl
);

/// <summary>The remote settings or the levels were loaded.</summary>
public sealed class ConfigLoadedAnalyticsEvent()
    : AnalyticsEvent<ConfigLoadedEventData>(data =>
        new()
        {
            { "config_source", data.configSource },
            { "loading_time", data.loadingTime },
            { "is_first_launch", data.isFirstLaunch },
            { "level_url", data.levelsUrl },
        }
    );

public sealed record UserSegmentAnalyticsEventData(
    string segmentBefore,
    string segmentAfter,
    float loadingTime,
    string clientVersion
);

/// <summary>The player's segment changed.</summary>
public sealed class UserSegmentAnalyticsEvent()
    : AnalyticsEvent<UserSegmentAnalyticsEventData>(data =>
        new()
        {
            { "segment_before", data.segmentBefore },
            { "segment_after", data.segmentAfter },
            { "loading_time", data.loadingTime },
            { "client_version", data.clientVersion },
        }
    );

public sealed record ErrorMessageSentEventData(string errorMessage, int errorCode, string errorType);

/// <summary>A service failed to start.</summary>
public sealed class ErrorMessageSentAnalyticsEvent()
    : AnalyticsEvent<ErrorMessageSentEventData>(data =>
        new()
        {
            { "error_message", data.errorMessage },
            { "error_code", data.errorCode },
            { "error_type", data.errorType },
        }
    );

public sealed record AppOpenEventData(int session);

/// <summary>The game was opened.</summary>
[Unused]
public sealed class AppOpenAnalyticsEvent()
    : AnalyticsEvent<AppOpenEventData>(data => new() { { "session", data.session } });
