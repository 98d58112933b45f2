namespace Lexora.Rewards;

/// <summary>Grants rewards from gifts, goals, events and bonus levels to the player.</summary>
public static class RewardGranter
{
    /// <inheritdoc cref="RewardGrantAction"/>
    public static void Grant(
        IEnumerable<Reward> rewards,
        string reason,
        string? sourceId = null,
        bool reportsCoins = true
    )
    {
        foreach (var reward in rewards.Where(static reward => reward is IGift { IsEmpty: false }))
        {
            RewardKind.Of(reward.type).Grant(reward.amount, reason, sourceId, reportsCoins);
        }
    }
}
