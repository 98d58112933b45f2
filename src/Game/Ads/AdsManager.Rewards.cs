namespace Lexora.Services;

/// <content>A reward is the player's from the moment in which he reads so, whatever happens to the game after that.</content>
public sealed partial class AdsManager
{
    private static PlayerSave Save => PlayerSave.Instance;

    /// <summary>Pays what an advert has earned and counts it as watched, once, in the open game as at the next start.</summary>
    public void Pay(OwedReward owed)
    {
        var isNew = Save.TryTakeReward(owed.id);
        if (isNew)
        {
            OnRewardedAdSucceeded?.Invoke(owed.placement);
            Count(AdType.Rewarded, owed.end);
        }

        // The cloud may know already that it is paid, but no board.
        if (isNew || owed.placement == OUT_OF_ENERGY_REWARDED_AD_PLACEMENT)
        {
            AdvertReward.In(owed.placement)?.Pay(owed);
        }
    }

    private void OnRewardReady()
    {
        if (current is { Type: AdType.Rewarded } show)
        {
            Save.OwedReward = Owe(show);
            Save.SaveToLocalImmediate();
        }
    }

    private OwedReward Owe(Show show) =>
        new()
        {
            id = $"{Guid.NewGuid():N}",
            placement = show.Placement,
            amount = AdvertReward.In(show.Placement)?.Amount() ?? 0,
            gameType = GameManager.Instance.CurrentGameType,
            day = show.Day,

            // Whoever else tells of it does so only when it is closed.
            end = DescribeEnd(show, "complete", GetAdInfo(show.Type) ?? new()),
        };

    /// <summary>The reward and the note that it is paid reach the disk together. Not every network tells when it is ready.</summary>
    private void Pay(Show show) =>
        Save.InOneWrite(() =>
        {
            var owed = Save.OwedReward.placement == show.Placement ? Save.OwedReward : Owe(show);
            owed.end = DescribeEnd(show, "complete");
            Pay(owed);
            show.Callback(AdStatus.Success);
        });
}
