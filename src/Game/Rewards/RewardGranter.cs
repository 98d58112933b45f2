namespace Lexora.Rewards;

/// <summary>Pays the player what a gift, a goal, an event or a bonus level gives.</summary>
public static class RewardGranter
{
    /// <inheritdoc cref="RewardGrantAction"/>
    public static void Grant(
        IEnumerable<Reward> rewards,
        string reason,
        string? sourceId = null,
        bool tellsOfCoins = true
    )
    {
        foreach (var reward in rewards.Where(static reward => reward is IGift { IsEmpty: false }))
        {
            RewardKind.Of(reward.type).Grant(reward.amount, reason, sourceId, tellsOfCoins);
        }
    }
}
