namespace Lexora.SeasonEvent;

/// <summary>Pays the event's gifts.</summary>
public sealed class SeasonEventRewardGranter : IRewardGranter
{
    public void Grant(IReadOnlyList<SeasonReward>? rewards, string reason, string? sourceId) =>
        RewardGranter.Grant((rewards ?? []).Select(SeasonRewardExtensions.ToReward), reason, sourceId);
}
