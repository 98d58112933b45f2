namespace Lexora.Services;

/// <summary>Additional features of ad modules with a backend.</summary>
public interface IBackendAdModule
{
    /// <summary>When the backend allows the next interstitial (UTC); null if it hasn't set a time.</summary>
    DateTime? NextInterAllowed { get; }

    void NotifyPurchase(string productId);
}
