using System.Reflection;
using System.Text.Json.Serialization;

namespace Lexora.Configs;

/// <summary>
/// The player's coins and hints, and the number of ads that they can still watch for hints and moves. The number
/// of ads is -1 until it is initialized.
/// </summary>
public sealed class PlayerInventoryData
{
    /// <summary>
    /// Everything that the player can buy and spend. Add new currencies to this list, so that their purchases aren't
    /// lost when two saves are merged.
    /// </summary>
    private static readonly Currency[] Currencies =
    [
        new(nameof(coins), nameof(coinLedger)),
        new(nameof(hints), nameof(hintLedger)),
    ];

    [SkipValidation]
    [JsonRequired]
    public int hints;

    [SkipValidation]
    [JsonRequired]
    public int coins;

    [JsonRequired]
    public bool startingCoinsGranted;

    [SkipValidation]
    [JsonRequired]
    public int outOfEnergyAdsAvailable = -1;

    [DateText]
    [JsonRequired]
    public string outOfEnergyCooldownStartTime = "";

    [SkipValidation]
    [JsonRequired]
    public int hintAdsAvailable = -1;

    [DateText]
    [JsonRequired]
    public string hintAdsCooldownStartTime = "";

    public Ledger coinLedger = new();
    public Ledger hintLedger = new();

    /// <summary>How often each of the player's devices has changed the inventory.</summary>
    public Dictionary<string, long> changes = [];

    /// <summary>
    /// Checksum: the sum of all counts in <see cref="changes"/> and the ledgers. It differs if an older version of the
    /// game, which has no ledgers, changed the inventory. This must stay the last field, so that a truncated save never
    /// has a newer checksum than the other fields.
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

    private long Total => changes.Values.Sum() + Currencies.Sum(currency => currency.GetLedger(this).Total);

    /// <param name="device">The device that made the change.</param>
    /// <param name="ledgerAmount">The amount that was added to a ledger, if any.</param>
    public void CountChange(string device, long ledgerAmount = 0)
    {
        Ledger.Add(changes, device, 1);
        total += ledgerAmount + 1;
    }

    /// <summary>
    /// Merges another copy into this one. Purchases and spending of both copies count, unless one has no history or was
    /// changed by an older version of the game. For everything else, the copy that contains all changes of the other
    /// one wins. If both have changes that the other one lacks, or if one has no history, the larger amount wins.
    /// </summary>
    public PlayerInventoryData Merge(PlayerInventoryData? other)
    {
        if (other == null || ReferenceEquals(this, other))
        {
            return this;
        }

        var haveHistory = changes.Count > 0 && other.changes.Count > 0;
        var isNewer = haveHistory && HasAllChangesOf(other);
        var isOlder = haveHistory && !isNewer && other.HasAllChangesOf(this);
        long ChooseAmount(long mine, long theirs) =>
            isNewer ? mine
            : isOlder ? theirs
            : Math.Max(mine, theirs);

        string[] mergedBelow =
        [
            nameof(changes),
            nameof(total),
            .. Currencies.SelectMany(static currency => currency.FieldNames),
        ];
        if (isOlder)
        {
            FieldMerge.Take(this, other, mergedBelow);
        }
        else if (!isNewer)
        {
            FieldMerge.Join(this, other, mergedBelow);
        }

        var haveLedgers = haveHistory && total == Total && other.total == other.Total;
        foreach (var currency in Currencies)
        {
            var mine = currency.GetAmount(this);
            var theirs = currency.GetAmount(other);
            var balance = currency.GetLedger(this).MergeBalance(currency.GetLedger(other), mine, theirs, ChooseAmount);
            currency.SetAmount(this, haveLedgers ? balance : (int)ChooseAmount(mine, theirs));
        }

        Ledger.MergeCounts(changes, other.changes);
        total = haveHistory ? Total : Math.Max(total, other.total);
        return this;
    }

    /// <summary>
    /// Resets invalid values, and then also deletes the history of changes. Otherwise this inventory would count as the
    /// newest copy, and its 0 coins would replace the player's real coins on other devices.
    /// </summary>
    /// <param name="hasInvalidValues">Whether some values were missing or couldn't be read.</param>
    internal void HandleInvalidValues(bool hasInvalidValues)
    {
        foreach (var currency in Currencies.Where(currency => currency.GetAmount(this) < 0))
        {
            currency.SetAmount(this, 0);
            hasInvalidValues = true;
        }

        if (hasInvalidValues)
        {
            changes = [];
        }
    }

    private bool HasAllChangesOf(PlayerInventoryData other) =>
        other.changes.All(change => changes.GetValueOrDefault(change.Key) >= change.Value);

    /// <summary>
    /// A currency, such as coins. Given by the names of two fields: the current amount, and the ledger of purchases and
    /// spending.
    /// </summary>
    private sealed class Currency(string amountField, string ledgerField)
    {
        private readonly FieldInfo amount = typeof(PlayerInventoryData).GetField(amountField)!;
        private readonly FieldInfo ledger = typeof(PlayerInventoryData).GetField(ledgerField)!;

        public string[] FieldNames => [amount.Name, ledger.Name];

        public int GetAmount(PlayerInventoryData inventory) => (int)amount.GetValue(inventory)!;

        public void SetAmount(PlayerInventoryData inventory, int value) => amount.SetValue(inventory, value);

        public Ledger GetLedger(PlayerInventoryData inventory) => (Ledger)ledger.GetValue(inventory)!;
    }
}
