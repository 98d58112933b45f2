namespace Lexora.SeasonEvent;

/// <summary>Grants the event's gifts to the player.</summary>
public sealed class SeasonEventRewardGranter : IRewardGranter
{
    public void Grant(IReadOnlyList<SeasonReward>? rewards, string reason, string? sourceId) =>
        RewardGranter.Grant((rewards ?? []).Select(SeasonRewardExtensions.ToReward), reason, sourceId);
}
