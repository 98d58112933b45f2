namespace Lexora.SeasonEvent;

/// <summary>The player's progress in one launch of a season event.</summary>
public sealed class SeasonEventSaveData
{
    public string boundEventId = "";
    public string boundStartDateUtc = "";
    public int completedLevels;
    public int currentLevelIndex;
    public List<int> claimedMilestoneLevels = [];

    /// <summary>The gifts of this launch as the settings wrote them, which later know only the next one's.</summary>
    public string gifts = "";

    public bool finalClaimed;
    public bool unlockShown;
    public bool tutorialDone;
    public bool startedLogged;
    public bool downloadedLogged;
    public bool widgetOpened;
    public bool failedAcknowledged;

    /// <summary>Of two launches only the later one counts; two copies of one launch join.</summary>
    public bool Merge(SeasonEventSaveData? other)
    {
        if (other == null)
        {
            return false;
        }

        if (!IsSameLaunch(other))
        {
            if (string.CompareOrdinal(other.boundStartDateUtc, boundStartDateUtc) <= 0)
            {
                return false;
            }

            FieldMerge.Reset(this);
        }
        return FieldMerge.Unite(claimedMilestoneLevels, other.claimedMilestoneLevels)
            | FieldMerge.Join(this, other, nameof(claimedMilestoneLevels));
    }

    public bool IsSameLaunch(SeasonEventSaveData other) =>
        boundEventId == other.boundEventId && boundStartDateUtc == other.boundStartDateUtc;
}
