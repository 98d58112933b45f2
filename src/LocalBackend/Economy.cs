/*
 * Keeps the player's item balance in one file and answers requests to read it, change it or list
 * the bundles on offer. Balance handlers start from Balance(), which loads the file or creates a
 * first balance and then credits the refills that are due. Reading saves nothing; only Track
 * writes the file, after which it notifies the observer. The mechanics attached to an item decide
 * whether it refills and how much of it the player can hold.
 */
using Google.Protobuf.WellKnownTypes;
using Skyloom.Protocol.Functional.Economy.V1;

namespace Lexora.LocalBackend;

/// <summary>Stores a player's balance of the platform's items. The game's own coins are stored elsewhere.</summary>
internal sealed class Economy : PlatformUnit
{
    private const string File = "balance";

    /// <summary>
    /// Null until the client registers an observer; updates work without one.
    /// </summary>
    private PlatformProxy? observer;

    public Economy(LocalPlatform platform)
        : base(platform, "joybay.Economy")
    {
        AddObserver("setEconomyUpdatedObserver", Proxy.EconomyUpdatedObserver, updated => observer = updated);
        On<GetUserBalanceRequest>("myFullBalance", _ => new GetUserBalanceResponse { Balance = Balance() });
        On<GetUserBalanceRequest>("myMechanicsBalance", _ =>
        {
            var balance = Balance();
            var itemsWithMechanics = balance.Items.Where(item => item.Mechanics.Count > 0);
            return new GetUserBalanceResponse
            {
                Balance = new() { Version = balance.Version, Items = { itemsWithMechanics } },
            };
        });
        On<GetUserBalanceRequest>("myBalance", _ =>
        {
            var balance = Balance();
            // The mechanics can go only now, because Balance() needed them to work out the
            // refills. The stripped balance isn't saved.
            foreach (var item in balance.Items)
            {
                item.Mechanics.Clear();
            }

            return new GetUserBalanceResponse { Balance = balance };
        });
        On<UpdateUserBalanceRequest>("trackAsync", Track);
        // Offers each product as a bundle in a single place, in the order of Iap.Products.
        On<ListValuePropositionsRequest>("loadValuePropositionsAsync", _ => new ListValuePropositionsResponse
        {
            ValuePropositions =
            {
                new ValueProposition { PlaceName = "shop", Bundles = { Iap.Products.Select(ToBundle) } },
            },
        });
    }

    private UpdateUserBalanceResponse Track(UpdateUserBalanceRequest request)
    {
        var balance = Balance();
        // Detects a client that works from an outdated balance: with version 4 stored, a request
        // based on version 3 fails. Source version 0 skips the comparison, and so does
        // ForceUpdate.
        if (request.SourceVersion != 0 && request.SourceVersion != balance.Version && !request.ForceUpdate)
        {
            throw PlatformFailure.Execution(UnitScope.Economy, EconomyErrorReason.SourceVersionMismatch);
        }

        // Operations apply in order, each to the result of the one before. If one fails, the
        // exception comes before the write, so none of them is saved.
        foreach (var operation in request.Operations)
        {
            var item = balance.Items.FirstOrDefault(item => item.Item.Name == operation.ItemName);
            // Rejects unknown items and spending more than there is, such as 6 energy out of 5.
            if (item == null || item.Amount + operation.DeltaAmount < 0)
            {
                throw PlatformFailure.Execution(UnitScope.Economy, EconomyErrorReason.ValidationError);
            }

            // A gain above the limit is cut without an error: 4 energy plus 3 gives 5.
            item.Amount = Math.Min(item.Amount + operation.DeltaAmount, LimitOf(item));
        }

        balance.Version++;
        // Save before notifying, so that an observer who asks for the balance at once gets the new
        // one.
        Platform.Player.Files.Write(File, balance);
        observer?.Call("economyUpdated");
        return new() { Balance = balance };
    }

