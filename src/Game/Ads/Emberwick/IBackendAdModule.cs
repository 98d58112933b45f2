namespace Lexora.Services;

/// <summary>Additional features of ad modules with a backend.</summary>
public interface IBackendAdModule
{
    /// <summary>
    /// Time (UTC) from which the backend allows the next interstitial. Null if the backend hasn't set a time.
    /// </summary>
    DateTime? NextInterAllowed { get; }

    void NotifyPurchase(string productId);
}
