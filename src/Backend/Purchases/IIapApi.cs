using Skyloom.Joybay.IAP;

namespace Skyloom.Joybay;

/// <summary>
/// Purchases through the platform. In this release only the economy's products can be loaded; the rest fails and says so.
/// </summary>
public interface IIapApi
{
    event Action<IapPurchase>? PurchaseCompleted;

    /// <summary>Hears the product and a code.</summary>
    event Action<string, int>? PurchaseFailed;

    /// <summary>Hears the product whose purchase was checked too often.</summary>
    event Action<string>? ValidationLimitExceeded;

    Task<IReadOnlyCollection<IapProduct>> LoadProducts(string[] productIds);

    Task<IReadOnlyCollection<IapProduct>> LoadProductsForEconomy();

    Task<PurchaseResult> Purchase(string productId, GoogleIapStrategy strategy);

    Task<PurchaseResult> PurchaseWithInvoice(IapBundle bundle, GoogleIapStrategy strategy);

    Task ClearOwnedPurchases();

    Task<IReadOnlyCollection<IapPurchase>> RestorePurchases();
}
