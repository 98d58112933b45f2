using Skyloom.Joybay.IAP;

namespace Skyloom.Joybay;

/// <summary>
/// Purchases through the platform. In this release, only the products of the economy can be loaded. All other methods
/// throw <see cref="NotImplementedException"/>.
/// </summary>
public interface IIapApi
{
    event Action<IapPurchase>? PurchaseCompleted;

    /// <summary>Raised with the ID of the product and an error code.</summary>
    event Action<string, int>? PurchaseFailed;

    /// <summary>Raised with the ID of a product whose purchase was validated too often.</summary>
    event Action<string>? ValidationLimitExceeded;

    Task<IReadOnlyCollection<IapProduct>> LoadProducts(string[] productIds);

    Task<IReadOnlyCollection<IapProduct>> LoadProductsForEconomy();

    Task<PurchaseResult> Purchase(string productId, GoogleIapStrategy strategy);

    Task<PurchaseResult> PurchaseWithInvoice(IapBundle bundle, GoogleIapStrategy strategy);

    Task ClearOwnedPurchases();

    Task<IReadOnlyCollection<IapPurchase>> RestorePurchases();
}
