namespace Lexora.Mediation;

/// <summary>Simulates a partner that makes a bid for each request, or fails.</summary>
internal sealed class SimulatedPreBid(SimulationContext network) : IPreBidSdk
{
    private string appId = "";
    private int bidCount;

    public bool IsInitialized => appId.Length > 0;

    public bool IsLoggingEnabled { get; set; }

    public bool IsTestModeEnabled { get; set; }

    public MraidPolicy MraidPolicy { get; set; }

    public void Initialize(string appId)
    {
        if (network.BeginOperation("preBid.initialize") is { Fails: false, Refuses: false, Silent: false })
        {
            this.appId = appId;
        }
    }

    public void Request(PreBidRequest request, Action<PreBidResponse> onSuccess, Action<PreBidError> onFailure)
    {
        var fault = network.BeginOperation("preBid.request");
        var latency = network.NextLatency();
        network.Respond("preBid.request", latency, () =>
        {
            var error =
                fault.Refuses || !IsInitialized ? "not initialized"
                : fault.Fails ? "no bid"
                : request.SlotId.Length == 0 ? "no slot"
                : null;
            network.LogVerbose($"pre-bid {request.Format}: {error ?? "bid received"}");
            if (error == null)
            {
                onSuccess(new(request.SlotId, $"{request.Format}-{++bidCount}"));
            }
            else
            {
                onFailure(new(request.SlotId, 1, error));
            }
        });
    }
}
