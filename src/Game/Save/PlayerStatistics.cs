namespace Lexora.Configs;

/// <summary>The player's lifetime statistics.</summary>
public sealed class PlayerStatistics
{
    public int hintUsed;
    public int sessionCount;
    public int winStreak;
    public int totalAttempts;
    public int totalLevelCompleted;
    public List<int> winStreaksThreshold = [];

    private int LevelsPlayed => totalAttempts + totalLevelCompleted;

    /// <summary>
    /// Merges another copy into this one. The win streak comes from the copy with more played levels, because a longer
    /// streak in the other copy may already have ended.
    /// </summary>
    public PlayerStatistics Merge(PlayerStatistics? other)
    {
        winStreak = other?.LevelsPlayed > LevelsPlayed ? other.winStreak : winStreak;
        return FieldMerge.Merge(this, other, nameof(winStreak));
    }
}
