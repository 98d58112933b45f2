namespace Lexora.Services;

/// <content>A reward is the player's from the moment in which he reads so, whatever happens to the game after that.</content>
public sealed partial class AdsManager
{
    private static PlayerSave Save => PlayerSave.Instance;

    private void OnRewardReady()
    {
        if (current is { Type: AdType.Rewarded } show)
        {
            Save.OwedReward = new()
            {
                id = $"{Guid.NewGuid():N}",
                placement = show.Placement,
                amount = AmountOf(show.Placement),
                gameType = GameManager.Instance.CurrentGameType,
                day = show.Day,
            };
            Save.SaveToLocalImmediate();
        }
    }

    /// <summary>What the callback pays and the note that it is done reach the disk together.</summary>
    private static void Pay(Show show) => Save.InOneWrite(() =>
    {
        Save.TryTakeReward(Save.OwedReward.id);
        show.Callback(AdStatus.Success);
    });

    /// <summary>Some places give nothing that can be counted.</summary>
    private static int AmountOf(string placement) => placement switch
    {
        HINT_REWARDED_AD_PLACEMENT => ConfigController.Instance.GetConfig<GameplaySettings>().HintsPerRewardedAd,
        OUT_OF_ENERGY_REWARDED_AD_PLACEMENT => EnergyManager.Instance.ExtraMoves,
        DOUBLE_COINS_REWARDED_AD_PLACEMENT => LevelCompleteRewardHandler.Instance.TotalBaseReward,
        FREE_COINS_REWARDED_AD_PLACEMENT => FreeCoinsController.Instance.GetFreeCoinsAmount(),
        _ => 0,
    };

    /// <summary>What the player is told to get.</summary>
    private static AdReward RewardOf(string placement) => placement switch
    {
        HINT_REWARDED_AD_PLACEMENT => new(RewardIconFactory.GetIconForReward(RewardType.Hints), $"+{AmountOf(placement)}"),
        OUT_OF_ENERGY_REWARDED_AD_PLACEMENT => new("moves medal", $"+{AmountOf(placement)}"),
        DOUBLE_COINS_REWARDED_AD_PLACEMENT or FREE_COINS_REWARDED_AD_PLACEMENT =>
            new(RewardIconFactory.GetIconForReward(RewardType.Coins), $"+{AmountOf(placement)}"),
        _ => default,
    };
}