    /// <summary>The current balance, including the items that were refilled since it was saved.</summary>
    private UserBalance Balance()
    {
        // The first balance isn't saved until Track runs, so until then each call creates it
        // afresh.
        var balance = Platform.Player.Files.Read<UserBalance>(File) ?? CreateInitialBalance();
        foreach (var item in balance.Items)
        {
            // Only the first refill rule of an item counts; items without one stay as they are.
            if (
                item.Mechanics.Select(mechanics => mechanics.Refill).FirstOrDefault(refill => refill != null) is
                { } refill
            )
            {
                Refill(item, refill);
            }
        }

        return balance;
    }

    /// <summary>
    /// Credits the whole intervals since the last refill. With 1 energy and 4000 s gone, 4000 /
    /// 1800 gives 2 intervals, so the amount becomes 3.
    /// </summary>
    private void Refill(UserBalanceItem item, RefillEconomyItemMechanics refill)
    {
        var interval = refill.Config.RefillIntervalSeconds;
        // If the clock was set back, the difference is negative and counts as no interval.
        var intervals = Math.Max(0, (Platform.Now.ToTimestamp().Seconds - refill.State.RefilledAt.Seconds) / interval);
        // The outer maximum keeps an amount that is already above the limit from being lowered by
        // a refill.
        item.Amount = Math.Max(
            item.Amount,
            Math.Min(item.Amount + intervals * refill.Config.RefillAmount, LimitOf(item))
        );
        // Moves on by whole intervals, not to the present, so the remaining 400 s of the example
        // count towards the next refill. It also moves on when the item is full, so time spent at
        // the limit earns nothing later.
        refill.State.RefilledAt.Seconds += intervals * interval;
    }

    /// <summary>
    /// Uses the first stock limit among the item's mechanics. Without one, the amount is
    /// practically unlimited.
    /// </summary>
    private static long LimitOf(UserBalanceItem item) =>
        item.Mechanics.Select(mechanics => mechanics.StockLimit)
            .FirstOrDefault(limit => limit != null)
            ?.Config.MaxStockLimit
        ?? long.MaxValue;

    private UserBalance CreateInitialBalance() =>
        new()
        {
            Version = 1,
            Items =
            {
                Item("coins", EconomyItemType.Currency, 100),
                Item("hints", EconomyItemType.InventoryItem, 3),
                Item("screwdrivers", EconomyItemType.InventoryItem, 1),
                Item("days-without-adverts", EconomyItemType.Timer, 0),
                Item(
                    "energy",
                    EconomyItemType.Energy,
                    5,
                    [
                        new()
                        {
                            // One unit every 1800 s up to the limit of 5 below means that empty
                            // energy is full again after 2.5 hours.
                            Refill = new()
                            {
                                Name = "refill",
                                Config = new() { RefillAmount = 1, RefillIntervalSeconds = 1800 },
                                State = new() { RefilledAt = Platform.Now.ToTimestamp() },
                            },
                        },
                        new()
                        {
                            StockLimit = new()
                            {
                                Name = "limit",
                                Config = new() { MaxStockLimit = 5 },
                            },
                        },
                    ]
                ),
            },
        };

    /// <summary>
    /// Items created without rules don't refill, have no limit and are left out of the mechanics
    /// balance.
    /// </summary>
    private static UserBalanceItem Item(
        string name,
        EconomyItemType type,
        long amount,
        params EconomyItemMechanics[] rules
    ) =>
        new()
        {
            Item = new()
            {
                Name = name,
                Category = "lexora",
                Type = type,
                IsConsumable = true,
            },
            Amount = amount,
            Mechanics = { rules },
        };

    /// <summary>
    /// The index comes from Select, so the first product has priority 0. One product id serves as
    /// bundle id, key and store id.
    /// </summary>
    private static InAppStoreBundle ToBundle(Iap.Product product, int index) =>
        new()
        {
            BundleUid = product.Id,
            BundleKey = product.Id,
            BundleName = product.Title,
            Priority = index,
            StorePlatformProductId = product.Id,
            Items =
            {
                new InAppStoreBundleItem { Name = product.Item, Amount = product.Amount },
            },
            CustomProperties = new() { InternalPrice = product.Cents },
        };
}
