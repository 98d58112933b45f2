using Lexora.Engine;

namespace Lexora.Mediation;

/// <summary>Requests that the network owes an answer. Each gets one: its own, or after a while that there was none.</summary>
internal sealed class PendingRequests
{
    private const double ResponseTimeout = 30;

    private readonly Dictionary<string, CancellationTokenSource> open = [];

    public static MediationErrorInfo TimeoutError { get; } =
        new() { Code = MediationErrorCode.NoAnswer, Message = "The network gave no answer" };

    /// <param name="call">What throws has failed, a frame later.</param>
    public void Start(string id, Action call, Action<MediationErrorInfo> fail)
    {
        Close(id);
        var request = open[id] = new();
        var isSent = SafeCall.Try(call, "A request");
        GiveUp().Forget();

        async Task GiveUp()
        {
            await Frame.Delay(isSent ? ResponseTimeout : 0, Time.Real, request.Token);
            open.Remove(id);
            fail(TimeoutError);
        }
    }

    /// <summary>The network's own answer; one that nobody waits for any more is dropped.</summary>
    public void Complete(string id, Action answer)
    {
        if (Close(id))
        {
            answer();
        }
    }

    private bool Close(string id)
    {
        if (!open.Remove(id, out var request))
        {
            return false;
        }

        request.Cancel();
        return true;
    }
}
