namespace Lexora.Configs;

/// <summary>
/// What the player has bought and spent of one thing. Whoever notes it counts only upwards, so that two copies know exactly what
/// has happened in both: nothing bought is lost, and nothing spent comes back.
/// </summary>
public sealed class Ledger
{
    /// <summary>By the order of the store, or by the device on which it was paid for with coins.</summary>
    public Dictionary<string, long> bought = [];

    /// <summary>By the device.</summary>
    public Dictionary<string, long> spent = [];

    /// <summary>How much is noted in all.</summary>
    internal long Total => bought.Values.Sum() + spent.Values.Sum();

    private long Balance => bought.Values.Sum() - spent.Values.Sum();

    public static void Add(Dictionary<string, long> notes, string name, long amount) =>
        notes[name] = notes.GetValueOrDefault(name) + amount;

    public static void MergeCounts(Dictionary<string, long> notes, Dictionary<string, long> others)
    {
        foreach (var (name, amount) in others)
        {
            notes[name] = Math.Max(amount, notes.GetValueOrDefault(name));
        }
    }

    /// <summary>Takes in what another copy has noted, and tells how much there is by both.</summary>
    /// <param name="best">Chooses between what was won or given in the one copy and in the other, of which nothing is noted.</param>
    public int MergeBalance(Ledger other, int amount, int otherAmount, Func<long, long, long> best)
    {
        var given = best(amount - Balance, otherAmount - other.Balance);
        MergeCounts(bought, other.bought);
        MergeCounts(spent, other.spent);
        return (int)Math.Clamp(given + Balance, 0, int.MaxValue);
    }
}
