/*
 * Forwards calls to a bidding partner and logs their exceptions. Request registers each call in
 * PendingRequests, so that the partner's callback or the timeout, whichever comes first, answers
 * the caller, and later callbacks are ignored.
 */
namespace Lexora.Mediation;

/// <summary>Wraps the bidding partner, so that every request gets a response, or an error after a timeout.</summary>
public sealed class ReliablePreBid(IPreBidSdk partner) : IPreBidSdk
{
    private readonly PendingRequests requests = new();
    private int sent;

    public bool IsInitialized => SafeCall.GetOrDefault(() => partner.IsInitialized, false, nameof(IsInitialized));

    public bool IsLoggingEnabled
    {
        set => Try(() => partner.IsLoggingEnabled = value);
    }

    public bool IsTestModeEnabled
    {
        set => Try(() => partner.IsTestModeEnabled = value);
    }

    public MraidPolicy MraidPolicy
    {
        set => Try(() => partner.MraidPolicy = value);
    }

    public void Initialize(string appId) => Try(() => partner.Initialize(appId));

    public void Request(PreBidRequest request, Action<PreBidResponse> onSuccess, Action<PreBidError> onFailure)
    {
        // A counter instead of the slot ID, because starting a request cancels a pending one with
        // the same ID. Two bids for one slot thus get separate answers.
        var id = $"{++sent}";
        // After a timeout or an exception, onFailure receives code 10, the value of NoAnswer.
        requests.Start(
            id,
            () =>
                partner.Request(
                    request,
                    response => requests.Complete(id, () => onSuccess(response)),
                    error => requests.Complete(id, () => onFailure(error))
                ),
            error => onFailure(new(request.SlotId, (int)error.Code, error.Message))
        );
    }

    private static void Try(Action call) => SafeCall.Try(call, "The pre-bid");
}
