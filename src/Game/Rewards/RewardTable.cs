namespace Lexora.Rewards;

/// <summary>What the reward tables of the gifts have in common: one row for each reward, in texts and minutes as people write them.</summary>
public static class RewardTable
{
    private const int SECONDS_PER_MINUTE = 60;

    /// <summary>Reads the name of a kind of reward; the first kind when there is none of that name.</summary>
    public static bool TryParse(string? text, out RewardType type)
    {
        (var known, type) = text?.Trim().ToLowerInvariant() switch
        {
            "hint" or "hints" => (true, RewardType.Hints),
            "coin" or "coins" => (true, RewardType.Coins),
            "noads" or "no-ads" => (true, RewardType.NoAds),
            _ => (false, RewardType.Hints),
        };
        return known;
    }

    /// <summary>Rewards as they are granted and shown: a table has time without adverts in minutes, a reward in seconds.</summary>
    public static List<Reward> ToConsumableRewards(this IEnumerable<Reward> rewards) =>
        [.. rewards.Select(static reward => new Reward(reward.type, reward.amount * (reward.type == RewardType.NoAds ? SECONDS_PER_MINUTE : 1)))];

    /// <summary>All that the rewards give of one kind.</summary>
    public static int Sum(this IEnumerable<Reward> rewards, RewardType type) =>
        rewards.Where(reward => reward.type == type).Sum(static reward => Math.Max(0, reward.amount));

    /// <summary>Puts the rewards of each gift together, in the order of the rows. What is no reward is left out and logged.</summary>
    internal static List<TGift> Group<TRow, TGift>(
        string table, IEnumerable<TRow?> rows, Func<TRow, (int Id, string Type, int Amount)> read, Func<int, List<Reward>, TGift> gift)
        where TRow : class
    {
        var gifts = new List<(int Id, Reward Reward)>();
        foreach (var row in rows)
        {
            var (id, type, amount) = row == null ? default : read(row);
            if (TryParse(type, out var kind) && id > 0 && amount > 0)
            {
                gifts.Add((id, new(kind, amount)));
            }
            else
            {
                Log.Warning($"[{table}] Failed to parse reward item with id: {id}, rewardType: {type}, amount: {amount}");
            }
        }

        return [.. gifts.GroupBy(static entry => entry.Id).Select(group => gift(group.Key, [.. group.Select(static entry => entry.Reward)]))];
    }

    /// <summary>One line for each reward, to be pasted into a spreadsheet.</summary>
    internal static string Lines(IEnumerable<(int Id, List<Reward> Rewards)> gifts) =>
        string.Join('\n', gifts.SelectMany(static gift => gift.Rewards.Select(reward => $"{gift.Id}\t{reward.type}\t{reward.amount}")));
}
