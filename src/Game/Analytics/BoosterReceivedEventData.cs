namespace Lexora.Analytics;

/// <summary>What analytics learns of received hints: why, how many, and the level at that time.</summary>
public sealed record BoosterReceivedEventData(
    string receiveReason, int boosterAmount, string level, string levelId, string levelType, string? levelDifficulty, string gridSize, string? sourceId);
