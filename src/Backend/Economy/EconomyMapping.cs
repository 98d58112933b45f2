using Skyloom.Proto;
using Kind = Skyloom.Joybay.Economy.EconomyItemMechanicKind;
using Messages = Skyloom.Protocol.Functional.Economy.V1;

namespace Skyloom.Joybay.Economy;

internal static class EconomyMapping
{
    /// <summary>
    /// Protobuf string fields don't accept null, so a missing item name is sent as an empty string.
    /// The reason is assigned only if it has text: (null, -5, "") gives an empty name, an amount of
    /// -5 and an unset reason.
    /// </summary>
    public static Messages.UserBalanceChangeOperation ToProto(BalanceChange change)
    {
        var operation = new Messages.UserBalanceChangeOperation
        {
            ItemName = change.ItemName ?? "",
            DeltaAmount = change.DeltaAmount,
        };
        if (change.Reason is { Length: > 0 } reason)
        {
            operation.Reason = reason;
        }

        return operation;
    }

    /// <summary>
    /// A missing balance becomes version 0 without items, which looks the same as an empty balance.
    /// An entry without an item keeps its amount and gets an item mapped from an empty message.
    /// </summary>
    public static UserBalance ToDomain(Messages.UserBalance? balance) =>
        new(
            balance?.Version ?? 0,
            [
                .. (balance?.Items ?? []).Select(item => new BalanceItem(
                    ToDomain(item.Item ?? new()),
                    item.Amount,
                    [.. item.Mechanics.Select(ToDomain)]
                )),
            ]
        );

    /// <summary>
    /// The message's type number is cast directly, so EconomyItemKind must use the same numbers.
    /// Numbers it doesn't define, such as 9, become Unspecified.
    /// </summary>
    private static EconomyItem ToDomain(Messages.EconomyItem item) =>
        new(
            item.Name,
            item.Category,
            Enum.IsDefined((EconomyItemKind)item.Type) ? (EconomyItemKind)item.Type : EconomyItemKind.Unspecified,
            item.IsConsumable,
            item.Implicit,
            [.. item.Tags],
            item.CustomProperties.ToJson()
        );

    /// <summary>
    /// The submessage that is present decides the kind, and the first matching arm wins. Only the
    /// property for that kind is set. Config and state can be missing independently: an upgrade at
    /// level 2 without a config gets MaxLevel 0 and CurrentLevel 2. Times stay null if their state
    /// is missing, so null differs from a real timestamp. If no arm matches, the result has an
    /// empty name and Kind.None. A new kind needs an arm here as well as a property and a ToString
    /// case in ItemMechanic.
    /// </summary>
    private static ItemMechanic ToDomain(Messages.EconomyItemMechanics mechanics) =>
        mechanics switch
        {
            { Starter: { } starter } => new(
                starter.Name,
                starter.ExternalProcessing,
                starter.ProcessingOrder,
                Kind.Starter
            )
            {
                Starter = new(starter.Config?.Amount ?? 0, starter.State?.IsApplied ?? false),
            },
            { Refill: { } refill } => new(refill.Name, refill.ExternalProcessing, refill.ProcessingOrder, Kind.Refill)
            {
                Refill = new(
                    refill.Config?.RefillAmount ?? 0,
                    refill.Config?.RefillIntervalSeconds ?? 0,
                    refill.State?.RefilledAt?.ToDateTimeOffset()
                ),
            },
            { Stack: { } stack } => new(stack.Name, stack.ExternalProcessing, stack.ProcessingOrder, Kind.Stack)
            {
                Stack = new(stack.Config?.MaxStackAmount ?? 0),
            },
            { Durability: { } durability } => new(
                durability.Name,
                durability.ExternalProcessing,
                durability.ProcessingOrder,
                Kind.Durability
            )
            {
                Durability = new(
                    durability.Config?.MaxDurability ?? 0,
                    durability.Config?.DegradationRate ?? 0,
                    durability.Config?.DegradationIntervalSeconds ?? 0,
                    durability.Config?.DegradationType == Messages.DegradationType.Time
                        ? DurabilityDegradation.Time
                        : DurabilityDegradation.Unspecified,
                    durability.State?.DegradedAt?.ToDateTimeOffset()
                ),
            },
            { Upgrade: { } upgrade } => new(
                upgrade.Name,
                upgrade.ExternalProcessing,
                upgrade.ProcessingOrder,
                Kind.Upgrade
            )
            {
                Upgrade = new(upgrade.Config?.MaxLevel ?? 0, upgrade.State?.CurrentLevel ?? 0),
            },
            { StockLimit: { } limit } => new(
                limit.Name,
                limit.ExternalProcessing,
                limit.ProcessingOrder,
                Kind.StockLimit
            )
            {
                StockLimit = new(limit.Config?.MaxStockLimit ?? 0),
            },
            { CustomMechanics: { } custom } => new(
                custom.Name,
                custom.ExternalProcessing,
                custom.ProcessingOrder,
                Kind.Custom
            )
            {
                Custom = new(custom.Config.ToJson(), custom.State.ToJson()),
            },
            _ => new("", ExternalProcessing: false, 0, Kind.None),
        };
}
