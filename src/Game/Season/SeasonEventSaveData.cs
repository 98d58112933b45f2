namespace Lexora.SeasonEvent;

/// <summary>
/// Saved progress in one run of a season event. A run is identified by the event's ID and start date.
/// </summary>
public sealed class SeasonEventSaveData
{
    public string boundEventId = "";

    [SkipValidation]
    public string boundStartDateUtc = "";
    public int completedLevels;
    public int currentLevelIndex;

    [SkipValidation]
    public List<int> claimedMilestoneLevels = [];

    /// <summary>
    /// The gifts of this run of the event, as JSON. Saved, because later settings only contain the gifts of the next
    /// run.
    /// </summary>
    public string gifts = "";

    /// <summary>Number of levels in this run of the event; 0 if it is unknown.</summary>
    public int totalLevels;

    public bool finalClaimed;
    public bool unlockShown;
    public bool tutorialDone;
    public bool startedLogged;
    public bool downloadedLogged;
    public bool widgetOpened;
    public bool failedAcknowledged;

    /// <summary>
    /// Progress in other season events. Kept because correcting a fast clock can make an earlier event the current one
    /// again.
    /// </summary>
    public List<SeasonEventSaveData> others = [];

    /// <summary>
    /// Merges the progress from another save. The later run becomes the current one, and copies of the same run are
    /// combined.
    /// </summary>
    /// <returns>Whether the current run has changed.</returns>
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

    /// <summary>
    /// Makes another event run the current one, and restores its saved progress if there is any. The progress in the
    /// previous run is kept in <see cref="others"/>.
    /// </summary>
    public void SwitchToLaunch(string eventId, string startDateUtc)
    {
        var previous = new SeasonEventSaveData();
        previous.Join(this);

        // If no saved run has this start date, use one without a date. Its date couldn't be parsed when it was saved.
        var next = others.Find(launch => launch.IsLaunch(eventId, startDateUtc))
            ?? others.Find(launch => launch.IsLaunch(eventId, ""))
            ?? new() { boundEventId = eventId };
        next.boundStartDateUtc = startDateUtc;
        others.Remove(next);
        FieldMerge.Take(this, next, nameof(others));
        MergeLaunch(previous);
    }

    /// <summary>Merges progress in one run. Returns whether the current run has changed.</summary>
    private bool MergeLaunch(SeasonEventSaveData launch)
    {
        const int MaxOtherRuns = 4;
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
                    .Take(MaxOtherRuns),
            ];
        }

        return false;
    }

    private bool Join(SeasonEventSaveData other) =>
        FieldMerge.AddMissing(claimedMilestoneLevels, other.claimedMilestoneLevels)
        | FieldMerge.Join(this, other, nameof(claimedMilestoneLevels), nameof(others));
}
