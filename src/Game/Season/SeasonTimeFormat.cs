namespace Lexora.SeasonEvent;

/// <summary>How the event writes the time that is left.</summary>
public static class SeasonTimeFormat
{
    public static string Countdown(TimeSpan remaining) =>
        (remaining < TimeSpan.Zero ? TimeSpan.Zero : remaining).FromTimeSpanToString2Components();
}

public static class SeasonRewardExtensions
{
    /// <summary>The same as all other rewards are told, where time without adverts counts in seconds.</summary>
    public static Reward ToReward(this SeasonReward reward) => RewardTable.ToReward(reward.Kind, reward.Amount);
}
