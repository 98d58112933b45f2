namespace Lexora.BonusLevels.Rewards;

/// <summary>Parses and grants the rewards of bonus levels, and formats them for analytics.</summary>
public static class BonusLevelRewards
{
    private const string LogPrefix = "[BonusLevelRewards]";
    private const string ReceiveReason = "bonus_level";

    /// <summary>
    /// Parses a list such as <c>[{"itemId":"Coins","amount":100}]</c>, in which ad-free time is in minutes. Returns
    /// null if there is no valid reward.
    /// </summary>
    public static IReadOnlyList<Reward>? Parse(string? rewardJson)
    {
        if (string.IsNullOrWhiteSpace(rewardJson))
        {
            return null;
        }

        try
        {
            var rewards = new List<Reward>();
            foreach (
                var item in (JsonRecord.Read<RewardItemRaw?[]>(rewardJson.Trim()) ?? [])
                    .OfType<RewardItemRaw>()
                    .Where(static item => item.amount > 0)
            )
            {
                if (RewardTable.TryMapItemId(item.itemId, out var type))
                {
                    rewards.Add(RewardTable.ToReward(type, item.amount));
                }
                else
                {
                    Log.Warning(
                        $"{LogPrefix} Unknown reward itemId '{item.itemId}' (expected Hint/Coins/NoAds) - skipped."
                    );
                }
            }

            return rewards.Count > 0 ? rewards : null;
        }
        catch (JsonException exception)
        {
            Log.Error($"{LogPrefix} Failed to parse reward '{rewardJson}': {exception.Message}");
            return null;
        }
    }

    /// <summary>The total amounts by reward type, as a JSON object.</summary>
    public static string ToAnalyticsJson(IReadOnlyList<Reward>? rewards) =>
        rewards is not { Count: > 0 }
            ? ""
            : JsonRecord.Write(
                rewards
                    .MergeByType()
                    .ToDictionary(static reward => ToAnalyticsKey(reward.type), static reward => reward.amount)
            );

    public static string ToAnalyticsKey(RewardType type) => RewardKind.Of(type).AnalyticsKey;

    public static void Grant(IReadOnlyList<Reward>? rewards, string bonusLevelName) =>
        RewardGranter.Grant(rewards ?? [], ReceiveReason, bonusLevelName);

    /// <summary>An entry in the JSON list of rewards.</summary>
    public sealed class RewardItemRaw
    {
        public string? itemId;
        public int amount;
    }
}
