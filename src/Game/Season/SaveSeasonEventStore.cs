namespace Lexora.SeasonEvent;

/// <summary>The player's progress in the event, in the save record.</summary>
public sealed class SaveSeasonEventStore : ISeasonEventStore
{
    public SeasonEventSaveData? Data => SaveManager.SeasonEvent;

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
        if (Data is not { } data || (data.boundEventId, data.boundStartDateUtc) == (eventId, startDateUtc))
        {
            return;
        }

        FieldMerge.Reset(data);
        (data.boundEventId, data.boundStartDateUtc) = (eventId, startDateUtc);
        Save();
        SaveManager.Instance.SaveBoardState(null, GameType.SeasonEvent);
    }

    /// <summary>Remembers what the launch gives.</summary>
    public void KeepGifts(string gifts)
    {
        if (Data is { } data && data.gifts != gifts)
        {
            data.gifts = gifts;
            Save();
        }
    }

    /// <summary>What was reached in this launch and never taken.</summary>
    public IReadOnlyList<SeasonReward> Untaken()
    {
        if (FinalClaimed || Data is not { gifts.Length: > 0 } data)
        {
            return [];
        }

        var former = new SeasonEventDefinition();
        RemoteSeasonEventCatalog.ParseRewards(data.gifts, former);
        return
        [
            .. from gift in former.Milestones ?? []
               where gift.Levels <= data.completedLevels && !IsMilestoneClaimed(gift.Levels)
               from reward in gift.Rewards!
               group reward.Amount by reward.Kind into kind
               select new SeasonReward(kind.Key, kind.Sum()),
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
