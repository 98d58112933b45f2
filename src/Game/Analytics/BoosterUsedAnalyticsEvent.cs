namespace Lexora.Analytics;

/// <summary>The player has used a hint.</summary>
public sealed class BoosterUsedAnalyticsEvent;
