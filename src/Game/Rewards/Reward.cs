namespace Lexora.Rewards;

/// <summary>
/// An amount of hints, coins or ad-free time. Ad-free time is in minutes in reward tables, otherwise in seconds.
/// </summary>
public sealed class Reward(RewardType type, int amount) : IGift
{
    public readonly RewardType type = type;
    public readonly int amount = amount;

    bool IGift.IsEmpty => amount <= 0 || !Enum.IsDefined(type);
}
