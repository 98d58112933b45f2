namespace Lexora.Analytics;

/// <summary>What analytics learns of a start of the game.</summary>
/// <param name="loadingTime">Seconds since the start.</param>
public sealed record AppLaunchSuccessEventData(bool isFirstLaunch, float loadingTime);
