namespace Lexora.Mediation;

/// <summary>
/// Requests a bid from a partner before an ad is loaded. The response, including errors, is passed to the ad network as
/// a local extra parameter.
/// </summary>
public interface IPreBidSdk
{
    bool IsInitialized { get; }

    bool IsLoggingEnabled { set; }

    bool IsTestModeEnabled { set; }

    MraidPolicy MraidPolicy { set; }

    void Initialize(string appId);

    /// <summary>Sends a request. One of the callbacks is called on the main thread, at least one frame later.</summary>
    void Request(PreBidRequest request, Action<PreBidResponse> onSuccess, Action<PreBidError> onFailure);
}

/// <param name="AdNetwork">The ad network that will load the ad.</param>
/// <param name="Width">In density-independent pixels (1/160 inch), like the height; 0 for interstitials.</param>
public sealed record PreBidRequest(PreBidFormat Format, string SlotId, string AdNetwork, int Width = 0, int Height = 0);

/// <param name="BidId">Identifies the bid for the ad network.</param>
public sealed record PreBidResponse(string SlotId, string BidId);

public sealed record PreBidError(string SlotId, int Code, string Message);

public enum PreBidFormat
{
    Banner,
    Interstitial,
    Video,
}

/// <summary>Support for MRAID ads of the partner, which run their own scripts.</summary>
public enum MraidPolicy
{
    AutoDetect,
    None,
}
