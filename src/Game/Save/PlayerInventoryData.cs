namespace Lexora.Configs;

/// <summary>What the player owns. Counts of adverts below 0 have not been filled yet.</summary>
public sealed class PlayerInventoryData
{
    [SkipValidation]
    public int hints;

    [SkipValidation]
    public int coins;
    public bool startingCoinsGranted;

    [SkipValidation]
    public int outOfEnergyAdsAvailable = -1;
    [DateText]
    public string outOfEnergyCooldownStartTime = "";

    [SkipValidation]
    public int hintAdsAvailable = -1;
    [DateText]
    public string hintAdsCooldownStartTime = "";

    public Ledger coinLedger = new();
    public Ledger hintLedger = new();

    /// <summary>How often each of the player's devices has changed what is here.</summary>
    public Dictionary<string, long> changes = [];

    /// <summary>
    /// The sum of all that is counted here. It is another one where a game has changed something that keeps no ledgers. The last
    /// field, so that no damage leaves it newer than the others.
    /// </summary>
    public long total;

    public DateTime OutOfEnergyCooldownStartTime
    {
        get => SavedDate.Read(outOfEnergyCooldownStartTime);
        set => outOfEnergyCooldownStartTime = SavedDate.Write(value);
    }

    public DateTime HintAdsCooldownStartTime
    {
        get => SavedDate.Read(hintAdsCooldownStartTime);
        set => hintAdsCooldownStartTime = SavedDate.Write(value);
    }

    private long Total => changes.Values.Sum() + coinLedger.Total + hintLedger.Total;

    /// <param name="device">Who has changed something.</param>
    /// <param name="noted">How much a ledger has noted of it.</param>
    public void CountChange(string device, long noted = 0)
    {
        Ledger.Add(changes, device, 1);
        total += noted + 1;
    }

    /// <summary>
    /// What was bought and spent counts in full. As for the rest, a copy that knows of no change that is missing here is old, and one
    /// that knows of all takes the place of this one. Only where each knows of something else does the larger number count, and where
    /// one can't tell.
    /// </summary>
    public PlayerInventoryData Merge(PlayerInventoryData? other)
    {
        if (other == null || ReferenceEquals(this, other))
        {
            return this;
        }

        if (other.coins < 0 || other.hints < 0)
        {
            // A copy that lost its amounts can't be newer than this one.
            other.changes = [];
        }

        var canTell = changes.Count > 0 && other.changes.Count > 0;
        var isOld = canTell && HasAllChangesOf(other);
        var isNew = canTell && !isOld && other.HasAllChangesOf(this);
        long Best(long mine, long theirs) =>
            isOld ? mine
            : isNew ? theirs
            : Math.Max(mine, theirs);

        string[] counted =
        [
            nameof(coins),
            nameof(hints),
            nameof(coinLedger),
            nameof(hintLedger),
            nameof(changes),
            nameof(total),
        ];
        if (isNew)
        {
            FieldMerge.Take(this, other, counted);
        }
        else if (!isOld)
        {
            FieldMerge.Join(this, other, counted);
        }

        // Less than none can't be, and says nothing.
        var (otherCoins, otherHints) = (other.coins < 0 ? coins : other.coins, other.hints < 0 ? hints : other.hints);
        var hasLedgers = canTell && total == Total && other.total == other.Total;
        var without = ((int)Best(coins, otherCoins), (int)Best(hints, otherHints));
        (coins, hints) = (
            coinLedger.MergeBalance(other.coinLedger, coins, otherCoins, Best),
            hintLedger.MergeBalance(other.hintLedger, hints, otherHints, Best)
        );
        if (!hasLedgers)
        {
            (coins, hints) = without;
        }

        Ledger.MergeCounts(changes, other.changes);
        total = canTell ? Total : Math.Max(total, other.total);
        return this;
    }

    /// <summary>Whether every change that the other knows of is in here.</summary>
    private bool HasAllChangesOf(PlayerInventoryData other) =>
        other.changes.All(change => changes.GetValueOrDefault(change.Key) >= change.Value);
}
