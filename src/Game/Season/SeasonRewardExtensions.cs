namespace Lexora.SeasonEvent;

public static class SeasonRewardExtensions
{
    /// <summary>Converts an event reward to a common one, with ad-free time in seconds instead of minutes.</summary>
    public static Reward ToReward(this SeasonReward reward) => RewardTable.ToReward(reward.Kind, reward.Amount);
}
