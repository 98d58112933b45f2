namespace Lexora.Analytics;

/// <param name="loadingTime">Seconds since the start.</param>
public sealed record AppLaunchInitiatedEventData(bool isFirstLaunch, float loadingTime);

/// <summary>The game has begun to load.</summary>
public sealed class AppLaunchInitiatedAnalyticsEvent()
    : AnalyticsEvent<AppLaunchInitiatedEventData>(data =>
        new() { { "is_first_launch", data.isFirstLaunch }, { "loading_time", data.loadingTime } }
    );

/// <param name="selectTime">Seconds that the player took.</param>
public sealed record AppLaunchUserPermissionAnalyticsEventData(bool isFirstLaunch, float selectTime);

/// <summary>The player has answered who may measure.</summary>
public sealed class AppLaunchUserPermissionAnalyticsEvent()
    : AnalyticsEvent<AppLaunchUserPermissionAnalyticsEventData>(data =>
        CreatePromptParameters(data.isFirstLaunch, data.selectTime)
    )
{
    /// <summary>What is told of every question at the start: how long the player took, not what the answer was.</summary>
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

/// <summary>The player has answered whether the game may send notices.</summary>
public sealed class AppLaunchNotificationPermissionAnalyticsEvent()
    : AnalyticsEvent<AppLaunchNotificationPermissionAnalyticsEventData>(data =>
        AppLaunchUserPermissionAnalyticsEvent.CreatePromptParameters(data.isFirstLaunch, data.selectTime)
    );

public sealed record AppLaunchLanguageSelectedEventData(bool isFirstLaunch, float selectTime);

/// <summary>The player has chosen the first language.</summary>
public sealed class AppLaunchLanguageSelectedAnalyticsEvent()
    : AnalyticsEvent<AppLaunchLanguageSelectedEventData>(data =>
        AppLaunchUserPermissionAnalyticsEvent.CreatePromptParameters(data.isFirstLaunch, data.selectTime)
    );

public sealed record AppLaunchLoginSuccessEventData(float loadingTime, bool isFirstLaunch);

/// <summary>The backend knows the player.</summary>
public sealed class AppLaunchLoginSuccessAnalyticsEvent()
    : AnalyticsEvent<AppLaunchLoginSuccessEventData>(data =>
        new() { { "loading_time", data.loadingTime }, { "is_first_launch", data.isFirstLaunch } }
    );

/// <param name="time">When the game was started.</param>
public sealed record AppLaunchSuccessEventData(bool isFirstLaunch, float loadingTime, DateTime time);

/// <summary>The player has come from the start of the game to its first screen.</summary>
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

/// <summary>The player has come back so many times.</summary>
public sealed class AppLaunchNAnalyticsEvent()
    : MilestoneAnalyticsEvent("Session count {0} is not in configs list {1}", static config => config.appLaunchN);

/// <param name="configSource">Why they were loaded.</param>
/// <param name="loadingTime">Seconds.</param>
public sealed record ConfigLoadedEventData(
    string configSource,
    float loadingTime,
    bool isFirstLaunch,
    string levelsUrl
);

/// <summary>Settings or levels are there.</summary>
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

/// <summary>The player belongs to another group now.</summary>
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

/// <summary>A service has failed to start.</summary>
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
