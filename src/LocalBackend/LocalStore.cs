using System.Text.Json;

namespace Lexora.LocalBackend;

/// <summary>
/// A local store that never charges money and saves its orders in a file. An order stays pending until the seller has
/// confirmed that the player received the goods. Calls wait for the disk and are thread-safe.
/// </summary>
/// <param name="path">File with the orders.</param>
/// <param name="log">Called if the file can't be read.</param>
public sealed class LocalStore(string path, Action<string> log)
{
    /// <summary>
    /// Maximum number of confirmed orders of consumables that are kept for reference. The oldest are deleted first.
    /// </summary>
    private const int MaxKeptOrders = 1000;

    private const string PreviousSuffix = ".former";

    private readonly Lock writeLock = new();
    private volatile List<Order>? orders;

    public enum OrderState
    {
        /// <summary>The player has ordered and will pay later.</summary>
        Deferred,

        /// <summary>Paid, but not confirmed as delivered yet.</summary>
        Pending,
        Confirmed,
    }

    public IReadOnlyList<Order> Orders => orders ??= Read();

    /// <exception cref="IOException">The file can't be written, so there is no order.</exception>
    public Order Buy(string productId, bool isConsumable, bool isPaid)
    {
        var order = new Order(
            $"LXO-{Guid.NewGuid():N}",
            productId,
            isConsumable,
            isPaid ? OrderState.Pending : OrderState.Deferred
        );
        lock (writeLock)
        {
            Write([.. Orders, order]);
        }

        return order;
    }

    /// <summary>Changes the state of an order.</summary>
    /// <exception cref="IOException">The file can't be written, so the order stays unchanged.</exception>
    public Order ChangeState(string transactionId, OrderState state)
    {
        lock (writeLock)
        {
            var changed = Orders.Single(order => order.TransactionId == transactionId) with { State = state };
            Write([.. Orders.Select(order => order.TransactionId == transactionId ? changed : order)]);
            return changed;
        }
    }

    private void Write(List<Order> all)
    {
        var done = all.FindAll(static order => order.State == OrderState.Confirmed && order.IsConsumable);
        var remaining = all.Except(done.SkipLast(MaxKeptOrders)).ToList();
        AtomicFile.Write(
            path,
            JsonSerializer.SerializeToUtf8Bytes(remaining, ResponseJsonContext.Default.ListOrder),
            path + PreviousSuffix
        );
        orders = remaining;
    }

    private List<Order> Read()
    {
        foreach (var file in new[] { path, path + PreviousSuffix }.Where(File.Exists))
        {
            try
            {
                return JsonSerializer.Deserialize(File.ReadAllBytes(file), ResponseJsonContext.Default.ListOrder) ?? [];
            }
            catch (JsonException)
            {
                log($"{file} can't be read");
            }
        }

        return [];
    }

    public sealed record Order(string TransactionId, string ProductId, bool IsConsumable, OrderState State);
}
