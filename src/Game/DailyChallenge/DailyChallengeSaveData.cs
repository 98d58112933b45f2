namespace Lexora.DailyChallenge;

/// <summary>The days and months of the daily challenge that the player has won.</summary>
public sealed class DailyChallengeSaveData
{
    public List<CompletedChallengeSaveEntry> completedChallenges = [];
    public List<CollectedMonthlySaveEntry> collectedTrophies = [];
    public ActiveChallengeSaveEntry? activeChallenge;
    public int CurrentLevelIndex;
    public bool IsFTUECompleted;
    public bool IsSplashShown;

    public bool Merge(DailyChallengeSaveData? other)
    {
        if (other == null)
        {
            return false;
        }

        var changed = FieldMerge.Unite(completedChallenges, other.completedChallenges)
            | FieldMerge.Unite(collectedTrophies, other.collectedTrophies);
        if (other.activeChallenge is { } active && !active.IsOfDay(activeChallenge))
        {
            activeChallenge = active;
            changed = true;
        }
        CurrentLevelIndex = Math.Max(CurrentLevelIndex, other.CurrentLevelIndex);
        IsSplashShown |= other.IsSplashShown;
        IsFTUECompleted |= other.IsFTUECompleted;
        return changed;
    }
}
