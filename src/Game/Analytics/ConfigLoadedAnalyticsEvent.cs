namespace Lexora.Analytics;

/// <summary>Settings or levels are there.</summary>
public sealed class ConfigLoadedAnalyticsEvent;
