using System.Text.Json;

namespace Lexora.LocalBackend;

/// <summary>
/// Lists the products of the platform's store. The game doesn't sell them, because it has its own shop.
/// </summary>
internal sealed class Iap : PlatformUnit
{
    public static readonly Product[] Products =
    [
        new("lexora.coins.small", "A purse of coins", "500 coins", 199, "coins", 500),
        new("lexora.coins.large", "A chest of coins", "3000 coins", 899, "coins", 3000),
        new("lexora.hints", "Ten hints", "For the words that won't come", 299, "hints", 10),
    ];

    public Iap(LocalPlatform platform)
        : base(platform, "joybay.Iap")
    {
        AddObserver("setDelegate", Proxy.IapCallbacksDelegate, _ => { });
        AddMethod("loadProductsForEconomyAsync", Sig.ByteArrayCallback, _ =>
            JsonSerializer.SerializeToUtf8Bytes(
                Products.Select(product => new ProductDto(
                    product.Id,
                    product.Title,
                    product.Description,
                    FormattableString.Invariant($"${product.Cents / 100m:0.00}")
                )),
                ResponseJsonContext.Default.IEnumerableProductDto
            )
        );
    }

    /// <param name="Item">Name of the economy item that the player receives.</param>
    public sealed record Product(string Id, string Title, string Description, int Cents, string Item, int Amount);
}
