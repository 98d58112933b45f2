namespace Lexora.Rewards;

/// <summary>Reads, writes and sums up rewards. In tables, ad-free time is in minutes.</summary>
public static class RewardTable
{
    /// <summary>Parses a reward type from a table, ignoring case. Returns false if the name is unknown.</summary>
    public static bool TryParse(string? text, out RewardType type) =>
        TryFind(kind => kind.TableNames.Contains(text?.Trim(), StringComparer.OrdinalIgnoreCase), out type);

    /// <summary>Parses a reward name used in remote levels and events. Case-sensitive.</summary>
    public static bool TryMapItemId(string? itemId, out RewardType type) =>
        TryFind(kind => kind.ItemIds.Contains(itemId), out type);

    /// <summary>
    /// Converts an amount from a table to a reward. Ad-free time is converted from minutes to seconds.
    /// </summary>
    public static Reward ToReward(RewardType type, int amount) =>
        new(type, int.CreateSaturating((long)amount * RewardKind.Of(type).Unit));

    public static List<Reward> ToConsumableRewards(this IEnumerable<Reward> rewards) =>
        [.. rewards.Select(static reward => ToReward(reward.type, reward.amount))];

    /// <summary>Combines rewards of the same type into one with their total amount.</summary>
    public static List<Reward> MergeByType(this IEnumerable<Reward> rewards) =>
        [
            .. rewards
                .GroupBy(static reward => reward.type, static reward => reward.amount)
                .Select(static kind => new Reward(kind.Key, kind.Total())),
        ];

    /// <summary>Returns the total amount of one reward type.</summary>
    public static int Sum(this IEnumerable<Reward> rewards, RewardType type) =>
        rewards.Where(reward => reward.type == type).Select(static reward => Math.Max(0, reward.amount)).Total();

    /// <summary>Returns the sum of the amounts, limited to <see cref="int.MaxValue"/>.</summary>
    public static int Total(this IEnumerable<int> amounts) =>
        int.CreateSaturating(amounts.Sum(static amount => (long)amount));

    /// <summary>Groups table rows by gift, in the order of the rows. Invalid rows are logged and skipped.</summary>
    /// <param name="idName">Name of the column with the gift's ID, for the log.</param>
    internal static List<TGift> Group<TRow, TGift>(
        string table,
        string idName,
        IEnumerable<TRow?> rows,
        Func<TRow, (int Id, string Type, int Amount)> read,
        Func<int, List<Reward>, TGift> gift
    )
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
                Log.Warning(
                    $"[{table}] Failed to parse reward item with {idName}: {id}, rewardType: {type}, amount: {amount}"
                );
            }
        }

        return
        [
            .. gifts
                .GroupBy(static entry => entry.Id)
                .Select(group => gift(group.Key, [.. group.Select(static entry => entry.Reward)])),
        ];
    }

    /// <summary>Formats one tab-separated line per reward, to be pasted into a spreadsheet.</summary>
    internal static string Lines(IEnumerable<(int Id, List<Reward> Rewards)> gifts) =>
        string.Join(
            '\n',
            gifts.SelectMany(static gift => gift.Rewards.Select(reward => $"{gift.Id}\t{reward.type}\t{reward.amount}"))
        );

    private static bool TryFind(Func<RewardKind, bool> isMatch, out RewardType type)
    {
        var known = Enum.GetValues<RewardType>().Where(type => isMatch(RewardKind.Of(type))).ToList();
        type = known.FirstOrDefault();
        return known.Count > 0;
    }
}
