namespace Lexora.SeasonEvent;

public static class SeasonRewardExtensions
{
    /// <summary>The same as all other rewards are told, where time without adverts counts in seconds.</summary>
    public static Reward ToReward(this SeasonReward reward) => RewardTable.ToReward(reward.Kind, reward.Amount);
}
