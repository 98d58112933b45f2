namespace Lexora.Services;

/// <content>A reward is the player's from the moment in which he reads so, whatever happens to the game after that.</content>
public sealed partial class AdsManager
{
    private static PlayerSave Save => PlayerSave.Instance;

    private void OnRewardReady()
    {
        if (current is { Type: AdType.Rewarded } show)
        {
            Save.OwedReward = Owe(show);
            Save.SaveToLocalImmediate();
        }
    }

    private static OwedReward Owe(Show show) => new()
    {
        id = $"{Guid.NewGuid():N}",
        placement = show.Placement,
        amount = AdvertReward.In(show.Placement)?.Amount() ?? 0,
        gameType = GameManager.Instance.CurrentGameType,
        day = show.Day,
    };

    /// <summary>The reward and the note that it is paid reach the disk together. Not every network tells when it is ready.</summary>
    private static void Pay(Show show) => Save.InOneWrite(() =>
    {
        var owed = Save.OwedReward.placement == show.Placement ? Save.OwedReward : Owe(show);
        Save.TryTakeReward(owed.id);
        AdvertReward.In(owed.placement)?.Pay(owed);
        show.Callback(AdStatus.Success);
    });
}
