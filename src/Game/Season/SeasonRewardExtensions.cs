namespace Lexora.SeasonEvent;

public static class SeasonRewardExtensions
{
    /// <summary>
    /// Converts a reward of a season event to a <see cref="Reward"/>, with ad-free time in seconds instead of minutes.
    /// </summary>
    public static Reward ToReward(this SeasonReward reward) => RewardTable.ToReward(reward.Kind, reward.Amount);
}
