namespace Lexora.Services;

/// <summary>What a source of adverts can do besides that has a backend of its own.</summary>
public interface IBackendAdModule
{
    /// <summary>From when on the backend allows the next interstitial, in UTC; none as long as it has said nothing.</summary>
    DateTime? NextInterAllowed { get; }

    void NotifyPurchase(string productId);
}
