namespace Lexora.DailyChallenge;

/// <summary>The player's progress in the daily challenge.</summary>
public sealed class DailyChallengeSaveData
{
    public List<CompletedChallengeSaveEntry> completedChallenges = [];
    public List<CollectedMonthlySaveEntry> collectedTrophies = [];
    public ActiveChallengeSaveEntry? activeChallenge;
    public int CurrentLevelIndex;
    public bool IsFTUECompleted;
    public bool IsSplashShown;

    public bool IsCompleted(int year, int month, int day) =>
        completedChallenges.Exists(entry => (entry.year, entry.month, entry.day) == (year, month, day));

    public void MarkCompleted(int year, int month, int day)
    {
        if (!IsCompleted(year, month, day))
        {
            completedChallenges.Add(
                new()
                {
                    year = year,
                    month = month,
                    day = day,
                }
            );
        }
    }

    public bool IsTrophyCollected(int year, int month) =>
        collectedTrophies.Exists(entry => (entry.year, entry.month) == (year, month));

    public void MarkTrophyCollected(int year, int month)
    {
        if (!IsTrophyCollected(year, month))
        {
            collectedTrophies.Add(new() { year = year, month = month });
        }
    }

    public bool Merge(DailyChallengeSaveData? other)
    {
        if (other == null)
        {
            return false;
        }

        var changed =
            FieldMerge.AddMissing(completedChallenges, other.completedChallenges)
            | FieldMerge.AddMissing(collectedTrophies, other.collectedTrophies);
        if (other.activeChallenge is { } active && active.IsStartedAfter(activeChallenge))
        {
            activeChallenge = active;
            changed = true;
        }

        // Clear the started day if it is completed in the merged data. It may have been completed on either device.
        if (activeChallenge is { } started && IsCompleted(started.year, started.month, started.day))
        {
            activeChallenge = null;
            changed = true;
        }

        CurrentLevelIndex = Math.Max(CurrentLevelIndex, other.CurrentLevelIndex);
        IsSplashShown |= other.IsSplashShown;
        IsFTUECompleted |= other.IsFTUECompleted;
        return changed;
    }
}
