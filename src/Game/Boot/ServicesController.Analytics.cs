/*
 * Turns the progress of the start into analytics events and user properties. Events for launch,
 * consent, sign-in and remote settings each carry whether this is the first launch, along with a
 * time. Statistics about the player go through UpdateGameStatistics, which may be called early and
 * repeatedly: it does its work in the first call that finds both the timer and the cloud save
 * loaded. Its steps read and change the player's save, so their order matters.
 */
using static Vex.Numbers.Numbers;

namespace Vex.Services;

/// <content>Analytics about the start of the game, and the user properties that are sent once per start.</content>
public sealed partial class ServicesController
{
    /// <summary>
    /// Stores the experiment group, 1 to 100. A missing entry reads as 0, which means that no group
    /// has been drawn yet.
    /// </summary>
    private const string EXPERIMENT_SEGMENT_PREF_KEY = "experiment_segment";

    /// <summary>
    /// Guards UpdateGameStatistics. Without it, a second call in the same run would count another
    /// session.
    /// </summary>
    private bool isUserPropertiesUpdated;

    private static PlayerSave Save => PlayerSave.Instance;

    /// <summary>
    /// The invariant culture keeps digits, separators and calendar the same whatever the language
    /// of the device.
    /// </summary>
    private static void SendTime(string key, DateTime time, string format) =>
        SendUserProperty(key, time.ToString(format, CultureInfo.InvariantCulture));

    private void SendAppLaunchInitiatedAnalyticsEvent()
    {
        LogCall();
        AppLaunchInitiatedTimestampUtc = Clock.UtcNow;
        // Built ahead of the callback, so that the event and the log line below report the same
        // time.
        var data = new AppLaunchInitiatedEventData(IsFirstLaunch, (float)Clock.Real);
        AnalyticsHelpers.Send<AppLaunchInitiatedAnalyticsEvent, AppLaunchInitiatedEventData>(() => data);
        LogInfo(
            $"App launch initiated analytics event sent - isFirstLaunch: {data.isFirstLaunch}, loadingTime: {data.loadingTime}"
        );
    }

    /// <summary>
    /// Sends the property for every name that isn't empty, but the event only for a change. With A
    /// saved, A sends just the property, while B also sends an event from A to B and is then saved.
    /// </summary>
    private static void UpdatePlayerSegment(string? segmentName)
    {
        LogInfo($"UpdatePlayerSegment() called - segmentName: {segmentName}");
        if (string.IsNullOrEmpty(segmentName))
        {
            LogService.LogError($"{LOG_TAG} UpdatePlayerSegment() called - segmentName is null or empty");
            return;
        }

        SendUserProperty(UserPropertyKeys.USER_SEGMENT, segmentName);
        if (Save.SegmentName == segmentName)
        {
            LogInfo($"UpdatePlayerSegment() called - segmentName is already saved: {segmentName}");
            return;
        }

        // Has to come before the assignment below, because the event needs the old segment.
        SendUserSegmentAnalyticsEvent(Save.SegmentName, segmentName);
        Save.SegmentName = segmentName;
        LogInfo("Player segment updated successfully");
    }

    private static void SendUserSegmentAnalyticsEvent(string segmentBefore, string segmentAfter)
    {
        LogInfo(
            $"SendUserSegmentAnalyticsEvent() called - segmentBefore: {segmentBefore}, segmentAfter: {segmentAfter}"
        );
        AnalyticsHelpers.Send<UserSegmentAnalyticsEvent, UserSegmentAnalyticsEventData>(() =>
            new(segmentBefore, segmentAfter, (float)Clock.Real, GameVersion.Current)
        );
        var change = $"{segmentBefore} -> {segmentAfter}";
        // Crash reports get the change, such as "A -> B", rather than the new segment alone.
        // Without a crash reporter this step is skipped.
        LogService.CrashReporter?.SetCustomKey(UserPropertyKeys.USER_SEGMENT, change);
        LogInfo($"Firebase Crashlytics set user segment: {change}");
    }

    private static void SendConsentGivenAnalyticsEvent()
    {
        var consent = UCConsentService.Instance;
        // A consent restored from storage involved no choice in this launch, so there would be no
        // selection time to report.
        if (!consent.WasConsentBannerShownThisLaunch())
        {
            Log.Info(
                $"{CONSENT_LOG_TAG} app_launch_user_permission SKIPPED - consent restored from storage, no banner this launch"
            );
            return;
        }

        var data = new AppLaunchUserPermissionAnalyticsEventData(IsFirstLaunch, (float)consent.ConsentPhaseSeconds);
        AnalyticsHelpers.Send<AppLaunchUserPermissionAnalyticsEvent, AppLaunchUserPermissionAnalyticsEventData>(() =>
            data
        );
        Log.Info(
            string.Create(
                CultureInfo.InvariantCulture,
                $"{CONSENT_LOG_TAG} app_launch_user_permission SENT - selectTime: {data.selectTime:F2}s, isFirstLaunch: {data.isFirstLaunch}"
            )
        );
    }

