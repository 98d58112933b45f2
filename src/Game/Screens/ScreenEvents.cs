namespace Lexora.Observer;

/// <summary>Requests a transition to another main screen.</summary>
public record struct ScreenTransitionEvent(ScreenType screen, bool playAnimation);

/// <summary>The main screen has changed.</summary>
public record struct ScreenTransitionCompletedEvent(ScreenType screen);

/// <summary>The player has clicked the home button in a level.</summary>
public record struct HomeButtonClickedEvent;

/// <summary>The player has selected another language, and its levels have been loaded.</summary>
public record struct LanguageChangedEvent(string languageCode, string previousLanguageCode);

/// <summary>The load state of an event's downloadable art has changed.</summary>
public record struct DLCArtReadyChangedEvent(
    string eventID,
    DLCEventType eventType,
    DLCArtLoadState loadState,
    bool isReady,
    string atlasCatalogKey
);
