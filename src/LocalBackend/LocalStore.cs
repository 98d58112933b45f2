using System.Text.Json;

namespace Lexora.LocalBackend;

/// <summary>
/// A store that takes no money. It has its price list and a file of orders, in which an order stands until whoever sells has
/// said that the player has the goods. Each answer waits for the disk, and any thread may ask.
/// </summary>
/// <param name="path">The file of the orders.</param>
/// <param name="log">Hears of a file that can't be read.</param>
public sealed class LocalStore(string path, Action<string> log)
{
    /// <summary>The orders that are done, the newest of which are kept as the store's own books.</summary>
    private const int MaxKeptOrders = 1000;

    private const string PreviousSuffix = ".former";

    private readonly Lock writing = new();
    private volatile List<Order>? orders;

    public enum OrderState
    {
        /// <summary>The player has ordered and will pay later.</summary>
        Deferred,

        /// <summary>It is paid, and nobody has said yet that the player has the goods.</summary>
        Pending,
        Confirmed,
    }

    public IReadOnlyList<Order> Orders => orders ??= Read();

    /// <exception cref="IOException">It can't be written, so there is no order.</exception>
    public Order Buy(string productId, bool isConsumable, bool isPaid)
    {
        var order = new Order(
            $"LXO-{Guid.NewGuid():N}",
            productId,
            isConsumable,
            isPaid ? OrderState.Pending : OrderState.Deferred
        );
        lock (writing)
        {
            Write([.. Orders, order]);
        }

        return order;
    }

    /// <summary>The order's next state.</summary>
    /// <exception cref="IOException">It can't be written, so the order stays as it is.</exception>
    public Order Move(string transactionId, OrderState state)
    {
        lock (writing)
        {
            var moved = Orders.Single(order => order.TransactionId == transactionId) with { State = state };
            Write([.. Orders.Select(order => order.TransactionId == transactionId ? moved : order)]);
            return moved;
        }
    }

    private void Write(List<Order> all)
    {
        var done = all.FindAll(static order => order.State == OrderState.Confirmed && order.IsConsumable);
        var left = all.Except(done.SkipLast(MaxKeptOrders)).ToList();
        AtomicFile.Write(
            path,
            JsonSerializer.SerializeToUtf8Bytes(left, ResponseJsonContext.Default.ListOrder),
            path + PreviousSuffix
        );
        orders = left;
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
