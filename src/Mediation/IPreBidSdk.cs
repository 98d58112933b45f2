namespace Lexora.Mediation;

/// <summary>Asks a partner for an offer before an advert is loaded. The network gets the answer, whatever it is, as a local extra parameter.</summary>
public interface IPreBidSdk
{
    bool IsInitialized { get; }

    bool IsLoggingEnabled { set; }

    bool IsTestModeEnabled { set; }

    MraidPolicy MraidPolicy { set; }

    void Initialize(string appId);

    /// <summary>Sends a request. One of the two is called, a frame later at the earliest, on the main thread.</summary>
    void Request(PreBidRequest request, Action<PreBidResponse> onSuccess, Action<PreBidError> onFailure);
}

/// <param name="AdNetwork">The network that will load the advert.</param>
/// <param name="Width">In units of 1/160 inch, as the height; 0 for an interstitial.</param>
public sealed record PreBidRequest(PreBidFormat Format, string SlotId, string AdNetwork, int Width = 0, int Height = 0);

/// <param name="BidId">Names the offer; only the network reads it.</param>
public sealed record PreBidResponse(string SlotId, string BidId);

public sealed record PreBidError(string SlotId, int Code, string Message);

public enum PreBidFormat
{
    Banner,
    Interstitial,
    Video,
}

/// <summary>Whether the partner's adverts may run programs of their own.</summary>
public enum MraidPolicy
{
    AutoDetect,
    None,
}