    /// <summary>
    /// Assigns the installation permanently to one of 100 groups, which are used to select players for experiments.
    /// </summary>
    private static void SendExperimentProperties()
    {
        LogCall();
        var segment = KeyValueStore.Current.GetInt(EXPERIMENT_SEGMENT_PREF_KEY, 0);
        // Any number below 1 counts as not assigned, so the group is drawn once and read back at
        // later starts.
        if (segment < 1)
        {
            // The upper bound is exclusive, so the result lies between 1 and 100.
            segment = Random.Shared.Next(1, 101);
            KeyValueStore.Current.Set(EXPERIMENT_SEGMENT_PREF_KEY, segment);
            // Written out at once: if the number were lost, the next start would draw a different
            // group.
            KeyValueStore.Current.Flush();
        }

        SendUserProperty(UserPropertyKeys.ExperimentSegment, segment);
        // Firebase also gets the group directly, as text, after its collecting has been switched
        // on.
        var firebase = AnalyticsController.Instance.Platforms.Firebase;
        firebase.IsCollecting = true;
        firebase.SetUserProperty(UserPropertyKeys.ExperimentSegment, $"{segment}");
        LogInfo($"Experiment properties sent - segment: {segment}");
    }

    private static void SendLoginSuccessAnalyticsEvent()
    {
        LogCall();
        // Taken before the callback, so that it remains the time of the sign-in even if the event
        // is built later.
        var loadingTime = (float)Clock.Real;
        AnalyticsHelpers.Send<AppLaunchLoginSuccessAnalyticsEvent, AppLaunchLoginSuccessEventData>(() =>
            new(loadingTime, IsFirstLaunch)
        );
        LogInfo($"Login success analytics event sent - loadingTime: {loadingTime}");
    }

    private static void SendRemoteConfigLoadedAnalyticsEvent()
    {
        LogCall();
        var loadingTime = (float)Clock.Real;
        AnalyticsHelpers.Send<ConfigLoadedAnalyticsEvent, ConfigLoadedEventData>(() =>
            new("app_launch", loadingTime, IsFirstLaunch, "")
        );
        LogInfo($"Remote config loaded analytics event sent - loadingTime: {loadingTime}");
    }

    /// <summary>Does nothing, because the content host doesn't provide experiments.</summary>
    private static void UpdateExperimentUserProperty()
    {
        LogCall();
        LogInfo("Experiment key is empty - skipping");
    }

    /// <summary>
    /// Judges the current level by the encryption flag of its first sequence, so the level must
    /// have at least one. Without a current level, no property is sent.
    /// </summary>
    private static async Task UpdateHasNewLevelsConfigurationProperty()
    {
        if (await LevelsRepositoryService.Instance.GetCurrentLevelAsync() is { } level)
        {
            var isNew = level.GetSequences()[0].useEncryption;
            SendUserProperty(UserPropertyKeys.HAS_NEW_LEVELS_CONFIGURATION, isNew);
            LogInfo($"Has new levels configuration: {isNew}");
        }
    }

    /// <summary>
    /// Sends the player's statistics once, as soon as the current time is known and the cloud save is loaded.
    /// </summary>
    private void UpdateGameStatistics()
    {
        if (isUserPropertiesUpdated)
        {
            LogInfo("User properties already updated - skipping game statistics update");
            return;
        }

        if (!LoadedServices.HasFlag(LoadedServices.Timer))
        {
            LogInfo("Timer service not initialized - skipping game statistics update");
            return;
        }

        if (!LoadedServices.HasFlag(LoadedServices.CloudSave))
        {
            LogInfo("Cloud save not initialized - skipping game statistics update");
            return;
        }

        // Set only after the checks above, so that a call that came too early leaves the work to a
        // later one.
        isUserPropertiesUpdated = true;
        var startTime = TimerService.Instance.StartTime;
        LogInfo($"UpdateGameStatistics() called with time : {startTime}");
        UpdateSessionProperties();
        // Must run before UpdateLifetimeProperties, which subtracts the install time. On a first
        // run that would still be DateTime.MinValue and give a lifetime of hundreds of thousands
        // of days.
        UpdateInstallProperties(startTime);
        UpdateDailyProperties(startTime);
        UpdateLifetimeProperties(startTime);
        UpdateTotalMemoryProperties();
        AdsManager.SendNoAdsBalanceUserProperty();
        AdGraceAnalytics.SyncUserProperties();
        LogInfo("Game statistics updated");
    }

