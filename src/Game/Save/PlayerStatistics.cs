namespace Lexora.Configs;

/// <summary>What the player has done since the first day.</summary>
public sealed class PlayerStatistics
{
    public int hintUsed;
    public int sessionCount;
    public int winStreak;
    public int totalAttempts;
    public int totalLevelCompleted;
    public List<int> winStreaksThreshold = [];

    public PlayerStatistics Merge(PlayerStatistics? other) => FieldMerge.Into(this, other);
}
