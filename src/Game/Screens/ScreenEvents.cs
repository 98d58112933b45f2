namespace Lexora.Observer;

/// <summary>A switch of the main screen is asked for.</summary>
public record struct ScreenTransitionEvent(ScreenType screen, bool playAnimation);

/// <summary>The main screen has switched.</summary>
public record struct ScreenTransitionCompletedEvent(ScreenType screen);

/// <summary>The player leaves the level for the lobby.</summary>
public record struct HomeButtonClickedEvent;

/// <summary>The player has switched the language of the game.</summary>
public record struct LanguageChangedEvent(string languageCode, string previousLanguageCode);

/// <summary>The downloaded art of an event has become ready or is no longer so.</summary>
public record struct DLCArtReadyChangedEvent(
    string eventID,
    DLCEventType eventType,
    DLCArtLoadState loadState,
    bool isReady,
    string atlasCatalogKey
);
