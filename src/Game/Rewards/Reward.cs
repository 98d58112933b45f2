namespace Lexora.Rewards;

/// <summary>Something that the player gets: a number of hints or coins, or seconds without ads.</summary>
public sealed class Reward(RewardType type, int amount) : IGift
{
    public readonly RewardType type = type;
    public readonly int amount = amount;

    bool IGift.IsEmpty => amount <= 0 || !Enum.IsDefined(type);
}
