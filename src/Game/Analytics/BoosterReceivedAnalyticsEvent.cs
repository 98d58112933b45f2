namespace Lexora.Analytics;

/// <summary>The player has received hints.</summary>
public sealed class BoosterReceivedAnalyticsEvent;
