namespace Lexora.Mediation;

/// <summary>A partner that makes an offer for each request, or has none.</summary>
internal sealed class SimulatedPreBid(Simulation network) : IPreBidSdk
{
    private string appId = "";
    private int offers;

    public bool IsInitialized => appId.Length > 0;

    public bool IsLoggingEnabled { get; set; }

    public bool IsTestModeEnabled { get; set; }

    public MraidPolicy MraidPolicy { get; set; }

    public void Initialize(string appId)
    {
        if (network.Enter("preBid.initialize") is { Fails: false, Refuses: false, Silent: false })
        {
            this.appId = appId;
        }
    }

    public void Request(PreBidRequest request, Action<PreBidResponse> onSuccess, Action<PreBidError> onFailure)
    {
        var fault = network.Enter("preBid.request");
        var latency = network.NextLatency();
        network.Answer("preBid.request", latency, () =>
        {
            var refusal =
                fault.Refuses || !IsInitialized ? "not initialized"
                : fault.Fails ? "no offer"
                : request.SlotId.Length == 0 ? "no slot"
                : null;
            network.Note($"pre-bid {request.Format}: {refusal ?? "an offer"}");
            if (refusal == null)
            {
                onSuccess(new(request.SlotId, $"{request.Format}-{++offers}"));
            }
            else
            {
                onFailure(new(request.SlotId, 1, refusal));
            }
        });
    }
}
