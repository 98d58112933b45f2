namespace Lexora.Rewards;

/// <summary>How rewards are written wherever they are set: by the names of their kinds, and with time without adverts in minutes.</summary>
public static class RewardTable
{
    /// <summary>Reads the name of a kind of reward in a table, where case doesn't count; the first kind when there is none of that name.</summary>
    public static bool TryParse(string? text, out RewardType type) =>
        TryFind(kind => kind.TableNames.Contains(text?.Trim(), StringComparer.OrdinalIgnoreCase), out type);

    /// <summary>Reads the name of a kind of reward in the levels and events that come from afar, where case counts.</summary>
    public static bool TryMapItemId(string? itemId, out RewardType type) =>
        TryFind(kind => kind.ItemIds.Contains(itemId), out type);

    /// <summary>A reward as it is granted and shown: with time without adverts in seconds.</summary>
    public static Reward ToReward(RewardType type, int amount) =>
        new(type, int.CreateSaturating((long)amount * RewardKind.Of(type).Unit));

    public static List<Reward> ToConsumableRewards(this IEnumerable<Reward> rewards) =>
        [.. rewards.Select(static reward => ToReward(reward.type, reward.amount))];

    /// <summary>Each kind once, with all that there is of it.</summary>
    public static List<Reward> MergeByType(this IEnumerable<Reward> rewards) =>
        [
            .. rewards
                .GroupBy(static reward => reward.type, static reward => reward.amount)
                .Select(static kind => new Reward(kind.Key, kind.Total())),
        ];

    /// <summary>All that the rewards give of one kind.</summary>
    public static int Sum(this IEnumerable<Reward> rewards, RewardType type) =>
        rewards.Where(reward => reward.type == type).Select(static reward => Math.Max(0, reward.amount)).Total();

    /// <summary>All amounts together, as far as the player can have so much.</summary>
    public static int Total(this IEnumerable<int> amounts) =>
        int.CreateSaturating(amounts.Sum(static amount => (long)amount));

    /// <summary>Puts the rewards of each gift together, in the order of the rows. What is no reward is left out and logged.</summary>
    internal static List<TGift> Group<TRow, TGift>(
        string table,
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
                    $"[{table}] Failed to parse reward item with id: {id}, rewardType: {type}, amount: {amount}"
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

    /// <summary>One line for each reward, to be pasted into a spreadsheet.</summary>
    internal static string Lines(IEnumerable<(int Id, List<Reward> Rewards)> gifts) =>
        string.Join(
            '\n',
            gifts.SelectMany(static gift => gift.Rewards.Select(reward => $"{gift.Id}\t{reward.type}\t{reward.amount}"))
        );

    private static bool TryFind(Func<RewardKind, bool> fits, out RewardType type)
    {
        var known = Enum.GetValues<RewardType>().Where(type => fits(RewardKind.Of(type))).ToList();
        type = known.FirstOrDefault();
        return known.Count > 0;
    }
}
