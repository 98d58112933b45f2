/*
 * Immutable values for items, balances and balance changes, which EconomyMapping fills from
 * replies or turns into requests. A UserBalance holds BalanceItems, and these pair an item with
 * its amount and mechanics. The ToString overrides write out the lists, which the generated ones
 * would show only as type names.
 */
namespace Skyloom.Joybay.Economy;

public enum TrackExecution
{
    Unspecified = 0,
    SourceVersionMismatch = 1,
}

/// <summary>
/// EconomyMapping casts message numbers to this enum, so renumbering a member would misclassify
/// items.
/// </summary>
public enum EconomyItemKind
{
    Unspecified = 0,
    Currency = 1,
    Energy = 2,
    InventoryItem = 3,
    Timer = 4,
}

public readonly record struct EconomyItem(
    string Name,
    string Category,
    EconomyItemKind Kind,
    bool IsConsumable,
    bool Implicit,
    IReadOnlyList<string> Tags,
    string CustomPropertiesJson
)
{
    public override string ToString() =>
        $"EconomyItem(Name={Name}, Category={Category}, Kind={Kind}, IsConsumable={IsConsumable}, Implicit={Implicit}, "
        + $"Tags=[{string.Join(',', Tags)}], CustomPropertiesJson={CustomPropertiesJson})";
}

public readonly record struct BalanceItem(EconomyItem Item, long Amount, IReadOnlyList<ItemMechanic> Mechanics)
{
    /// <summary>
    /// The Mechanics part is left out if the list is empty.
    /// </summary>
    public override string ToString() =>
        $"BalanceItem(Item={Item}, Amount={Amount}{(Mechanics.Count > 0 ? $", Mechanics=[{string.Join(", ", Mechanics)}]" : "")})";
}

public readonly record struct UserBalance(long Version, IReadOnlyList<BalanceItem> Items)
{
    public override string ToString() => $"UserBalance(Version={Version}, Items=[{string.Join(", ", Items)}])";
}

/// <summary>An amount that was earned or spent.</summary>
public readonly record struct BalanceChange(string? ItemName, long DeltaAmount, string? Reason = null)
{
    /// <summary>
    /// The amount shows its sign: 5 prints as +5, -5 as -5 and 0 as 0.
    /// </summary>
    public override string ToString() =>
        $"BalanceChange(ItemName={ItemName}, DeltaAmount={DeltaAmount:+#;-#;0}, Reason={Reason ?? "<none>"})";
}
