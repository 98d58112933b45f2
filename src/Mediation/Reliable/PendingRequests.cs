using Lexora.Engine;

namespace Lexora.Mediation;

/// <summary>
/// Requests that wait for a response of the ad network. Each completes exactly once, with the response or a timeout,
/// unless a new request with the same ID replaces it.
/// </summary>
internal sealed class PendingRequests
{
    private const double ResponseTimeout = 30;

    private readonly Dictionary<string, CancellationTokenSource> pending = [];

    public static MediationErrorInfo TimeoutError { get; } =
        new() { Code = MediationErrorCode.NoAnswer, Message = "The network gave no answer" };

    /// <param name="call">Sends the request. If it throws, the request fails one frame later.</param>
    public void Start(string id, Action call, Action<MediationErrorInfo> fail)
    {
        Close(id);
        var request = pending[id] = new();
        var isSent = SafeCall.Try(call, "A request");
        FailAfterTimeout().Forget();

        async Task FailAfterTimeout()
        {
            await Frame.Delay(isSent ? ResponseTimeout : 0, Time.Real, request.Token);
            pending.Remove(id);
            fail(TimeoutError);
        }
    }

    /// <summary>Completes a request with the network's response. Ignores responses that arrive too late.</summary>
    public void Complete(string id, Action notify)
    {
        if (Close(id))
        {
            notify();
        }
    }

    private bool Close(string id)
    {
        if (!pending.Remove(id, out var request))
        {
            return false;
        }

        request.Cancel();
        return true;
    }
}
