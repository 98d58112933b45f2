namespace Lexora.Configs;

/// <summary>
/// Purchases and spending of one currency. All counts only ever increase. Two copies can therefore be merged without
/// losing a purchase or refunding spent currency.
/// </summary>
public sealed class Ledger
{
    /// <summary>
    /// Amounts bought. The key is the ID of the store's order, or the name of the device for purchases with coins.
    /// </summary>
    public Dictionary<string, long> bought = [];

    /// <summary>Amounts spent, by the name of the device.</summary>
    public Dictionary<string, long> spent = [];

    /// <summary>Sum of all counts, used as a checksum.</summary>
    internal long Total => bought.Values.Sum() + spent.Values.Sum();

    private long Balance => bought.Values.Sum() - spent.Values.Sum();

    public static void Add(Dictionary<string, long> counts, string key, long amount) =>
        counts[key] = counts.GetValueOrDefault(key) + amount;

    /// <summary>Merges two tables of counts by taking the larger count for each key.</summary>
    public static void MergeCounts(Dictionary<string, long> counts, Dictionary<string, long> others)
    {
        foreach (var (key, amount) in others)
        {
            counts[key] = Math.Max(amount, counts.GetValueOrDefault(key));
        }
    }

    /// <summary>
    /// Merges another copy of the ledger into this one, and returns the merged amount of the currency.
    /// </summary>
    /// <param name="chooseAmount">
    /// Merges the parts of the two amounts that aren't in the ledgers, such as rewards.
    /// </param>
    public int MergeBalance(Ledger other, int amount, int otherAmount, Func<long, long, long> chooseAmount)
    {
        var rewards = chooseAmount(amount - Balance, otherAmount - other.Balance);
        MergeCounts(bought, other.bought);
        MergeCounts(spent, other.spent);
        return (int)Math.Clamp(rewards + Balance, 0, int.MaxValue);
    }
}
