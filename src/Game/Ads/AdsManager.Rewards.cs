namespace Lexora.Services;

/// <content>A reward is the player's from the moment in which he reads so, whatever happens to the game after that.</content>
public sealed partial class AdsManager
{
    private static PlayerSave Save => PlayerSave.Instance;

    /// <summary>Pays what an advert has earned and counts it as watched, once, in the open game as at the next start.</summary>
    public void GrantReward(PendingReward pending)
    {
        var isNew = Save.TryClaimReward(pending.id);
        if (isNew)
        {
            OnRewardedAdSucceeded?.Invoke(pending.placement);
            Count(AdType.Rewarded, pending.end);
        }

        // The cloud may know already that it is paid, but no board.
        if (isNew || pending.placement == OUT_OF_ENERGY_REWARDED_AD_PLACEMENT)
        {
            AdPlacementReward.ForPlacement(pending.placement)?.Pay(pending);
        }
    }

    private void OnRewardReady()
    {
        if (current is { Type: AdType.Rewarded } show)
        {
            Save.PendingReward = CreatePendingReward(show);
            Save.SaveToLocalImmediate();
        }
    }

    private PendingReward CreatePendingReward(Show show) =>
        new()
        {
            id = $"{Guid.NewGuid():N}",
            placement = show.Placement,
            amount = AdPlacementReward.ForPlacement(show.Placement)?.Amount() ?? 0,
            gameType = GameManager.Instance.CurrentGameType,
            day = show.Day,

            // Whoever else tells of it does so only when it is closed.
            end = BuildEndedEvent(show, "complete", GetAdInfo(show.Type) ?? new()),
        };

    /// <summary>The reward and the note that it is paid reach the disk together. Not every network tells when it is ready.</summary>
    private void GrantReward(Show show) =>
        Save.SaveAtomically(() =>
        {
            var pending =
                Save.PendingReward.placement == show.Placement ? Save.PendingReward : CreatePendingReward(show);
            pending.end = BuildEndedEvent(show, "complete");
            GrantReward(pending);
            show.Callback(AdStatus.Success);
        });
}
