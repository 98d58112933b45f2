namespace Lexora.Analytics;

/// <summary>The player has come from the start of the game to its first screen.</summary>
public sealed class AppLaunchSuccessAnalyticsEvent;
