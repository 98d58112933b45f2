/*
 * Describes the rules attached to an item, with one small struct for the data of each kind.
 * ItemMechanic holds the common fields and a property per kind, and its Kind tells which of them
 * to read. EconomyMapping sets Kind and the matching property together. The text output follows
 * the same choice, so a wrong Kind would print default data.
 */
namespace Skyloom.Joybay.Economy;

/// <summary>
/// EconomyMapping assigns these by name according to the submessage it finds, not by casting a
/// number from the message.
/// </summary>
public enum EconomyItemMechanicKind
{
    None = 0,
    Starter = 1,
    Refill = 2,
    Stack = 3,
    Durability = 4,
    Upgrade = 5,
    StockLimit = 6,
    Custom = 7,
}

public enum DurabilityDegradation
{
    Unspecified = 0,
    Time = 1,
}

/// <summary>A rule that applies to an item. Only the property that matches its kind has a value.</summary>
public readonly record struct ItemMechanic(
    string Name,
    bool ExternalProcessing,
    int ProcessingOrder,
    EconomyItemMechanicKind Kind
)
{
    /// <summary>
    /// This and the properties below are non-nullable structs, so those of other kinds read as
    /// defaults, not as null. Check Kind before using one: an Amount of 0 may just mean that this
    /// is no starter.
    /// </summary>
    public StarterMechanic Starter { get; init; }

    public RefillMechanic Refill { get; init; }

    public StackMechanic Stack { get; init; }

    public DurabilityMechanic Durability { get; init; }

    public UpgradeMechanic Upgrade { get; init; }

    public StockLimitMechanic StockLimit { get; init; }

    public CustomMechanic Custom { get; init; }

    public override string ToString()
    {
        // Typed as object so that arms with different struct types, and the text for None, fit one
        // variable. Interpolation then calls the ToString of the chosen struct, for example giving
        // "Kind=Upgrade, Upgrade(Level=2/5))" at the end.
        object part = Kind switch
        {
            EconomyItemMechanicKind.Starter => Starter,
            EconomyItemMechanicKind.Refill => Refill,
            EconomyItemMechanicKind.Stack => Stack,
            EconomyItemMechanicKind.Durability => Durability,
            EconomyItemMechanicKind.Upgrade => Upgrade,
            EconomyItemMechanicKind.StockLimit => StockLimit,
            EconomyItemMechanicKind.Custom => Custom,
            _ => "None",
        };
        return $"ItemMechanic(Name={Name}, ExternalProcessing={ExternalProcessing}, "
            + $"ProcessingOrder={ProcessingOrder}, Kind={Kind}, {part})";
    }

    /// <summary>
    /// The round-trip format doesn't depend on the culture and keeps the offset; a missing time
    /// prints as "null".
    /// </summary>
    internal static string Text(DateTimeOffset? time) => time?.ToString("o") ?? "null";
}

public readonly record struct StarterMechanic(long Amount, bool IsApplied)
{
    public override string ToString() => $"Starter(Amount={Amount}, IsApplied={IsApplied})";
}

/// <summary>
/// RefilledAt is null if the message had no refill state or no time in it.
/// </summary>
public readonly record struct RefillMechanic(long RefillAmount, long RefillIntervalSeconds, DateTimeOffset? RefilledAt)
{
    public override string ToString() =>
        $"Refill(Amount={RefillAmount}, IntervalSeconds={RefillIntervalSeconds}, RefilledAt={ItemMechanic.Text(RefilledAt)})";
}

public readonly record struct StackMechanic(long MaxStackAmount)
{
    public override string ToString() => $"Stack(MaxStackAmount={MaxStackAmount})";
}

public readonly record struct DurabilityMechanic(
    float MaxDurability,
    float DegradationRate,
    float DegradationIntervalSeconds,
    DurabilityDegradation DegradationType,
    DateTimeOffset? DegradedAt
)
{
    /// <summary>
    /// The floats need the invariant culture, so that 0.5 isn't printed as "0,5" and confused with
    /// the separating commas. The second part contains no numbers that depend on the culture.
    /// </summary>
    public override string ToString() =>
        FormattableString.Invariant(
            $"Durability(Max={MaxDurability}, Rate={DegradationRate}, IntervalSeconds={DegradationIntervalSeconds}, "
        ) + $"Type={DegradationType}, DegradedAt={ItemMechanic.Text(DegradedAt)})";
}

public readonly record struct UpgradeMechanic(long MaxLevel, long CurrentLevel)
{
    /// <summary>
    /// Prints the current level first, the reverse of the parameter order: (5, 2) gives
    /// "Level=2/5".
    /// </summary>
    public override string ToString() => $"Upgrade(Level={CurrentLevel}/{MaxLevel})";
}

public readonly record struct StockLimitMechanic(long MaxStockLimit)
{
    public override string ToString() => $"StockLimit(MaxStockLimit={MaxStockLimit})";
}

/// <summary>
/// Config and state are kept as JSON text, so their structure is left to the reader of the
/// mechanic.
/// </summary>
public readonly record struct CustomMechanic(string ConfigJson, string StateJson)
{
    public override string ToString() => $"Custom(Config={ConfigJson}, State={StateJson})";
}
