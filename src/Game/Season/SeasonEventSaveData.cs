namespace Lexora.SeasonEvent;

/// <summary>The player's progress in one launch of a season event.</summary>
public sealed class SeasonEventSaveData
{
    public string boundEventId = "";

    [SkipValidation]
    public string boundStartDateUtc = "";
    public int completedLevels;
    public int currentLevelIndex;

    [SkipValidation]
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

    /// <summary>Other launches in which levels were won. A clock that was ahead and is set right brings the one before on again.</summary>
    public List<SeasonEventSaveData> others = [];

    /// <summary>Of two launches the later one is on, and the other is set aside; two copies of one launch join.</summary>
    /// <returns>Whether the launch that is on has changed.</returns>
    public bool Merge(SeasonEventSaveData? other)
    {
        if (other == null || ReferenceEquals(this, other))
        {
            return false;
        }

        var isLater = string.CompareOrdinal(other.boundStartDateUtc, boundStartDateUtc) > 0;
        if (isLater)
        {
            SwitchToLaunch(other.boundEventId, other.boundStartDateUtc);
        }

        var hasChanged = isLater;
        foreach (var launch in other.others.Append(other))
        {
            hasChanged |= MergeLaunch(launch);
        }

        return hasChanged;
    }

    public bool IsLaunch(string eventId, string startDateUtc) =>
        (boundEventId, boundStartDateUtc) == (eventId, startDateUtc);

    /// <summary>Sets the launch aside that was on, and goes on with another one where it was left.</summary>
    public void SwitchToLaunch(string eventId, string startDateUtc)
    {
        var previous = new SeasonEventSaveData();
        previous.Join(this);

        // Of a launch whose day couldn't be read, the name says enough.
        var next = others.Find(launch => launch.IsLaunch(eventId, startDateUtc))
            ?? others.Find(launch => launch.IsLaunch(eventId, ""))
            ?? new() { boundEventId = eventId };
        next.boundStartDateUtc = startDateUtc;
        others.Remove(next);
        FieldMerge.Take(this, next, nameof(others));
        MergeLaunch(previous);
    }

    /// <summary>Takes in what another copy knows of a launch, and tells whether that is the one that is on and has changed.</summary>
    private bool MergeLaunch(SeasonEventSaveData launch)
    {
        const int Most = 4;
        if (IsLaunch(launch.boundEventId, launch.boundStartDateUtc))
        {
            return Join(launch);
        }

        if (others.Find(known => known.IsLaunch(launch.boundEventId, launch.boundStartDateUtc)) is { } known)
        {
            known.Join(launch);
        }
        else if (launch.completedLevels > 0)
        {
            var copy = new SeasonEventSaveData();
            copy.Join(launch);
            others =
            [
                .. others
                    .Append(copy)
                    .OrderByDescending(static other => other.boundStartDateUtc, StringComparer.Ordinal)
                    .Take(Most),
            ];
        }

        return false;
    }

    private bool Join(SeasonEventSaveData other) =>
        FieldMerge.AddMissing(claimedMilestoneLevels, other.claimedMilestoneLevels)
        | FieldMerge.Join(this, other, nameof(claimedMilestoneLevels), nameof(others));
}
