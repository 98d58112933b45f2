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

    private int Played => totalAttempts + totalLevelCompleted;

    /// <summary>A row of wins breaks, so the longer one may be long over: it comes from the copy in which more was played.</summary>
    public PlayerStatistics Merge(PlayerStatistics? other)
    {
        winStreak = other?.Played > Played ? other.winStreak : winStreak;
        return FieldMerge.Merge(this, other, nameof(winStreak));
    }
}