    private static void UpdateSessionProperties()
    {
        LogCall();
        LogInfo($"Current session count: {Save.SessionCount}");
        // Sent before it is raised: with 4 in the save, this run sends 4 and stores 5.
        SendUserProperty(UserPropertyKeys.SessionCount, Save.SessionCount);
        Save.SessionCount++;
        LogInfo($"Session count incremented to: {Save.SessionCount}");
        LogInfo("Session properties updated");
    }

    private static void UpdateInstallProperties(DateTime startTime)
    {
        LogCall();
        // DateTime.MinValue marks an install time that was never set. In that case the properties
        // below are sent whatever the consent.
        if (Save.InstallTime == DateTime.MinValue)
        {
            LogInfo($"Setting install time: {startTime}");
            Save.InstallTime = startTime;
        }
        else if (UCConsentService.Instance.Platform.IsAllowed(AnalyticsService.Amplitude))
        {
            LogInfo("Install properties already set - skipping");
            return;
        }

        // Without consent, set these properties again at every start. They stay on the device unless the player
        // consents in this run.
        SendTime(UserPropertyKeys.InstallTime, Save.InstallTime, AnalyticsController.DATETIME_FORMAT);
        SendTime(UserPropertyKeys.InstallDate, Save.InstallTime, AnalyticsController.DATE_FORMAT);
        SendUserPreferencesProperties();
        LogInfo("Install properties updated");
    }

    /// <summary>
    /// UpdateInstallProperties calls this last, so its early return skips the preferences too.
    /// </summary>
    private static void SendUserPreferencesProperties()
    {
        LogCall();
        LogInfo($"Sound: {Save.SoundEnabled}, Music: {Save.MusicEnabled}, Haptic: {Save.HapticEnabled}");
        SendUserProperty(UserPropertyKeys.IsSoundOn, Save.SoundEnabled);
        SendUserProperty(UserPropertyKeys.IsMusicOn, Save.MusicEnabled);
        SendUserProperty(UserPropertyKeys.IsHapticOn, Save.HapticEnabled);
        LogInfo("User preferences properties sent");
    }

    private static void UpdateDailyProperties(DateTime startTime)
    {
        LogCall();
        var lastPlayed = Save.LastPlayedDate;
        LogInfo($"Last played: {lastPlayed}, Current: {startTime}");
        // Compares calendar dates, not hours: 23:50 followed by 00:10 is a new day, 08:00 followed
        // by 22:00 is not. A break of five days adds only one, so the number counts days of play.
        // The first run has no earlier date and adds nothing.
        if (lastPlayed != DateTime.MinValue && lastPlayed.Date != startTime.Date)
        {
            LogInfo($"New day detected - incrementing game days from {Save.GameDays}");
            // Like the session count, the old value is sent: with 3 in the save, 3 goes out and 4
            // is stored.
            SendUserProperty(UserPropertyKeys.GameDays, Save.GameDays);
            Save.GameDays++;
            LogInfo($"Game days incremented to: {Save.GameDays}");
        }

        // Hands on the earlier date before the next line overwrites it in the save.
        TimerService.Instance.PreviousLastPlayedDate = lastPlayed;
        Save.LastPlayedDate = startTime;
        SendTime(UserPropertyKeys.LastLoginTime, startTime, AnalyticsController.DATETIME_FORMAT);
        SendTime(UserPropertyKeys.LastLoginDate, startTime, AnalyticsController.DATE_FORMAT);
        LogInfo("Daily properties updated");
    }

    private static void UpdateLifetimeProperties(DateTime startTime)
    {
        LogCall();
        // Counts whole days since the install and drops the rest: 47 hours give 1. On the first
        // run the install time equals the start time, which gives 0.
        var days = (startTime - Save.InstallTime).Days;
        SendUserProperty(UserPropertyKeys.Lifetime, days);
        LogInfo($"Player lifetime: {days} days");
        LogInfo("Lifetime properties updated");
    }

    private static void UpdateTotalMemoryProperties()
    {
        LogCall();
        SendUserProperty(UserPropertyKeys.TOTAL_MEMORY, SkyloomRuntime.SystemMemory);
        LogInfo($"Total memory: {SkyloomRuntime.SystemMemory}");
        LogInfo("Total memory properties updated");
    }
}
