namespace Lexora.Analytics;

/// <summary>What analytics learns of loaded settings or levels: why they were loaded, and how long that took.</summary>
/// <param name="loadingTime">In seconds.</param>
public sealed record ConfigLoadedEventData(string configSource, float loadingTime, bool isFirstLaunch, string levelsUrl);
