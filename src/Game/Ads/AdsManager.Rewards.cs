namespace Lexora.Services;

/// <content>
/// Grants rewards for ads. As soon as the player sees that a reward is ready, it is saved as pending, so that it isn't
/// lost if the game is closed.
/// </content>
public sealed partial class AdsManager
{
    private static PlayerSave Save => PlayerSave.Instance;

    /// <summary>
    /// Grants a pending reward and counts the ad as watched, exactly once. Also called at startup if the game was
    /// closed during the ad.
    /// </summary>
    public void GrantReward(PendingReward pending)
    {
        var isNew = Save.TryClaimReward(pending.id);
        if (isNew)
        {
            OnRewardedAdSucceeded?.Invoke(pending.placement);
            Count(AdType.Rewarded, pending.end);
        }

        // Moves belong to the board, which only this device saves. Grant them even if the cloud save already marks the
        // reward as granted.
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

            // Always save the event data. If the game is closed during the ad, the event is sent at the next start,
            // even if the ad module normally sends it.
            end = BuildEndedEvent(show, "complete", GetAdInfo(show.Type) ?? new()),
        };

    /// <summary>
    /// Grants the reward of an ad and marks it as granted in a single write. Creates the pending reward first if it
    /// wasn't created during the ad.
    /// </summary>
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
