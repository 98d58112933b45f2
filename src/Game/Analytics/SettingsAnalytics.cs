namespace Lexora.Analytics;

/// <param name="settingChangeSource">The popup that contains the switch.</param>
public sealed record HapticsButtonEventData(string settingChangeSource, bool hapticState);

/// <summary>Vibration was switched on or off.</summary>
public sealed class HapticsButtonAnalyticsEvent()
    : AnalyticsEvent<HapticsButtonEventData>(data =>
        new() { { "setting_change_source", data.settingChangeSource }, { "haptic_state", data.hapticState } }
    );

public sealed record MusicButtonEventData(string settingChangeSource, bool musicState);

/// <summary>Music was switched on or off.</summary>
public sealed class MusicButtonAnalyticsEvent()
    : AnalyticsEvent<MusicButtonEventData>(data =>
        new() { { "setting_change_source", data.settingChangeSource }, { "music_state", data.musicState } }
    );

public sealed record SoundButtonEventData(string settingChangeSource, bool soundState);

/// <summary>Sound effects were switched on or off.</summary>
public sealed class SoundButtonAnalyticsEvent()
    : AnalyticsEvent<SoundButtonEventData>(data =>
        new() { { "setting_change_source", data.settingChangeSource }, { "sound_state", data.soundState } }
    );

public sealed record SupportButtonEventData(string tapSource);

/// <summary>The support button was tapped.</summary>
public sealed class SupportButtonAnalyticsEvent()
    : AnalyticsEvent<SupportButtonEventData>(data => new() { { "tap_source", data.tapSource } });

public sealed record LanguageChangedEventData(string screenName, string languageBefore, string languageAfter);

/// <summary>The player changed the language.</summary>
public sealed class LanguageChangedAnalyticsEvent()
    : AnalyticsEvent<LanguageChangedEventData>(data =>
        new()
        {
            { "screen_name", data.screenName },
            { "language_before", data.languageBefore },
            { "language_after", data.languageAfter },
        }
    );
