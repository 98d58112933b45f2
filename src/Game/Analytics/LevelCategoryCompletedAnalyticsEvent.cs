namespace Lexora.Analytics;

/// <summary>A category was found.</summary>
public sealed class LevelCategoryCompletedAnalyticsEvent;
