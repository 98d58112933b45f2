namespace Lexora.Analytics;

/// <summary>What analytics learns of a used hint: the level in which it was used.</summary>
public sealed record BoosterUsedEventData(
    string boosterType, string level, string levelId, string levelType, string? levelDifficulty, string gridSize);
