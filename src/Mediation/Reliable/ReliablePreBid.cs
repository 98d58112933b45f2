namespace Lexora.Mediation;

/// <summary>A partner that answers every request, be it late or not at all.</summary>
public sealed class ReliablePreBid(IPreBidSdk partner) : IPreBidSdk
{
    private readonly OpenRequests requests = new();
    private int sent;

    public bool IsInitialized => Guard.Ask(() => partner.IsInitialized, false, nameof(IsInitialized));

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
        var id = $"{++sent}";
        requests.Begin(
            id,
            () =>
                partner.Request(
                    request,
                    response => requests.Answer(id, () => onSuccess(response)),
                    error => requests.Answer(id, () => onFailure(error))
                ),
            error => onFailure(new(request.SlotId, (int)error.Code, error.Message))
        );
    }

    private static void Try(Action call) => Guard.Try(call, "The pre-bid");
}
