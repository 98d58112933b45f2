namespace Lexora.SeasonEvent;

/// <summary>Stores the player's progress in the season event as a part of the saved game.</summary>
public sealed class SaveSeasonEventStore : ISeasonEventStore
{
    /// <summary>ID and start date of the event run that is active in this session. Null until it is known.</summary>
    private (string EventId, string Start)? launch;

    /// <summary>
    /// The saved progress in the event run of this session. If another device has synced its progress in a later run,
    /// this switches back to the run of this session, so that the player can finish it.
    /// </summary>
    public SeasonEventSaveData? Data
    {
        get
        {
            if (SaveManager.SeasonEvent is { } data && launch is { } run && !data.IsLaunch(run.EventId, run.Start))
            {
                data.SwitchToLaunch(run.EventId, run.Start);
            }

            return SaveManager.SeasonEvent;
        }
    }

    public string BoundEventId => Data?.boundEventId ?? "";

    public string BoundStartDateUtc => Data?.boundStartDateUtc ?? "";

    public int CompletedLevels => Data?.completedLevels ?? 0;

    public int CurrentLevelIndex => Data?.currentLevelIndex ?? 0;

    public bool FinalClaimed => Data?.finalClaimed == true;

    public bool UnlockShown => Data?.unlockShown == true;

    public bool TutorialDone => Data?.tutorialDone == true;

    public bool StartedLogged => Data?.startedLogged == true;

    public bool DownloadedLogged => Data?.downloadedLogged == true;

    public bool WidgetOpened => Data?.widgetOpened == true;

    public bool FailedAcknowledged => Data?.failedAcknowledged == true;

    public bool IsMilestoneClaimed(int levels) => Data?.claimedMilestoneLevels.Contains(levels) == true;

    public void BindLaunch(string eventId, string startDateUtc)
    {
        launch = (eventId, startDateUtc);
        if (SaveManager.SeasonEvent is not { } data || data.IsLaunch(eventId, startDateUtc))
        {
            return;
        }

        data.SwitchToLaunch(eventId, startDateUtc);
        Save();
        SaveManager.Instance.SaveBoardState(null, GameType.SeasonEvent);
    }

    /// <summary>
    /// Saves the gifts of this run, so that they can still be granted after the settings have changed.
    /// </summary>
    /// <param name="totalLevels">Number of levels in the event; 0 if it is unknown.</param>
    public void SaveGifts(string gifts, int totalLevels)
    {
        if (Data is { } data && (data.gifts, data.totalLevels) != (gifts, totalLevels))
        {
            data.gifts = gifts;
            data.totalLevels = totalLevels;
            Save();
        }
    }

    /// <summary>
    /// Returns the gifts that the player reached in earlier runs but never received, and marks them as claimed.
    /// Includes runs that were played on another device.
    /// </summary>
    public IReadOnlyList<(string EventId, IReadOnlyList<SeasonReward> Gifts)> ClaimLeftoverGifts(
        string eventId,
        string startDateUtc
    )
    {
        if (Data is not { } data)
        {
            return [];
        }

        var previousLaunches = data
            .others.Where(other => string.CompareOrdinal(other.boundStartDateUtc, startDateUtc) < 0)
            .Append(data)
            .Where(launch => !launch.IsLaunch(eventId, startDateUtc));
        var leftovers = new List<(string, IReadOnlyList<SeasonReward>)>();
        foreach (var launch in previousLaunches)
        {
            if (ClaimLeftoverGifts(launch) is { Count: > 0 } gifts)
            {
                leftovers.Add((launch.boundEventId, gifts));
            }
        }

        return leftovers;
    }

    private static IReadOnlyList<SeasonReward> ClaimLeftoverGifts(SeasonEventSaveData launch)
    {
        if (launch.finalClaimed || launch.gifts.Length == 0)
        {
            return [];
        }

        var previous = new SeasonEventDefinition();
        RemoteSeasonEventCatalog.ParseRewards(launch.gifts, previous);
        var milestones = previous.Milestones ?? [];

        // The final gift is granted for the last level, even if the settings ask for more levels than the event has.
        var final =
            launch.totalLevels > 0
                ? milestones.FirstOrDefault(gift => gift.Levels >= launch.totalLevels)
                : milestones.LastOrDefault();
        var unclaimed = milestones
            .Where(gift =>
                (gift == final && launch.totalLevels > 0 ? launch.totalLevels : gift.Levels) <= launch.completedLevels
                && !launch.claimedMilestoneLevels.Contains(gift.Levels)
            )
            .ToList();
        launch.claimedMilestoneLevels.AddRange(unclaimed.Select(static gift => gift.Levels));
        launch.finalClaimed = final != null && unclaimed.Contains(final);
        return
        [
            .. from gift in unclaimed
            from reward in gift.Rewards!
            group reward.Amount by reward.Kind into kind
            select new SeasonReward(kind.Key, kind.Total()),
        ];
    }

    public void SetCurrentLevelIndex(int index) => Data?.currentLevelIndex = index;

    public void MarkLevelCompleted() => Data?.completedLevels += 1;

    public void MarkMilestoneClaimed(int levels)
    {
        if (!IsMilestoneClaimed(levels))
        {
            Data?.claimedMilestoneLevels.Add(levels);
        }
    }

    public void MarkFinalClaimed() => Data?.finalClaimed = true;

    public void SetUnlockShown() => Data?.unlockShown = true;

    public void SetTutorialDone() => Data?.tutorialDone = true;

    public void SetStartedLogged() => Data?.startedLogged = true;

    public void SetDownloadedLogged() => Data?.downloadedLogged = true;

    public void SetWidgetOpened() => Data?.widgetOpened = true;

    public void SetFailedAcknowledged() => Data?.failedAcknowledged = true;

    public void Save() => SaveManager.SaveSeasonEvent();
}
